/*
 * Lays out a dialog as a scrolling part for title and content above a fixed set of buttons. It
 * keeps no state and closes nothing: a press hands the whole button object to `onPress`, and the
 * caller decides what follows. Each caller can therefore give its buttons an action of its own
 * shape, since the box reads just their text and style.
 */
import type { ReactNode } from 'react';
import { Pressable, ScrollView, type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface LabelledButton {
  text?: string;
  style?: StyleProp<TextStyle>;
}

interface Props<Button> {
  title?: string;
  /**
   * Centres the title alone; the children bring their own alignment.
   */
  isCentred?: boolean;
  isVertical?: boolean;
  /**
   * Their texts serve as React keys, so the labels within one dialog have to differ.
   */
  buttons: Button[];
  onPress(button: Button): void;
  children?: ReactNode;
}

/**
 * Cuts to whole percents so that the widths cannot add up to more than the row: three buttons get
 * 33% each, and `flexGrow` shares out the last percent. `as const` keeps the type a percentage
 * pattern, which the width style requires, instead of a plain string.
 */
const buttonWidth = (count: number) => `${Math.trunc(100 / count)}%` as const;

/** The white box of all dialogs: title, content, and buttons side by side or one under the other. */
export const DialogBox = <Button extends LabelledButton>(props: Props<Button>) => {
  const { title, isCentred, isVertical, buttons, onPress, children } = props;
  return (
    <View style={styles.box}>
      <ScrollView style={styles.scroll} contentContainerStyle={styles.content} alwaysBounceVertical={false}>
        {!!title && <Text style={[styles.title, isCentred && styles.centred]}>{title}</Text>}
        {children}
      </ScrollView>
      <View style={!isVertical && styles.row}>
        {buttons.map((button, index) => (
          <Pressable
            key={button.text}
            role="button"
            style={({ pressed }) => [
              styles.button,
              isVertical ? styles.lineAbove : { flexGrow: 1, width: buttonWidth(buttons.length) },
              !isVertical && index > 0 && styles.lineBefore,
              pressed && styles.pressed,
            ]}
            onPress={() => onPress(button)}
          >
            <Text style={[styles.label, button.style]}>{button.text}</Text>
          </Pressable>
        ))}
      </View>
    </View>
  );
};

const line = { borderColor: AppTheme.lineColor };

/**
 * `box` is limited to the height of its surroundings and `scroll` may shrink but not grow. A short
 * message thus gives a low box, while a long one scrolls and leaves the buttons in view.
 */
const styles = StyleSheet.create({
  box: {
    width: 311,
    maxWidth: '100%',
    maxHeight: '100%',
    flexShrink: 1,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
    overflow: 'hidden',
  },
  scroll: { flexGrow: 0, flexShrink: 1 },
  content: { paddingHorizontal: 20, paddingVertical: 22, gap: 10 },
  title: { fontSize: 17, lineHeight: 25, fontWeight: 'bold', color: AppTheme.textColor },
  centred: { textAlign: 'center' },
  row: { flexDirection: 'row', borderTopWidth: StyleSheet.hairlineWidth, ...line },
  button: {
    minHeight: 50,
    paddingHorizontal: 8,
    paddingVertical: 12,
    justifyContent: 'center',
    alignItems: 'center',
  },
  lineAbove: { borderTopWidth: StyleSheet.hairlineWidth, ...line },
  lineBefore: { borderLeftWidth: StyleSheet.hairlineWidth, ...line },
  pressed: { backgroundColor: AppTheme.pageColor },
  label: { fontSize: 16, color: AppTheme.textColor, textAlign: 'center' },
});
