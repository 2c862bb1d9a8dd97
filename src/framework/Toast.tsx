import { Component } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

const DEFAULT_SECONDS = 3;

interface Notice {
  text: string;
  kind: 'info' | 'success' | 'fail' | 'loading';
  /** A masked notice keeps every touch from the screen below. */
  isMasked: boolean;
  onClose?: () => void;
}

let notice: Notice | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;
let render: () => void = () => undefined;

const close = () => {
  const closed = notice;
  clearTimeout(timer);
  notice = null;
  render();
  closed?.onClose?.();
};

const show = (next: Notice, seconds: number) => {
  clearTimeout(timer);
  notice = next;
  render();
  if (seconds > 0) timer = setTimeout(close, seconds * 1000);
};

/** One short notice at a time, above everything else. Zero seconds keep it until `hide`. */
export const Toast = {
  info(text: string, seconds = DEFAULT_SECONDS, onClose?: () => void, isMasked = false): void {
    show({ text, kind: 'info', isMasked, onClose }, seconds);
  },
  success(text: string, seconds = DEFAULT_SECONDS, onClose?: () => void, isMasked = false): void {
    show({ text, kind: 'success', isMasked, onClose }, seconds);
  },
  fail(text: string, seconds = DEFAULT_SECONDS, onClose?: () => void, isMasked = false): void {
    show({ text, kind: 'fail', isMasked, onClose }, seconds);
  },
  loading(text = '', seconds = 0, onClose?: () => void, isMasked = true): void {
    show({ text, kind: 'loading', isMasked, onClose }, seconds);
  },
  hide(): void {
    if (notice) close();
  },
};

/** Stands once at the root, after the overlays. */
export class ToastHost extends Component {
  componentDidMount() {
    render = () => this.forceUpdate();
  }

  componentWillUnmount() {
    render = () => undefined;
  }

  render() {
    if (!notice) return null;
    const { text, kind, isMasked } = notice;
    return (
      <View style={[StyleSheet.absoluteFill, styles.host, { pointerEvents: isMasked ? 'auto' : 'none' }]}>
        <View style={styles.box} role="alert" accessibilityLiveRegion="polite">
          {kind === 'loading' && (
            <ActivityIndicator color="#FFFFFF" size="large" accessibilityLabel="加载中" />
          )}
          {text !== '' && <Text style={[styles.text, kind === 'loading' && styles.below]}>{text}</Text>}
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  host: { justifyContent: 'center', alignItems: 'center', padding: 32 },
  box: {
    maxWidth: 300,
    minWidth: 64,
    paddingVertical: 14,
    paddingHorizontal: 18,
    borderRadius: 12,
    backgroundColor: 'rgba(24,32,43,0.9)',
    alignItems: 'center',
  },
  text: { color: '#FFFFFF', fontSize: 15, lineHeight: 22, textAlign: 'center' },
  below: { marginTop: 10 },
});
