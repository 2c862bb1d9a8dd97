/*
 * Keeps form fields, rows and bottom bars clear of the phone's keyboard. The scroll view hands its
 * rows a function through ShowRow that scrolls them into sight. The other two views follow the
 * keyboard's height and both allow for BelowPage, the part of that height the page doesn't reach
 * down to.
 */
import { createContext, type RefObject, useCallback, useContext, useRef } from 'react';
import { type ScrollViewProps, StyleSheet, View, type ViewProps } from 'react-native';
import {
  KeyboardAwareScrollView,
  type KeyboardAwareScrollViewRef,
  KeyboardStickyView,
  useReanimatedKeyboardAnimation,
} from 'react-native-keyboard-controller';
import Reanimated, { useAnimatedStyle } from 'react-native-reanimated';
import type { AboveKeyboardProps } from './keyboard';
import { platform } from './platform';
import { BelowPage } from './systemBar';

export { KeyboardProvider as KeyboardRoot } from 'react-native-keyboard-controller';

/** Leaves room for the bar that counts characters. */
const DISTANCE = 56;

export const ShowRow = createContext((_row: View): void => undefined);

export const KeyboardScrollView = (props: ScrollViewProps) => {
  const scroll = useRef<KeyboardAwareScrollViewRef>(null);
  const content = useRef<View>(null);
  const showRow = useCallback((row: View) => {
    // The row is measured against the scrolled content, so y is already a scroll offset: a row at
    // 400 scrolls to 344.
    const scrollTo = (_x: number, y: number) => scroll.current?.scrollTo({ y: y - DISTANCE });
    if (content.current) row.measureLayout(content.current, scrollTo);
  }, []);
  const isClosedByDrag = platform.os === 'ios';
  return (
    <ShowRow.Provider value={showRow}>
      <KeyboardAwareScrollView
        ref={scroll}
        innerViewRef={content as RefObject<View>}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={isClosedByDrag ? 'on-drag' : 'none'}
        // It would pull the page back while a finger drags it.
        disableScrollOnKeyboardHide={isClosedByDrag}
        bottomOffset={DISTANCE}
        {...props}
      />
    </ShowRow.Provider>
  );
};

/** Nothing is measured: a page or sheet that still slides in would be found in the wrong place. */
export const AboveKeyboard = ({ inset = 0, style, children }: AboveKeyboardProps) => {
  // Below zero while the keyboard shows.
  const { height } = useReanimatedKeyboardAnimation();
  const below = useContext(BelowPage);
  // With the keyboard at -300, 50 below the page and an inset of 34, the room is 250. Closed, -50
  // loses to the inset and 34 remains.
  const room = useAnimatedStyle(() => ({ height: Math.max(-height.value - below, inset) }), [below, inset]);
  return (
    <View style={style}>
      {children}
      <Reanimated.View style={[styles.room, room]} />
    </View>
  );
};

/**
 * Sticking moves it up by the whole keyboard height, so the open offset brings it down again by
 * what lies below the page.
 */
export const OnKeyboard = (props: ViewProps) => (
  <KeyboardStickyView offset={{ opened: useContext(BelowPage) }} {...props} />
);

/**
 * The empty room lets touches through.
 */
const styles = StyleSheet.create({ room: { width: '100%', pointerEvents: 'none' } });
