/*
 * Lets a finger that drags a list down from its top ask for a reload, by touch events alone. A
 * touch is noted where it begins if the list stands at its top, moves turn the way into a pull,
 * and the end of the touch calls `onRefresh` if the pull was long enough. The mark over the list
 * follows the pull and rests at a fixed height while `refreshing` is set.
 */
import { Component, type ReactNode } from 'react';
import {
  ActivityIndicator,
  type GestureResponderEvent,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';

export interface RefreshControlProps {
  refreshing: boolean;
  onRefresh(): void;
  color?: string;
  /** Both come from the scrolling view that this stands around. */
  style?: ViewStyle;
  children?: ReactNode;
}

/**
 * Both count the pull, which is half of the finger's way: 128 points of finger make 64 and suffice
 * for a reload, and from 192 on the pull stays at 96.
 */
const TRIGGER = 64;
const FARTHEST = 96;

/** Pulling a list down loads it anew; browsers have no such control of their own. */
export class RefreshControl extends Component<RefreshControlProps, { pull: number }> {
  state = { pull: 0 };
  private startY: number | null = null;

  private onTouchStart = (event: GestureResponderEvent) => {
    const list = (event.currentTarget as unknown as HTMLElement).firstElementChild;
    this.startY = list && list.scrollTop <= 0 ? event.nativeEvent.touches[0].pageY : null;
  };

  private onTouchMove = (event: GestureResponderEvent) => {
    if (this.startY === null) return;
    const way = event.nativeEvent.touches[0].pageY - this.startY;
    this.setState({ pull: Math.min(Math.max(0, way / 2), FARTHEST) });
  };

  private onTouchEnd = () => {
    if (this.state.pull >= TRIGGER && !this.props.refreshing) this.props.onRefresh();
    this.startY = null;
    this.setState({ pull: 0 });
  };

  render() {
    const { refreshing, color, style, children } = this.props;
    // A pull of 64 puts the mark at 32, where it also rests during the reload, so it doesn't jump
    // when that starts at the trigger.
    const top = refreshing ? TRIGGER / 2 : this.state.pull / 2;
    return (
      <View
        style={style}
        onTouchStart={this.onTouchStart}
        onTouchMove={this.onTouchMove}
        onTouchEnd={this.onTouchEnd}
        onTouchCancel={this.onTouchEnd}
      >
        {children}
        {top > 0 && (
          <View style={[styles.mark, { top: top - 20, opacity: Math.min(1, (top * 2) / TRIGGER) }]}>
            <ActivityIndicator color={color} accessibilityLabel="刷新中" />
          </View>
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  mark: {
    position: 'absolute',
    alignSelf: 'center',
    padding: 8,
    borderRadius: 20,
    backgroundColor: '#FFFFFF',
    boxShadow: '0px 2px 10px rgba(17,24,33,0.16)',
    pointerEvents: 'none',
  },
});
