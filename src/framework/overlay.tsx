import type { ReactElement } from 'react';
import { Component } from 'react';
import { Animated, Keyboard, Pressable, StyleSheet, View } from 'react-native';
import { hardwareBack } from '@/platform/hardwareBack';

export type OverlayKey = number;

export interface OverlayOptions {
  /** A tap beside a modal view changes nothing; it closes any other. */
  modal?: boolean;
  /** How dark the screen behind gets, from 0 to 1. */
  opacity?: number;
  place?: 'center' | 'bottom' | 'top' | 'left' | 'right' | 'fill';
  /** The phone's back button closes the view, unless this is false. */
  closesOnBack?: boolean;
  onClosed?(): void;
}

interface Entry {
  key: OverlayKey;
  element: ReactElement;
  options: OverlayOptions;
}

let entries: Entry[] = [];
let lastKey = 0;
let render: () => void = () => undefined;

const update = (next: Entry[]) => {
  entries = next;
  render();
};

/** Sheets, dialogs and notices above every screen, the newest on top. */
export const overlay = {
  show(element: ReactElement, options: OverlayOptions = {}): OverlayKey {
    lastKey += 1;
    Keyboard.dismiss();
    update([...entries, { key: lastKey, element, options }]);
    return lastKey;
  },
  hide(key: OverlayKey | null | undefined): void {
    const closed = entries.find(entry => entry.key === key);
    if (!closed) return;
    update(entries.filter(entry => entry !== closed));
    closed.options.onClosed?.();
  },
  hideAll(): void {
    for (const { key } of [...entries].reverse()) overlay.hide(key);
  },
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

class OverlayLayer extends Component<{ entry: Entry }> {
  private shade = new Animated.Value(0);

  componentDidMount() {
    Animated.timing(this.shade, { toValue: 1, duration: 160, useNativeDriver: true }).start();
  }

  private onPressShade = () => {
    const { key, options } = this.props.entry;
    if (!options.modal) overlay.hide(key);
  };

  render() {
    const { element, options } = this.props.entry;
    const { opacity = 0.5, place = 'center' } = options;
    return (
      <View style={[StyleSheet.absoluteFill, PLACES[place]]} accessibilityViewIsModal role="dialog">
        <Animated.View style={[StyleSheet.absoluteFill, { opacity: this.shade }]}>
          <Pressable
            accessible={false}
            style={[StyleSheet.absoluteFill, { backgroundColor: `rgba(17,24,33,${opacity})` }]}
            onPress={this.onPressShade}
          />
        </Animated.View>
        {element}
      </View>
    );
  }
}

/** Stands once at the root, after the pages. */
export class OverlayHost extends Component {
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    render = () => {
      this.followBackButton();
      this.forceUpdate();
    };
    render();
  }

  componentWillUnmount() {
    render = () => undefined;
    this.stopListening?.();
  }

  /** The newest listener is asked first, so this one joins when the first view opens. */
  private followBackButton() {
    if (entries.length > 0 && !this.stopListening) this.stopListening = hardwareBack.onBack(closeTop);
    if (entries.length === 0) {
      this.stopListening?.();
      this.stopListening = null;
    }
  }

  render() {
    return entries.map(entry => <OverlayLayer key={entry.key} entry={entry} />);
  }
}
