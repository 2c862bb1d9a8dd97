import { Component } from 'react';
import { ActivityIndicator, Keyboard, StyleSheet, Text, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { pressFailed, screenChanged } from '@/platform/tapEcho';
import { AppTheme } from './AppTheme';
import { overlay } from './overlay';

const DEFAULT_SECONDS = 3;
const SECONDS_PER_CHARACTER = 0.15;

const GAP = 12;
const HEAD_HEIGHT = 64 + GAP;
const FOOTER_HEIGHT = 63 + GAP;

interface Notice {
  text: string;
  kind: 'info' | 'success' | 'fail' | 'loading';
  /** A masked notice keeps every touch from the screen below. */
  isMasked: boolean;
  onClose?: () => void;
}

let notice: Notice | null = null;
const highFooters: number[] = [];
let timer: ReturnType<typeof setTimeout> | undefined;
let render: () => void = () => undefined;
/** What waits until nothing covers the page. */
const news: (() => void)[] = [];

const tellNews = () => {
  if (!notice) news.shift()?.();
};

const put = (next: Notice | null) => {
  clearTimeout(timer);
  if (notice?.isMasked && !next?.isMasked) (next?.kind === 'fail' ? pressFailed : screenChanged)();
  notice = next;
  render();
  // What has just ended may be about to say how it went.
  if (!next && news.length > 0) setTimeout(tellNews);
};

const close = () => {
  const closed = notice;
  put(null);
  closed?.onClose?.();
};

/** Long enough to be read; one that holds up the user stays no longer than it has to. */
const timeFor = ({ text, isMasked }: Notice, seconds: number) =>
  isMasked ? seconds : Math.max(seconds, text.length * SECONDS_PER_CHARACTER);

const show = (next: Notice, seconds: number) => {
  put(next);
  if (seconds > 0) timer = setTimeout(close, timeFor(next, seconds) * 1000);
};

/** Most notices come as bare words, which say how it went. */
const outcomeOf = (text: string): Notice['kind'] => {
  if (/失败|失效|错误|无法/.test(text)) return 'fail';
  return /成功|^已/.test(text) && !/没有/.test(text) ? 'success' : 'info';
};

/** One short notice at a time, above everything else. Zero seconds keep it until `hide`. */
export const Toast = {
  info(text: string, seconds = DEFAULT_SECONDS, onClose?: () => void, isMasked = false): void {
    show({ text, kind: outcomeOf(text), isMasked, onClose }, seconds);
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
  /**
   * For what the user hasn't just asked for: it must not uncover a page on which he has to wait. `tell` shows the
   * notice.
   */
  whenUncovered(tell: () => void): void {
    if (notice?.isMasked) news.push(tell);
    else tell();
  },
  hide(): void {
    if (notice) close();
  },
  /** For a page with a higher footer than others, until the answer is called. */
  standAbove(height: number): () => void {
    const footer = height + GAP;
    highFooters.unshift(footer);
    render();
    return () => void highFooters.splice(highFooters.indexOf(footer), 1);
  },
};

const MARKS = { success: '✓', fail: '✕' };

const Mark = ({ kind }: Pick<Notice, 'kind'>) =>
  kind === 'success' || kind === 'fail' ? (
    <View aria-hidden style={[styles.mark, styles[kind]]}>
      <Text style={styles.sign}>{MARKS[kind]}</Text>
    </View>
  ) : null;

const LoadingNotice = ({ text }: Pick<Notice, 'text'>) => (
  <View style={[styles.box, styles.loading]} role="alert" accessibilityLiveRegion="polite">
    <ActivityIndicator color="#FFFFFF" size="large" accessibilityLabel="加载中" />
    {text !== '' && <Text style={styles.text}>{text}</Text>}
  </View>
);

/** Above the footer and the keyboard; above a sheet or dialog it would lie on a button. */
const placeOf = (insets: { top: number; bottom: number } | null) =>
  overlay.isOpen()
    ? { justifyContent: 'flex-start' as const, paddingTop: HEAD_HEIGHT + (insets?.top ?? 0) }
    : {
        justifyContent: 'flex-end' as const,
        paddingBottom: Math.max(
          (highFooters[0] ?? FOOTER_HEIGHT) + (insets?.bottom ?? 0),
          keyboardHeight() + GAP,
        ),
      };

/** Browsers make the page smaller instead, and don't tell. */
const keyboardHeight = () => Keyboard.metrics?.()?.height ?? 0;

/** Stands once at the root, after the overlays. */
export class ToastHost extends Component {
  private stopFollowing: (() => void) | null = null;

  componentDidMount() {
    render = () => this.forceUpdate();
    this.stopFollowing = overlay.onChange(render);
    // The pages are there first, and may have said something.
    if (notice) render();
  }

  componentWillUnmount() {
    render = () => undefined;
    this.stopFollowing?.();
  }

  render() {
    if (!notice) return null;
    const { text, kind, isMasked } = notice;
    const touches = { pointerEvents: isMasked ? 'auto' : 'none' } as const;
    if (kind === 'loading')
      return (
        <View style={[StyleSheet.absoluteFill, styles.host, touches]}>
          <LoadingNotice text={text} />
        </View>
      );
    return (
      <SafeAreaInsetsContext.Consumer>
        {insets => (
          <View style={[StyleSheet.absoluteFill, styles.host, placeOf(insets), touches]}>
            <View style={styles.box} role="alert" accessibilityLiveRegion="polite">
              <Mark kind={kind} />
              <Text style={styles.text}>{text}</Text>
            </View>
          </View>
        )}
      </SafeAreaInsetsContext.Consumer>
    );
  }
}

const styles = StyleSheet.create({
  host: { justifyContent: 'center', alignItems: 'center', paddingHorizontal: 24 },
  box: {
    maxWidth: 340,
    paddingVertical: 12,
    paddingHorizontal: 16,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: 'rgba(24,32,43,0.92)',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
  loading: { minWidth: 64, flexDirection: 'column' },
  mark: { width: 20, height: 20, borderRadius: 10, justifyContent: 'center', alignItems: 'center' },
  success: { backgroundColor: AppTheme.closedColor },
  fail: { backgroundColor: AppTheme.todoColor },
  sign: { fontSize: 12, lineHeight: 16, fontWeight: 'bold', color: '#FFFFFF' },
  text: { flexShrink: 1, color: '#FFFFFF', fontSize: 15, lineHeight: 22 },
});
