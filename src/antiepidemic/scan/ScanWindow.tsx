/*
 * Draws a shaded frame with a clear square over whatever lies beneath, and runs a line up and down
 * inside the square. One animated value drives the line: the loop starts on mounting and stops on
 * unmounting.
 */
import { Component } from 'react';
import { Animated, Easing, StyleSheet, Text, View } from 'react-native';

/**
 * Both the size of the square and the way of the line, so the two stay in step.
 */
const SIDE = 270;
const SHADE = 'rgba(0,0,0,0.5)';

/** Leaves a clear square in the camera's picture, with a line that moves over it. */
export class ScanWindow extends Component {
  /**
   * The line is 2 high and the window cuts off what overflows, so at -2 it is just out of sight.
   * This field must stay above `movement`, whose initializer already reads it through `move`.
   */
  private offset = new Animated.Value(-2);
  private movement = Animated.loop(Animated.sequence([this.move(SIDE), this.move(-1)]));

  componentDidMount() {
    this.movement.start();
  }

  componentWillUnmount() {
    this.movement.stop();
  }

  private move(toValue: number) {
    return Animated.timing(this.offset, {
      toValue,
      duration: 1500,
      easing: Easing.linear,
      useNativeDriver: true,
    });
  }

  render() {
    return (
      <View style={StyleSheet.absoluteFill}>
        <View style={styles.above} />
        <View style={styles.middle}>
          <View style={styles.side} />
          <View style={styles.window}>
            <Animated.View style={[styles.line, { transform: [{ translateY: this.offset }] }]} />
          </View>
          <View style={styles.side} />
        </View>
        <View style={styles.below}>
          <Text style={styles.hint}>将二维码放入框内，即可自动扫描</Text>
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  above: { height: 120, backgroundColor: SHADE },
  middle: { height: SIDE, flexDirection: 'row' },
  side: { flex: 1, backgroundColor: SHADE },
  window: { width: SIDE, overflow: 'hidden' },
  line: { width: SIDE, height: 2, borderRadius: 1, backgroundColor: '#FCB602' },
  below: { flex: 1, paddingTop: 16, backgroundColor: SHADE },
  hint: { fontSize: 14, lineHeight: 20, textAlign: 'center', color: '#FFFFFF' },
});
