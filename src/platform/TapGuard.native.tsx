import type { ReactNode } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { isTapEcho } from './tapEcho';

const swallowEcho = ({ nativeEvent }: GestureResponderEvent) =>
  isTapEcho({ x: nativeEvent.pageX, y: nativeEvent.pageY, time: nativeEvent.timestamp });

export const TapGuard = ({ children }: { children: ReactNode }) => (
  <View style={styles.fill} onStartShouldSetResponderCapture={swallowEcho}>
    {children}
  </View>
);

const styles = StyleSheet.create({ fill: { flex: 1 } });
