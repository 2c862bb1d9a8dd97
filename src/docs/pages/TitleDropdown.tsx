/*
 * Shows the chosen text as a title and opens all texts in an overlay below it. A tap measures
 * where the title stands, the overlay is placed by that, and a choice closes it before the index
 * is reported. The choice is not kept here: the title changes only when the parent passes another
 * selectedIndex.
 */
import { createRef } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { overlay } from '@/framework/overlay';
import { platform } from '@/platform/platform';
import { Icon } from '@/ui/icons/icons';

interface Props {
  texts: string[];
  selectedIndex: number;
  onSelected(index: number): void;
}

/**
 * The position in texts is what identifies a choice, so equal names do no harm. Tapping the
 * current one is reported like any other.
 */
const Choices = ({ texts, selectedIndex, onSelected }: Props) => (
  <ScrollView style={styles.list}>
    {texts.map((text, index) => (
      <Pressable
        // biome-ignore lint/suspicious/noArrayIndexKey: two may have the same name, and none of them moves.
        key={index}
        role="option"
        aria-selected={index === selectedIndex}
        style={({ pressed }) => [styles.choice, pressed && styles.pressed]}
        onPress={() => onSelected(index)}
      >
        <Text style={[styles.text, index === selectedIndex && styles.selected]}>{text}</Text>
      </Pressable>
    ))}
  </ScrollView>
);

/** Between a title and the lower edge of its header. */
const HEADER_MARGIN = platform.os === 'ios' ? 0 : 10;

/** A page's title under which others of its kind can be chosen. */
export const TitleDropdown = ({ texts, selectedIndex, onSelected }: Props) => {
  // A new ref with each drawing is enough, since the open made in the same drawing is the one that
  // reads it.
  const title = createRef<View>();
  // Measured at each tap, as the header may have moved. With y 50, height 44 and a margin of 10
  // the list starts at 104.
  const open = () =>
    title.current?.measureInWindow((_x, y, _width, height) => {
      // Names the key before it is declared, which works because a choice can only be tapped after
      // show has returned it.
      const choose = (index: number) => {
        overlay.hide(key);
        onSelected(index);
      };
      const key = overlay.show(
        <View style={[styles.place, { top: y + height + HEADER_MARGIN }]}>
          <Choices texts={texts} selectedIndex={selectedIndex} onSelected={choose} />
        </View>,
        { place: 'fill', opacity: 0.15 },
      );
    });
  // collapsable={false} keeps Android from dropping the inner view, which would leave nothing to
  // measure.
  return (
    <Pressable role="button" aria-haspopup="listbox" onPress={open}>
      <View ref={title} collapsable={false} style={styles.title}>
        <Text numberOfLines={1} maxFontSizeMultiplier={AppTheme.headerTextScale} style={styles.name}>
          {texts[selectedIndex]}
        </Text>
        <Icon name="icon_drawer_arrow_down" size={14} color={AppTheme.navBarTintColor} />
      </View>
    </Pressable>
  );
};

/**
 * With box-none the place itself takes no touches, so a tap beside the list reaches what lies
 * behind it. A short list keeps its own height, and a long one scrolls within 60% of the place.
 */
const styles = StyleSheet.create({
  title: { height: AppTheme.touchSize, flexDirection: 'row', alignItems: 'center', gap: 4 },
  name: { flexShrink: 1, fontSize: 17, fontWeight: 'bold', color: AppTheme.navBarTintColor },
  place: { position: 'absolute', left: 0, right: 0, bottom: 0, pointerEvents: 'box-none' },
  list: { flexGrow: 0, maxHeight: '60%', backgroundColor: AppTheme.cardColor },
  choice: {
    minHeight: AppTheme.rowHeight,
    paddingHorizontal: 16,
    paddingVertical: 10,
    justifyContent: 'center',
    alignItems: 'center',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.lineColor,
  },
  pressed: { backgroundColor: AppTheme.pageColor },
  text: { fontSize: 15, textAlign: 'center', color: AppTheme.secondTextColor },
  selected: { color: AppTheme.labelTextActionColor },
});
