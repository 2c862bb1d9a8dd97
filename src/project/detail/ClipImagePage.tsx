/*
 * Lets the user drag and enlarge a picture behind a fixed 16:9 window and hands the clipped result
 * to the page that opened it. Touches go to ClipGestures, which holds the clip; after a touch
 * starts or moves, the clip is copied into the state, and the picture is drawn from there. The
 * measured size of the page gives the height of the window and of the two dark masks. Confirming
 * clips with the same size and clip that are on screen.
 */
import { Component } from 'react';
import { type GestureResponderEvent, type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { LeaveGuard } from '@/forms/LeaveGuard';
import { Toast } from '@/framework/Toast';
import { type Clip, type ClippedPicture, clipPicture } from '@/platform/clipPicture';
import { ownTouches } from '@/ui/pictures/BigImageViewer';
import { PictureView } from '@/ui/pictures/PictureView';
import type { Size } from '@/ui/pictures/zoom';
import { textItem } from '../bars';
import { ClipGestures } from './ClipGestures';

interface Props {
  navigation: Navigation;
  route: {
    /**
     * Receives this page's own navigation, so that the opener can close this page as well when it
     * is done.
     */
    params: { url: string; onSuccess(picture: ClippedPicture, navigation: Navigation): Promise<void> };
  };
}

interface State extends Size {
  clip: Clip;
}

/** Places a picture under a window of the shape that projects show. It stays until the picture has been saved. */
export class ClipImagePage extends Component<Props, State> {
  static navigationOptions = { title: '项目效果图' };

  /**
   * Must stay above the state, whose first clip is read from it.
   */
  private gestures = new ClipGestures();
  state: State = { width: 0, height: 0, clip: this.gestures.clip };

  componentDidMount() {
    this.props.navigation.setOptions({ headerRight: textItem('确定', this.confirm) });
  }

  private get windowHeight() {
    // A page 360 wide has a window 202.5 high; before the first layout both are 0.
    return (this.state.width * 9) / 16;
  }

  /**
   * Reads the state when pressed, so the button set once at mounting still clips what is shown
   * then. A failed clipping and a rejected onSuccess end in the same message, and the page stays
   * open.
   */
  private confirm = async () => {
    const { navigation, route } = this.props;
    const { url, onSuccess } = route.params;
    try {
      await onSuccess(await clipPicture(url, this.state, this.windowHeight, this.state.clip), navigation);
    } catch {
      Toast.info('设置失败', 2);
    }
  };

  private onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width, height } = nativeEvent.layout;
    this.setState({ width, height });
  };

  /**
   * ClipGestures replaces its clip instead of changing it, so the state can hold the object
   * itself. The end of a touch needs no call, as it leaves the clip alone.
   */
  private show = () => this.setState({ clip: this.gestures.clip });

  private onStart = ({ nativeEvent: { touches, timestamp } }: GestureResponderEvent) => {
    // A second tap already enlarges here, before any move, so the start has to be shown too.
    this.gestures.start(touches, timestamp);
    this.show();
  };

  private onMove = ({ nativeEvent }: GestureResponderEvent) => {
    this.gestures.move(nativeEvent.touches);
    this.show();
  };

  render() {
    const { clip, height } = this.state;
    const { zoom, x, y } = clip;
    // What the window leaves is split evenly: with a height of 640 and a window of 202.5 each mask
    // is 218.75 high.
    const edge = { height: (height - this.windowHeight) / 2 };
    return (
      <View
        style={styles.page}
        onLayout={this.onLayout}
        onStartShouldSetResponder={() => true}
        onResponderStart={this.onStart}
        onResponderMove={this.onMove}
        onResponderEnd={() => this.gestures.end()}
      >
        <LeaveGuard hasInput={false} />
        <PictureView
          sources={[this.props.route.params.url]}
          resizeMode="contain"
          label="待裁剪的图片"
          style={[
            StyleSheet.absoluteFill,
            { transform: [{ translateX: x }, { translateY: y }, { scale: zoom }] },
          ]}
        />
        <View style={[styles.mask, { top: 0 }, edge]} />
        <View style={[styles.mask, { bottom: 0 }, edge]} />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, overflow: 'hidden', ...ownTouches },
  mask: {
    position: 'absolute',
    left: 0,
    right: 0,
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
    pointerEvents: 'none',
  },
});
