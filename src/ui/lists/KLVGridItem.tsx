/*
 * Draws a picture above its name and animates them with two independent values. `shown` goes to 1
 * on mounting and back to 0 through `closeView`, shifting picture and name together; `pressed`
 * scales the picture alone. `render` ties both to transforms, so the animations run on without new
 * renders. Leaving is up to the parent, which calls `closeView` before it removes the cell.
 */
import { Component } from 'react';
import {
  Animated,
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { platform } from '@/platform/platform';
import { type IconName, ModuleIcon } from '../icons/icons';

export interface GridItem {
  name: string;
  source: IconName;
  /** Lets scripts of the web page find the cell by its class. */
  keyword?: string;
}

export interface CellLook {
  itemStyle?: StyleProp<ViewStyle>;
  iconSize?: number;
  textStyle?: StyleProp<TextStyle>;
  animateOffset?: number;
}

interface Props extends CellLook {
  item: GridItem;
  index: number;
  onPress(): void;
  delay?: number;
  /** The icon stays a little larger while it is held. */
  animated?: boolean;
}

const MOVE_MS = 800;
const START_SHIFT = 300;

/**
 * react-native-web takes a style marked `$$css` as class names: the keyword "a" gives
 * `klv-clipboard-copy-a`. Elsewhere the result is `false`, which a style list ignores.
 */
const copyClass = ({ keyword = '' }: GridItem) =>
  platform.os === 'web' && ({ $$css: true, copy: `klv-clipboard-copy-${keyword}` } as ViewStyle);

/** A cell that rises from below and swells under the finger. */
export class KLVGridItem extends Component<Props> {
  private shown = new Animated.Value(0);
  private pressed = new Animated.Value(0);

  componentDidMount() {
    this.move(1, this.props.delay, MOVE_MS);
  }

  /**
   * Called without arguments, the cell leaves after the same delay with which it came.
   */
  closeView(delay = this.props.delay ?? 0, duration = MOVE_MS) {
    this.move(0, delay, duration);
  }

  private move(toValue: number, delay = 0, duration = MOVE_MS) {
    // A new animation on a value stops the one still running, so a cell closed while it rises
    // turns back from where it is.
    Animated.timing(this.shown, { toValue, delay, duration, useNativeDriver: true }).start();
  }

  /**
   * Both ways lead over 0.5, the peak with scale 1.2. From there the picture settles within 50 ms
   * at 1.1 for an `end` of 1, or at its normal size for 0.
   */
  private swell(end: number) {
    const steps = [
      { toValue: 0.5, duration: 200 },
      { toValue: end, duration: 50 },
    ];
    Animated.sequence(
      steps.map(step => Animated.timing(this.pressed, { ...step, useNativeDriver: true })),
    ).start();
  }

  private onPress = () => {
    // With `animated`, pressing in and out have done the swelling already; without it, the whole
    // of it follows the tap.
    if (!this.props.animated) this.swell(0);
    this.props.onPress();
  };

  render() {
    const { item, animated, animateOffset = -10, itemStyle, iconSize, textStyle } = this.props;
    // With an offset of -10 the cell comes from 300 below, is 10 above its place at 0.6 and sinks
    // to 0. With 0, as the grid passes by default, it arrives at 0.6 and stays.
    const translateY = this.shown.interpolate({
      inputRange: [0, 0.6, 1],
      outputRange: [START_SHIFT, animateOffset, 0],
    });
    const scale = this.pressed.interpolate({ inputRange: [0, 0.5, 1], outputRange: [1, 1.2, 1.1] });
    return (
      <Pressable
        role="button"
        style={[styles.cell, itemStyle, copyClass(item)]}
        // A finger that slid off the cell still means it.
        pressRetentionOffset={1000}
        onPressIn={() => animated && this.swell(1)}
        onPressOut={() => animated && this.swell(0)}
        onPress={this.onPress}
      >
        <Animated.View style={[styles.card, { transform: [{ translateY }] }]}>
          <Animated.View style={{ transform: [{ scale }] }}>
            <ModuleIcon name={item.source} size={iconSize} />
          </Animated.View>
          <Text style={[styles.name, textStyle]}>{item.name}</Text>
        </Animated.View>
      </Pressable>
    );
  }
}

const styles = StyleSheet.create({
  cell: { minHeight: 88, paddingVertical: 10, paddingHorizontal: 4 },
  // Only the picture moves: a touch is the cell's, which stands still.
  card: { alignItems: 'center', pointerEvents: 'none' },
  name: { marginTop: 8, fontSize: 13, lineHeight: 18, textAlign: 'center', color: AppTheme.textColor },
});
