/*
 * Groups entries by first letter, sorts the groups and lets the letters at the edge jump to them.
 * Each drawing builds the sections and stores their letters in the same order, so the place of a
 * letter in `letters` is also its section index. The jump needs positions of rows that have not
 * been drawn; `getItemLayout` computes them from the two fixed heights. The measured height of the
 * list decides how much space follows the last section.
 */
import { Component, createRef, type ReactElement } from 'react';
import { type LayoutChangeEvent, SectionList, StyleSheet, View } from 'react-native';
import { CharacterUtil } from '@/core/CharacterUtil';
import { LetterIndexBar } from './LetterIndexBar';
import { listTuning, type RowInfo } from './listParts';
import { groupRows, type Section } from './paging';

interface Props<Item> {
  data?: Item[];
  /** The text whose first letter groups the entry. */
  getSectionKey(item: Item): string;
  /** Every row and every header has the same height, so that the list can jump to a letter. */
  rowHeight: number;
  /**
   * Must be the height that is really drawn, as must `rowHeight`: a difference adds up with each
   * entry, and jumps land further off down the list.
   */
  sectionHeight: number;
  renderItem(info: RowInfo<Item>): ReactElement | null;
  renderSectionHeader(info: { section: Section<Item> }): ReactElement | null;
  keyExtractor(item: Item, index: number): string;
  ListFooterComponent?: ReactElement;
}

/**
 * Puts "#" behind all letters, although it would come first by its character code: "#", "B", "A"
 * become "A", "B", "#".
 */
const byLetter = ({ key: one }: Section<unknown>, { key: other }: Section<unknown>) => {
  if (one === other) return 0;
  if (one === '#' || other === '#') return one === '#' ? 1 : -1;
  return one < other ? -1 : 1;
};

/** A list in the order of the alphabet, with its letters at the edge. */
export class QuickSelectListView<Item> extends Component<Props<Item>, { height: number }> {
  /**
   * Until the first layout the height is 0, and no space is added below.
   */
  state = { height: 0 };
  private list = createRef<SectionList<Item, Section<Item>>>();
  private letters: string[] = [];

  scrollTo = (letter: string): void => {
    const sectionIndex = this.letters.indexOf(letter);
    // Item 0 is the header of the section, as `getItemLayout` counts.
    if (sectionIndex >= 0) this.list.current?.scrollToLocation({ sectionIndex, itemIndex: 0 });
  };

  /** Each section counts as its header, its rows and a footer that has no height. */
  private getItemLayout = (sections: Section<Item>[] | null, index: number) => {
    const { rowHeight, sectionHeight } = this.props;
    let offset = 0;
    // Counts down to the place within a section. With rows of 50 and headers of 30, a first
    // section of two rows takes the indexes 0 to 3: header at 0, rows at 30 and 80, footer at 130.
    // Index 4 becomes 0 in the second section, whose header is at 130 too.
    let position = index;
    for (const { data } of sections ?? []) {
      if (position === 0) return { length: sectionHeight, offset, index };
      if (position <= data.length) {
        return { length: rowHeight, offset: offset + sectionHeight + (position - 1) * rowHeight, index };
      }
      offset += sectionHeight + data.length * rowHeight;
      if (position === data.length + 1) return { length: 0, offset, index };
      position -= data.length + 2;
    }
    // An index behind the last section gets no height at the end of the list.
    return { length: 0, offset, index };
  };

  private heightOf = ({ data }: Section<Item>) =>
    this.props.sectionHeight + data.length * this.props.rowHeight;

  /** Lets the last letter of a long list come to the top, too. */
  private spaceBelow(sections: Section<Item>[]): number {
    const { height } = this.state;
    const last = sections.at(-1);
    const total = sections.reduce((sum, section) => sum + this.heightOf(section), 0);
    // With a height of 600 and a last section of 130, 470 are left to fill. Sections that fit into
    // the height together need no space, as there is nothing to scroll.
    return last && total > height ? Math.max(0, height - this.heightOf(last)) : 0;
  }

  private measure = ({ nativeEvent }: LayoutChangeEvent) =>
    this.setState({ height: nativeEvent.layout.height });

  render() {
    const { data = [], getSectionKey, ListFooterComponent = <View style={styles.footer} /> } = this.props;
    const letterOf = (item: Item) => CharacterUtil.getFirstCharacter(getSectionKey(item));
    // Only the sections are sorted; within a letter the entries stay in the order of `data`.
    const sections = groupRows(data, letterOf).sort(byLetter);
    this.letters = sections.map(({ key }) => key);
    return (
      <View style={styles.page}>
        <SectionList<Item, Section<Item>>
          {...listTuning}
          ref={this.list}
          style={styles.page}
          contentContainerStyle={styles.content}
          sections={sections}
          renderItem={this.props.renderItem}
          renderSectionHeader={this.props.renderSectionHeader}
          keyExtractor={this.props.keyExtractor}
          ListFooterComponent={ListFooterComponent}
          ListFooterComponentStyle={{ minHeight: this.spaceBelow(sections) }}
          onLayout={this.measure}
          getItemLayout={this.getItemLayout}
          stickySectionHeadersEnabled={false}
          showsVerticalScrollIndicator={false}
          onScrollToIndexFailed={() => undefined}
        />
        <LetterIndexBar letters={this.letters} onLetter={this.scrollTo} />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { paddingRight: 20 },
  footer: { height: 34 },
});
