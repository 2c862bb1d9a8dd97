/*
 * Draws the hint for measuring, a box with a line between two marked points, and a button that
 * calls `onKnown`. All sizes derive from one scale, which measureGuideLayout works out from the
 * window together with the top margin. As the component reads the size through a hook, picture and
 * button are laid out anew when it changes.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';
import { AppTheme } from '@/framework/AppTheme';
import { useColumnSize } from '@/framework/column';

/** The picture and the button as they were drawn. */
const PICTURE = { width: 954, height: 540 };
/**
 * In the same units as the picture, so one scale serves both.
 */
const BUTTON = { width: 288, height: 114 };
/**
 * In the units of the viewBox, and equal to the ends of the thick line in the picture. If one is
 * moved, the other has to follow. The x values also serve as React keys and must differ.
 */
const ENDS = [
  [410, 392],
  [784, 330],
];
/**
 * Space between picture and button. It is not scaled, so the layout adds it after scaling.
 */
const GAP = 20;
const HEADER = 44;

interface MeasureGuideLayout {
  /**
   * Factor from the drawn units to those of the screen.
   */
  scale: number;
  /**
   * Margin above the picture, counted from the top of the box's parent.
   */
  top: number;
}

/** Picture and button fit the window in both positions of the phone. */
export const measureGuideLayout = (width: number, height: number): MeasureGuideLayout => {
  const short = Math.min(width, height);
  // The shorter side decides, so turning the phone keeps the size. Up to a side of 376 the fixed
  // margin of 56 is the tighter limit, beyond it the share of 40/47. A side of 375 gives 319 /
  // 954, about 0.334.
  const scale = Math.min(short - 56, (40 / 47) * short) / PICTURE.width;
  if (width <= height) {
    // Upright, the free height below the header is split 260 to 175. With 375 by 812 the picture
    // is about 181 high, 587 remain, and the top comes to about 395.
    return { scale, top: (260 * (height - HEADER - PICTURE.height * scale)) / 435 + HEADER };
  }
  // Height of picture, gap and button together at a given scale.
  const heightAt = (share: number) => (PICTURE.height + BUTTON.height) * share + GAP;
  const room = height - HEADER - GAP;
  // Shrinks the whole in a very low window. Dividing by 684, more than the 654 units of picture
  // and button, keeps the result within `room`.
  const fitting = heightAt(scale) > room ? (room - GAP) / 684 : scale;
  // Two thirds of the free height go above. With 812 by 375 the content is about 239 high, so the
  // top is about 62.
  return { scale: fitting, top: (2 * (height - heightAt(fitting) - HEADER)) / 3 };
};

/** Shows how two taps measure a distance. */
export const MeasureGuideView = ({ onKnown }: { onKnown(): void }) => {
  // measureGuideLayout is pure and takes plain numbers, so it can be tried out without a screen.
  const { width, height } = useColumnSize();
  const { scale, top } = measureGuideLayout(width, height);
  return (
    <View style={[styles.box, { marginTop: top }]}>
      <View style={[styles.card, { width: PICTURE.width * scale, height: PICTURE.height * scale }]}>
        <Svg style={styles.picture} viewBox="150 76 660 350">
          <Path
            d="M170 330V150l240-62 374 62v180l-374 62z"
            fill={AppTheme.pageColor}
            stroke={AppTheme.thirdTextColor}
            strokeWidth={4}
          />
          <Path d="M410 88v304" stroke={AppTheme.thirdTextColor} strokeWidth={4} />
          <Path d="M410 392 784 330" stroke={AppTheme.primaryColor} strokeWidth={10} />
          {ENDS.map(([cx, cy]) => (
            <Circle
              key={cx}
              cx={cx}
              cy={cy}
              r={18}
              fill={AppTheme.cardColor}
              stroke={AppTheme.primaryColor}
              strokeWidth={10}
            />
          ))}
        </Svg>
        <Text style={styles.explanation}>依次点击两点，测量它们的距离</Text>
      </View>
      <Pressable
        role="button"
        hitSlop={8}
        style={[styles.button, { width: BUTTON.width * scale, height: BUTTON.height * scale }]}
        onPress={onKnown}
      >
        <Text style={styles.text}>知道了</Text>
      </Pressable>
    </View>
  );
};

/**
 * The button's minimum sizes win over the scaled ones: at a scale of 0.3 its width would be 86 and
 * becomes 96.
 */
const styles = StyleSheet.create({
  box: { alignItems: 'center' },
  card: { padding: 12, borderRadius: AppTheme.cardRadius, backgroundColor: AppTheme.cardColor },
  picture: { flex: 1 },
  explanation: { marginTop: 8, fontSize: 15, textAlign: 'center', color: AppTheme.textColor },
  button: {
    marginTop: GAP,
    minWidth: 96,
    minHeight: AppTheme.touchSize,
    borderRadius: 28,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: AppTheme.primaryColor,
  },
  text: { fontSize: 16, color: '#FFFFFF' },
});
