import { Component, createRef, memo } from 'react';
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  ScrollView,
  StyleSheet,
  Text,
  View,
} from 'react-native';
import { AppTheme, tint } from '@/framework/AppTheme';

interface Props {
  label: string;
  rows: readonly string[];
  index: number;
  onTurn(index: number): void;
}

interface RowProps {
  text: string;
  index: number;
  isChosen: boolean;
  onPress(index: number): void;
}

const Row = memo(({ text, index, isChosen, onPress }: RowProps) => (
  <Text
    numberOfLines={1}
    aria-selected={isChosen}
    style={[styles.row, isChosen && styles.chosen]}
    onPress={() => onPress(index)}
  >
    {text}
  </Text>
));

/** Rows seen above and below the one in the middle. */
const MARGIN = 2;
const BLANK = '\u00a0';
const renderBlanks = () =>
  Array.from({ length: MARGIN }, (_blank, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: they never change.
    <Text key={index} style={styles.row}>
      {BLANK}
    </Text>
  ));
const REST_MS = 150;

/** A column that is turned until the wanted row stands in the middle. */
export class Wheel extends Component<Props, { rowHeight: number }> {
  state = { rowHeight: AppTheme.touchSize };
  private scroller = createRef<ScrollView>();
  private middle = this.props.index;
  private rest?: ReturnType<typeof setTimeout>;
  /** On its way to a row that was tapped, which is chosen already, it passes others. */
  private glides = false;

  componentDidUpdate({ rows }: Props) {
    // Where the last rows go, the system scrolls by itself: that is no turn of the user's.
    const hasFewerRows = this.props.rows.length < rows.length;
    // A finger that turns past a row which can't be chosen is not held back.
    if (!this.rest || hasFewerRows) this.align();
  }

  componentWillUnmount() {
    clearTimeout(this.rest);
  }

  private align(): void {
    if (this.middle === this.props.index) return;
    this.middle = this.props.index;
    this.scroll(false);
  }

  private scroll(animated: boolean): void {
    this.scroller.current?.scrollTo({ y: this.middle * this.state.rowHeight, animated });
  }

  /** Rows grow with the text size that the user has set. */
  private onContentSizeChange = (_width: number, height: number) =>
    this.setState({ rowHeight: height / (this.props.rows.length + 2 * MARGIN) }, () => this.scroll(false));

  private onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    clearTimeout(this.rest);
    this.rest = setTimeout(() => {
      this.rest = undefined;
      // Somebody may have held it up.
      if (this.glides) this.scroll(false);
      this.endGlide();
      this.align();
    }, REST_MS);
    if (this.glides) return;
    const row = Math.round(nativeEvent.contentOffset.y / this.state.rowHeight);
    this.turnTo(Math.min(Math.max(row, 0), this.props.rows.length - 1));
  };

  private turnTo(index: number): void {
    if (index === this.middle) return;
    this.middle = index;
    this.props.onTurn(index);
  }

  private endGlide = () => {
    this.glides = false;
  };

  private onPress = (index: number) => {
    this.glides ||= index !== this.middle;
    this.turnTo(index);
    this.scroll(true);
  };

  render() {
    const { label, rows, index } = this.props;
    const { rowHeight } = this.state;
    return (
      <View style={[styles.wheel, { height: rowHeight * (2 * MARGIN + 1) }]}>
        <View style={[styles.band, { top: rowHeight * MARGIN, height: rowHeight }]} />
        <ScrollView
          ref={this.scroller}
          accessibilityLabel={label}
          tabIndex={0}
          showsVerticalScrollIndicator={false}
          // Browsers know only pages; to them each row is one.
          pagingEnabled
          // Android cuts an interval to whole pixels, and the last rows of many would stand beside the band.
          snapToOffsets={rows.map((_text, row) => row * rowHeight)}
          decelerationRate="fast"
          scrollEventThrottle={16}
          onScroll={this.onScroll}
          onScrollBeginDrag={this.endGlide}
          onContentSizeChange={this.onContentSizeChange}
        >
          {renderBlanks()}
          {rows.map((text, row) => (
            <Row key={text} text={text} index={row} isChosen={row === index} onPress={this.onPress} />
          ))}
          {renderBlanks()}
        </ScrollView>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  wheel: { flex: 1 },
  band: {
    position: 'absolute',
    width: '100%',
    backgroundColor: tint(AppTheme.primaryColor),
  },
  row: {
    fontSize: 18,
    lineHeight: 24,
    paddingVertical: 10,
    textAlign: 'center',
    color: AppTheme.thirdTextColor,
  },
  chosen: { color: AppTheme.textColor, fontWeight: '600' },
});
