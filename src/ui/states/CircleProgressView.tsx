/*
 * Draws a progress ring from two SVG circles on the same path, a full base ring and above it a
 * dash as long as the share done. Children are centred inside the ring.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  progress: number;
  totalNum?: number;
  raduis?: number;
  progressWidth?: number;
  baseProgressWidth?: number;
  progressColor?: string;
  progressBaseColor?: string;
  children?: ReactNode;
}

/**
 * Keeps the share between 0 and 1, so 150 of 100 counts as 1, and a total of 0 gives 0 instead of
 * a division by zero.
 */
const shareOf = (progress: number, totalNum: number) =>
  totalNum > 0 ? Math.min(1, Math.max(0, progress / totalNum)) : 0;

/** A ring that closes as `progress` nears `totalNum`. */
export const CircleProgressView = ({
  progress,
  totalNum = 100,
  raduis = 14,
  progressWidth = 2,
  baseProgressWidth = 1,
  progressColor = AppTheme.primaryColor,
  progressBaseColor = '#E6E6E6',
  children,
}: Props) => {
  const size = raduis * 2;
  // A stroke is centred on its path, so half of the thicker one is taken off to keep it inside the
  // box. With the defaults this is 14 - 2 / 2 = 13.
  const inner = raduis - Math.max(progressWidth, baseProgressWidth) / 2;
  // The full circumference, about 81.7 for a radius of 13. At 25 of 100 the dash is about 20.4
  // long, and the gap after it is a whole turn, so no second dash appears.
  const length = 2 * Math.PI * inner;
  const circle = { cx: raduis, cy: raduis, r: inner, fill: 'none' };
  return (
    <View
      role="progressbar"
      aria-valuenow={Math.trunc(shareOf(progress, totalNum) * 100)}
      style={[styles.box, { width: size, height: size }]}
    >
      <Svg width={size} height={size} style={StyleSheet.absoluteFill}>
        <Circle {...circle} stroke={progressBaseColor} strokeWidth={baseProgressWidth} />
        <Circle
          {...circle}
          stroke={progressColor}
          strokeWidth={progressWidth}
          strokeLinecap="round"
          strokeDasharray={[length * shareOf(progress, totalNum), length]}
          transform={`rotate(-90 ${raduis} ${raduis})`}
        />
      </Svg>
      {children}
    </View>
  );
};

const styles = StyleSheet.create({ box: { justifyContent: 'center', alignItems: 'center' } });
