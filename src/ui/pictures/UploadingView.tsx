/*
 * Waits for the start of an upload with its own key and shows the progress until shortly after the
 * end. The event brings the transfer itself, into which `onStart` hooks its callbacks; finishing,
 * success and failure all lead to `fade`. An upload that began before mounting isn't noticed.
 */
import { Component, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { deviceEvents } from '@/platform/deviceEvents';
import type { Transfer } from '@/platform/http';
import { CircleProgressView } from '../states/CircleProgressView';

interface BarProps {
  height?: number;
  /**
   * From 0 to 100, as it becomes the width in percent.
   */
  progress: number;
  children?: ReactNode;
}

const UploadingProcessView = ({ height = 5, progress, children }: BarProps) => (
  <View
    accessible
    role="progressbar"
    aria-valuenow={progress}
    style={[styles.track, { height, borderRadius: height / 2 }]}
  >
    <View style={[styles.bar, { width: `${progress}%`, borderRadius: height / 2 }]} />
    {children}
  </View>
);

interface RingProps {
  progress: number;
  raduis: number;
  totalNum?: number;
  children?: ReactNode;
}

const UploadingCircleProcessView = ({ totalNum = 360, ...props }: RingProps) => (
  <CircleProgressView totalNum={totalNum} {...props} />
);

interface Props {
  /** The `randomKey` of the file; read once. */
  uploadKey?: string | number;
  style?: StyleProp<ViewStyle>;
  /**
   * Takes the place of the bar while the upload runs, and isn't told the percentage.
   */
  children?: ReactNode;
}

const LINGER_MS = 500;

/** Follows the upload of one file, and shows nothing when there is none. */
export class UploadingView extends Component<Props, { percent: number; uploading: boolean }> {
  static UploadingProcessView = UploadingProcessView;
  static UploadingCircleProcessView = UploadingCircleProcessView;

  state = { percent: 0, uploading: false };
  private uploadKey = this.props.uploadKey;
  private stopListening: (() => void) | null = null;
  private lastLook: ReturnType<typeof setTimeout> | undefined;

  componentDidMount() {
    // Without this check, an event that carries no key would match a view that has none.
    if (this.uploadKey) this.stopListening = deviceEvents.on('uploadProcessStart', this.onStart);
  }

  componentWillUnmount() {
    this.stopListening?.();
    clearTimeout(this.lastLook);
  }

  /**
   * Hears of other files' uploads too. The keys are compared strictly, so 5 doesn't match '5'.
   */
  private onStart = (key: Props['uploadKey'], transfer?: Partial<Transfer>) => {
    if (key !== this.uploadKey || !transfer) return;
    // A new try within 500 ms of the last end would otherwise be hidden by the old timer.
    clearTimeout(this.lastLook);
    // Cut, not rounded: 999 of 1000 gives 99. A total of 0 counts as 1, so 0 of 0 gives 0 and not
    // NaN.
    transfer.onProgress = (sent, total) =>
      this.setState({ percent: Math.trunc((100 * sent) / (total || 1)) });
    transfer.onFinish = this.onFinish;
    this.setState({ percent: 0, uploading: true });
    // A refused or broken upload is never told to have finished.
    transfer.then?.(this.fade, this.fade);
  };

  private onFinish = () => {
    this.setState({ percent: 100 });
    this.fade();
  };

  /**
   * Can run twice for one upload, from `onFinish` and from the settled transfer; the wait then
   * starts anew.
   */
  private fade = () => {
    clearTimeout(this.lastLook);
    this.lastLook = setTimeout(() => this.setState({ uploading: false }), LINGER_MS);
  };

  render() {
    const { percent, uploading } = this.state;
    if (!uploading) return null;
    const { style, children } = this.props;
    return <View style={style}>{children ?? <UploadingProcessView progress={percent} />}</View>;
  }
}

const styles = StyleSheet.create({
  track: { width: '100%', backgroundColor: 'rgba(60,68,80,0.5)', overflow: 'hidden' },
  bar: { position: 'absolute', left: 0, top: 0, bottom: 0, backgroundColor: AppTheme.primaryColor },
});
