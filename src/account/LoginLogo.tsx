/*
 * Draws the logo as a rounded square with a diagonal gradient and a white crane centred on it. The
 * square is laid out absolutely, so it takes no room and the crane alone is centred by the box.
 */
import { CraneTowerIcon } from 'phosphor-react-native/src/icons/CraneTower';
import { StyleSheet, View } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { AppTheme } from '@/framework/AppTheme';

/**
 * Shared by the drawing and its box, which keeps them congruent. The crane of 44 leaves (76 - 44)
 * / 2 = 16 on each side.
 */
const SIZE = 76;

export const LoginLogo = () => (
  <View style={styles.box}>
    <Svg width={SIZE} height={SIZE} style={StyleSheet.absoluteFill}>
      <Defs>
        <LinearGradient id="loginLogo" x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor={AppTheme.primaryColor} />
          <Stop offset="1" stopColor={AppTheme.primaryPressedColor} />
        </LinearGradient>
      </Defs>
      <Rect width={SIZE} height={SIZE} rx={20} fill="url(#loginLogo)" />
    </Svg>
    {/* A box of its own, or the browser draws the ground over the crane. */}
    <View>
      <CraneTowerIcon size={44} color="#FFFFFF" />
    </View>
  </View>
);

const styles = StyleSheet.create({
  box: { width: SIZE, height: SIZE, justifyContent: 'center', alignItems: 'center' },
});
