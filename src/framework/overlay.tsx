import { Component, createRef, type ReactElement, type ReactNode } from 'react';
import { Animated, Dimensions, Keyboard, Pressable, StyleSheet, View, type ViewStyle } from 'react-native';
import { hardwareBack } from '@/platform/hardwareBack';
import { holdFocus } from '@/platform/holdFocus';
import { screenChanged } from '@/platform/tapEcho';

export type OverlayKey = number;

export interface OverlayOptions {
  /** A tap beside a modal view changes nothing; it closes any other. */
  modal?: boolean;
  /** How dark the screen behind gets, from 0 to 1. */
  opacity?: number;
  place?: 'center' | 'bottom' | 'top' | 'left' | 'right' | 'fill';
  /** The view slides or fades in and out, unless this is false. */
  animate?: boolean;
  /** Hides the screen behind frosted glass instead of a shade. */
  blur?: boolean;
  /** The phone's back button closes the view, unless this is false. */
  closesOnBack?: boolean;
  /** With all others, it is not the user who has closed it. */
  onClosed?(isWithAll: boolean): void;
}

interface Entry {
  key: OverlayKey;
  element: ReactElement;
  options: OverlayOptions;
}

let entries: Entry[] = [];
let lastKey = 0;
const listeners = new Set<() => void>();

const update = (next: Entry[]) => {
  entries = next;
  for (const listener of listeners) listener();
};

/** Sheets, dialogs and notices above every screen, the newest on top. */
export const overlay = {
  show(element: ReactElement, options: OverlayOptions = {}): OverlayKey {
    lastKey += 1;
    Keyboard.dismiss();
    screenChanged();
    update([...entries, { key: lastKey, element, options }]);
    return lastKey;
  },
  hide(key: OverlayKey | null | undefined, isWithAll = false): void {
    const closed = entries.find(entry => entry.key === key);
    if (!closed) return;
    screenChanged();
    update(entries.filter(entry => entry !== closed));
    closed.options.onClosed?.(isWithAll);
  },
  hideAll(): void {
    for (const { key } of [...entries].reverse()) overlay.hide(key, true);
  },
  /** Tells when a view has come or gone; the answer ends that. */
  onChange(listener: () => void): () => void {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
  isOpen: (): boolean => entries.length > 0,
  /** Whether the user has to answer before he can go on. */
  isAsking: (): boolean => !!entries.at(-1)?.options.modal,
  isShown: (key: OverlayKey | null | undefined): boolean => entries.some(entry => entry.key === key),
};

const closeTop = () => {
  const top = entries.at(-1);
  if (!top) return false;
  if (top.options.closesOnBack !== false) overlay.hide(top.key);
  return true;
};

const PLACES = StyleSheet.create({
  center: { justifyContent: 'center', alignItems: 'center' },
  bottom: { justifyContent: 'flex-end' },
  top: { justifyContent: 'flex-start' },
  left: { alignItems: 'flex-start' },
  right: { alignItems: 'flex-end' },
  fill: {},
});

const BODIES = StyleSheet.create({
  center: { maxWidth: '100%', maxHeight: '100%' },
  bottom: { maxHeight: '100%' },
  top: { maxHeight: '100%' },
  left: { flex: 1 },
  right: { flex: 1 },
  fill: { flex: 1 },
});

/** How a view comes in from the edge where it stands, as `shown` goes from 0 to 1. */
const enter = (place: keyof typeof PLACES, shown: Animated.Value) => {
  const { width, height } = Dimensions.get('window');
  const from = (start: number, end = 0) =>
    shown.interpolate({ inputRange: [0, 1], outputRange: [start, end] });
  switch (place) {
    case 'bottom':
      return { transform: [{ translateY: from(height * 0.6) }] };
    case 'top':
      return { transform: [{ translateY: from(-height * 0.6) }] };
    case 'left':
      return { transform: [{ translateX: from(-width) }] };
    case 'right':
      return { transform: [{ translateX: from(width) }] };
    case 'center':
      return { opacity: shown, transform: [{ scale: from(0.94, 1) }] };
    default:
      return { opacity: shown };
  }
};

const ENTER_MS = 220;
const LEAVE_MS = 160;

interface LayerProps {
  entry: Entry;
  isLeaving: boolean;
  onLeft(entry: Entry): void;
}

class OverlayLayer extends Component<LayerProps> {
  private shown = new Animated.Value(0);
  private view = createRef<View>();
  private giveFocusBack: (() => void) | null = null;

  componentDidMount() {
    this.move(1, ENTER_MS);
    if (this.view.current) this.giveFocusBack = holdFocus(this.view.current, closeTop);
  }

  componentDidUpdate(previous: LayerProps) {
    const { isLeaving, entry, onLeft } = this.props;
    if (!isLeaving || previous.isLeaving) return;
    this.releaseFocus();
    this.move(0, LEAVE_MS);
    // Not at the end of the movement: one that stands still, as when the clock does, would lie over the page.
    setTimeout(() => onLeft(entry), this.timeOf(LEAVE_MS));
  }

  componentWillUnmount() {
    this.releaseFocus();
  }

  private releaseFocus() {
    this.giveFocusBack?.();
    this.giveFocusBack = null;
  }

  private timeOf = (time: number) => (this.props.entry.options.animate === false ? 0 : time);

  private move(toValue: number, time: number) {
    Animated.timing(this.shown, { toValue, duration: this.timeOf(time), useNativeDriver: true }).start();
  }

  private onPressShade = () => {
    const { key, options } = this.props.entry;
    if (!options.modal) overlay.hide(key);
  };

  // A second tap on a button of a view on its way out must not act again.
  private isDeaf = () => this.props.isLeaving;

  render() {
    const { entry, isLeaving } = this.props;
    const { opacity = 0.5, place = 'center', blur } = entry.options;
    return (
      <View
        ref={this.view}
        style={[StyleSheet.absoluteFill, PLACES[place], { pointerEvents: isLeaving ? 'none' : 'auto' }]}
        tabIndex={-1}
        accessibilityViewIsModal={!isLeaving}
        aria-modal={!isLeaving}
        aria-hidden={isLeaving}
        role="dialog"
        onStartShouldSetResponderCapture={this.isDeaf}
      >
        <Animated.View
          style={[
            StyleSheet.absoluteFill,
            blur ? styles.frosted : { backgroundColor: `rgba(17,24,33,${opacity})` },
            { opacity: this.shown },
          ]}
        >
          <Pressable
            accessible={false}
            tabIndex={-1}
            style={StyleSheet.absoluteFill}
            onPress={this.onPressShade}
          />
        </Animated.View>
        <Animated.View
          style={[styles.body, BODIES[place], enter(place, this.shown), isLeaving && styles.deaf]}
        >
          {entry.element}
        </Animated.View>
      </View>
    );
  }
}

/** Stands once at the root, around the pages. */
export class OverlayHost extends Component<{ children?: ReactNode }> {
  private stopListening: (() => void) | null = null;
  private stopFollowing: (() => void) | null = null;
  /** The open views, and those on their way out. */
  private layers: Entry[] = [];

  componentDidMount() {
    this.stopFollowing = overlay.onChange(this.follow);
    this.follow();
  }

  componentWillUnmount() {
    this.stopFollowing?.();
    this.stopListening?.();
  }

  private follow = () => {
    this.followBackButton();
    const leaving = this.layers.filter(entry => !entries.includes(entry));
    this.layers = [...leaving, ...entries].sort((one, other) => one.key - other.key);
    this.forceUpdate();
  };

  /** The newest listener is asked first, so this one joins when the first view opens. */
  private followBackButton() {
    if (entries.length > 0 && !this.stopListening) this.stopListening = hardwareBack.onBack(closeTop);
    if (entries.length === 0) {
      this.stopListening?.();
      this.stopListening = null;
    }
  }

  private onLeft = (entry: Entry) => {
    this.layers = this.layers.filter(layer => layer !== entry);
    this.forceUpdate();
  };

  /** Android's reader goes on reading what lies under a view unless it is told not to. */
  private renderPages() {
    const { children } = this.props;
    const importance = entries.length > 0 ? 'no-hide-descendants' : 'auto';
    return (
      children && (
        <View style={styles.pages} importantForAccessibility={importance}>
          {children}
        </View>
      )
    );
  }

  render() {
    return (
      <>
        {this.renderPages()}
        {this.layers.map(entry => (
          <OverlayLayer
            key={entry.key}
            entry={entry}
            isLeaving={!entries.includes(entry)}
            onLeft={this.onLeft}
          />
        ))}
      </>
    );
  }
}

const styles = StyleSheet.create({
  pages: { flex: 1 },
  body: { pointerEvents: 'box-none' },
  // Said again here: in a browser the children of a `box-none` view hear taps whatever stands around it.
  deaf: { pointerEvents: 'none' },
  // Phones without the filter show the bright veil alone.
  frosted: { backgroundColor: 'rgba(246,248,251,0.94)', backdropFilter: 'blur(16px)' } as ViewStyle,
});
