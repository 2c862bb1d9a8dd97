/*
 * Puts a view around its children that sees the start of a touch before they do, and tells
 * `onEcho` when `isTapEcho` takes the touch for an echo.
 */
import type { ReactNode } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { isTapEcho } from './tapEcho';

interface Props {
  children: ReactNode;
  onEcho(): void;
}

export const TapGuard = ({ children, onEcho }: Props) => {
  const swallowEcho = ({ nativeEvent }: GestureResponderEvent) => {
    const isEcho = isTapEcho({ x: nativeEvent.pageX, y: nativeEvent.pageY, time: nativeEvent.timestamp });
    if (isEcho) onEcho();
    // Answering true in the capture phase makes this view the responder, so no child gets the
    // touch.
    return isEcho;
  };
  return (
    <View style={styles.fill} onStartShouldSetResponderCapture={swallowEcho}>
      {children}
    </View>
  );
};

const styles = StyleSheet.create({ fill: { flex: 1 } });
