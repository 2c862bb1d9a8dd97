/*
 * Draws the shown picture and its two neighbours side by side in a strip that the frame clips, and
 * lets `PictureGestures` move it. The gestures ask for sizes and neighbours through callbacks and
 * report taps and steps; a step changes the index, tells the parent and puts the gestures back to
 * rest. Each `PictureView` reports its size and address, which are kept by key so that they stay
 * with their picture when others are deleted. The size places the white ground behind a drawing,
 * the address is what a long press saves.
 */
import { Component, createRef } from 'react';
import { Animated, type LayoutChangeEvent, StyleSheet, View, type ViewStyle } from 'react-native';
import { Toast } from '@/framework/Toast';
import { album } from '@/platform/album';
import type { PictureSize } from '@/platform/Picture';
import { showActions } from '../overlays/showActions';
import { PictureGestures } from './PictureGestures';
import { PictureView } from './PictureView';
import { type Medium, mediumSources } from './pictureSources';

interface Props {
  media: Medium[];
  /** The picture shown first, or from now on. */
  index?: number;
  onClick?(): void;
  onChange?(index: number): void;
}

interface State {
  index: number;
  width: number;
  height: number;
  /** Of the pictures that are shown, by their keys. */
  sizes: Record<number, PictureSize | undefined>;
}

/**
 * The smaller ratio wins, so the whole picture is seen: 1000×500 in a frame of 400×800 is scaled
 * by 0.4 to 400×200.
 */
const fitIn = (frame: PictureSize, size: PictureSize) => {
  const scale = Math.min(frame.width / size.width, frame.height / size.height);
  return { width: size.width * scale, height: size.height * scale };
};

/** Drawings are black lines on nothing. What lies behind one is a trace smaller, or photos would have a white edge. */
const groundOf = (size: PictureSize, frame: PictureSize) => {
  const fitted = fitIn(frame, size);
  // One point less on each side: the 400×200 of a 400×800 frame becomes 398×198, at left 1 and top
  // 301.
  const [width, height] = [fitted.width - 2, fitted.height - 2];
  return { width, height, left: (frame.width - width) / 2, top: (frame.height - height) / 2 };
};

/** Pictures one at a time: swipe to the next, pinch or tap twice to come closer, press long to save. */
export class BigImageViewer extends Component<Props, State> {
  /**
   * With a width of 0 no picture is drawn until the first layout has told the real one.
   */
  state: State = { index: this.props.index ?? 0, width: 0, height: 0, sizes: {} };
  /**
   * Kept out of the state because nothing on the screen depends on it.
   */
  private address: Record<number, string> = {};
  private frame = createRef<View>();

  /**
   * The gestures live as long as the viewer, so they get functions that read the present state,
   * not values that would grow old.
   */
  private gestures = new PictureGestures({
    getSize: () => this.state,
    getPictureSize: () => {
      const size = this.state.sizes[this.keyOf(this.state.index)];
      // Until the size is known, the picture counts as filling the frame.
      return size ? fitIn(this.state, size) : this.state;
    },
    measure: onMeasured => this.frame.current?.measure(onMeasured),
    hasNeighbour: step => !!this.props.media[this.state.index + step],
    onStep: step => this.show(this.state.index + step),
    onTap: () => this.props.onClick?.(),
    onLongPress: () => this.offerSaving(),
  });

  componentDidUpdate(previous: Props) {
    const { index = this.state.index, media } = this.props;
    // The viewer's own changes of state come by here too. Without this line a parent that gives a
    // fixed index would undo each step.
    if (index === previous.index && media === previous.media) return;
    if (index !== this.state.index) this.setState({ index });
    this.gestures.reset();
  }

  componentWillUnmount() {
    this.gestures.stop();
  }

  private show(index: number) {
    // Waits until the new picture is in the middle; if the strip went back earlier, the old one
    // would flash up again.
    this.setState({ index }, () => this.gestures.reset());
    this.props.onChange?.(index);
  }

  private async offerSaving() {
    // 0 is the position of the sole action. It is compared strictly, since a cancelled sheet
    // answers null.
    if ((await showActions(['保存到相册'])) === 0) await this.saveToCameraRoll();
  }

  async saveToCameraRoll(): Promise<void> {
    const address = this.address[this.keyOf(this.state.index)];
    if (!address) return Toast.info('图片还未加载');
    Toast.loading('保存中');
    try {
      // Resolves to a text when saving was refused, which is shown as it is; a rejection gets the
      // general message.
      const refusal = await album.save(address);
      if (refusal) Toast.fail(refusal);
      else Toast.success('已保存到相册');
    } catch {
      Toast.fail('保存失败');
    }
  }

  /**
   * A list without keys falls back to positions.
   */
  private keyOf = (position: number) => this.props.media[position]?.key ?? position;

  private onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width, height } = nativeEvent.layout;
    // `fit` reads the frame through `getSize`, so the new size has to be in the state first.
    this.setState({ width, height }, () => this.gestures.fit());
  };

  private renderPicture(position: number) {
    const { index, width, sizes } = this.state;
    const { media } = this.props;
    const medium = media[position];
    if (!medium) return null;
    const key = this.keyOf(position);
    const size = sizes[key];
    const { scale, x, y } = this.gestures;
    // The neighbours keep their plain place, one width to the left or right; zoom and shift apply
    // to the middle picture.
    const zoom = position === index && { transform: [{ translateX: x }, { translateY: y }, { scale }] };
    return (
      <Animated.View
        key={key}
        style={[StyleSheet.absoluteFill, { left: (position - index) * width, right: undefined, width }, zoom]}
      >
        {size && <View style={[styles.ground, groundOf(size, this.state)]} />}
        <PictureView
          sources={mediumSources(medium)}
          keptAs={medium.objectId ? `full_${medium.objectId}` : undefined}
          resizeMode="contain"
          canBeEnlarged
          style={styles.fill}
          label={`图片${position + 1}/${media.length}`}
          onShown={address => {
            this.address[key] = address;
          }}
          onSize={shown => this.setState(({ sizes: known }) => ({ sizes: { ...known, [key]: shown } }))}
        />
      </Animated.View>
    );
  }

  render() {
    const { index, width } = this.state;
    return (
      <View ref={this.frame} style={styles.frame} onLayout={this.onLayout} {...this.gestures.handlers}>
        <Animated.View
          style={[StyleSheet.absoluteFill, { transform: [{ translateX: this.gestures.slide }] }]}
        >
          {width > 0 && [index - 1, index, index + 1].map(position => this.renderPicture(position))}
        </Animated.View>
      </View>
    );
  }
}

/** Otherwise a browser enlarges the whole page when two fingers part. */
export const ownTouches = { touchAction: 'none' } as ViewStyle;

const styles = StyleSheet.create({
  frame: { flex: 1, overflow: 'hidden', backgroundColor: '#000000', ...ownTouches },
  fill: { flex: 1 },
  ground: { position: 'absolute', backgroundColor: '#FFFFFF' },
});
