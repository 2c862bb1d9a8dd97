/*
 * Starts its children one window width to the right and slides them into place once, after
 * mounting.
 */
import { Component, type ReactNode } from 'react';
import { Animated, Dimensions, type StyleProp, type ViewStyle } from 'react-native';

interface Props {
  style?: StyleProp<ViewStyle>;
  delay?: number;
  onEnd?(): void;
  children?: ReactNode;
}

const SLIDE_MS = 500;

/** Slides its content in from the right edge. */
export class TranslateView extends Component<Props> {
  /**
   * In a window 400 wide the offset runs from 400 to 0 within 500 ms, after the delay.
   */
  private left = new Animated.Value(Dimensions.get('window').width);

  componentDidMount() {
    const { delay = 0, onEnd } = this.props;
    const slide = { toValue: 0, duration: SLIDE_MS, delay, useNativeDriver: true };
    // `finished` is false if the slide is stopped before its end, and `onEnd` is then not called.
    Animated.timing(this.left, slide).start(({ finished }) => finished && onEnd?.());
  }

  render() {
    const { style, children } = this.props;
    return (
      <Animated.View style={[style, { transform: [{ translateX: this.left }] }]}>{children}</Animated.View>
    );
  }
}
