import { useId } from 'react';
import { StyleSheet } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { AppTheme } from '@/framework/AppTheme';

/** The ground of a home page's head. */
export const BlueGround = () => {
  // Two pages that share a name would lose the colours with the first one that is hidden.
  const id = useId();
  return (
    <Svg width="100%" height="100%" style={StyleSheet.absoluteFill}>
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor={AppTheme.primaryColor} />
          <Stop offset="1" stopColor={AppTheme.primaryPressedColor} />
        </LinearGradient>
      </Defs>
      <Rect width="100%" height="100%" fill={`url(#${id})`} />
    </Svg>
  );
};
