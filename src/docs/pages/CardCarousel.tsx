/*
 * Draws a row of cards to swipe through and reports the one on which the row comes to rest. The
 * choice itself lives with the parent: a swipe or a tap only scrolls, the scroll events lead to
 * onChange, and the parent answers with a new activeIndex that restyles cards and dots. The timer
 * in resting is the link between the two.
 */
import { Component, createRef } from 'react';
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  View,
  type ViewStyle,
} from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { columnSize } from '@/framework/column';
import { type IconName, ModuleIcon } from '@/ui/icons/icons';

export interface Card {
  key: string | number;
  name: string;
  icon: IconName;
}

interface Props {
  cards: Card[];
  activeIndex: number;
  /** Told once a swipe has come to rest. */
  onChange(index: number): void;
}

const CARD_WIDTH = 220;
const GAP = 12;
/**
 * From one card's left edge to the next: 220 + 12 = 232. With the side padding of the row, card n
 * stands in the middle at offset n * 232, so scrolling, snapping and reading the index must all
 * use this one number.
 */
const STEP = CARD_WIDTH + GAP;
const REST_MS = 120;

/** Cards to swipe through; those beside the chosen one stand back. */
export class CardCarousel extends Component<Props> {
  private scroll = createRef<ScrollView>();
  private resting: ReturnType<typeof setTimeout> | undefined;

  /**
   * A timer that is still running would call onChange for a carousel that is gone.
   */
  componentWillUnmount() {
    clearTimeout(this.resting);
  }

  /**
   * The jump without animation is for onContentSizeChange: there is nothing to scroll along until
   * the cards have been laid out.
   */
  private moveTo = (index: number, animated = true) =>
    this.scroll.current?.scrollTo({ x: index * STEP, animated });

  /**
   * Each event starts the wait anew, so only an offset followed by 120 ms of silence counts. An
   * offset of 500 gives 500 / 232 = 2.16 and thus card 2.
   */
  private onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const index = Math.round(nativeEvent.contentOffset.x / STEP);
    clearTimeout(this.resting);
    // Browsers do not say when a swipe has ended.
    this.resting = setTimeout(() => {
      // The props are read when the timer fires, as activeIndex may have changed during the wait.
      // An offset pulled beyond the edge, such as -150, rounds to -1, where there is no card to
      // report.
      const { cards, activeIndex, onChange } = this.props;
      if (index !== activeIndex && cards[index]) onChange(index);
    }, REST_MS);
  };

  private renderCard = ({ key, name, icon }: Card, index: number) => {
    const isActive = index === this.props.activeIndex;
    return (
      <Pressable
        key={key}
        role="tab"
        aria-selected={isActive}
        style={[styles.card, !isActive && styles.back]}
        onPress={() => this.moveTo(index)}
      >
        <ModuleIcon name={icon} size={52} />
        <Text style={styles.name}>{name}</Text>
      </Pressable>
    );
  };

  render() {
    const { cards, activeIndex } = this.props;
    // Lets the first and the last card reach the middle too: a column of 390 leaves (390 - 220) /
    // 2 = 85 on either side.
    const margin = (columnSize().width - CARD_WIDTH) / 2;
    return (
      <View style={styles.band}>
        <ScrollView
          ref={this.scroll}
          horizontal
          role="tablist"
          showsHorizontalScrollIndicator={false}
          snapToInterval={STEP}
          decelerationRate="fast"
          scrollEventThrottle={16}
          style={styles.scroll}
          contentContainerStyle={[styles.cards, { paddingHorizontal: margin }]}
          onContentSizeChange={() => this.moveTo(activeIndex, false)}
          onScroll={this.onScroll}
        >
          {cards.map(this.renderCard)}
        </ScrollView>
        {cards.length > 1 && (
          <View style={styles.dots}>
            {cards.map(({ key }, index) => (
              <View key={key} style={[styles.dot, index === activeIndex && styles.activeDot]} />
            ))}
          </View>
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  band: { paddingVertical: 14, backgroundColor: AppTheme.cardColor },
  // Phones take the interval, browsers these.
  scroll: { flexGrow: 0, scrollSnapType: 'x mandatory' } as ViewStyle,
  cards: { gap: GAP },
  card: {
    width: CARD_WIDTH,
    height: 116,
    justifyContent: 'center',
    alignItems: 'center',
    gap: 10,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.pageColor,
    scrollSnapAlign: 'center',
  } as ViewStyle,
  back: { opacity: 0.6, transform: [{ scale: 0.9 }] },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: AppTheme.textColor },
  dots: { marginTop: 12, flexDirection: 'row', justifyContent: 'center', gap: 6 },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: AppTheme.iconColor },
  activeDot: { width: 16, backgroundColor: AppTheme.imageTintColor },
});
