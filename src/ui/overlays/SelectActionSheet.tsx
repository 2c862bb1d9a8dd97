/*
 * Builds the content for three kinds of question and shows it as a bottom sheet through `ask`.
 * Each kind gets a `finish` function: with a callback it delivers the answer, without one it
 * cancels, and both ways close the sheet. Lists without items are turned away with a toast before
 * a sheet opens.
 */
import type { ReactNode } from 'react';
import { Dimensions, StyleSheet, Text, View } from 'react-native';
import { serverNow } from '@/core/serverFacts';
import { AppTheme } from '@/framework/AppTheme';
import { overlay } from '@/framework/overlay';
import { Toast } from '@/framework/Toast';
import { doBeforeNextTap } from '@/platform/tapEcho';
import { ChoiceList } from './ChoiceList';
import { DateChoice, type DateMode } from './DateChoice';
import { KLVActionSheet } from './KLVActionSheet';
import { MultipleChoice } from './MultipleChoice';
import { SheetCancel } from './SheetAction';

interface Choice<Item> {
  title?: string;
  items: readonly Item[] | null | undefined;
  /**
   * A position in `items`; left out, it becomes -1, which matches no row.
   */
  selectedIndex?: number;
  getItemText(item: Item, index: number): string;
  onSelected(item: Item, index: number): void;
}

interface ManyChoices<Item> {
  title: string;
  /** Missing ones are still on their way. */
  items: readonly Item[] | null | undefined;
  selected?: readonly Item[];
  equal(one: Item, other: Item): boolean;
  getItemText(item: Item): string;
  onOk?(selected: Item[]): void;
}

interface DateQuestion {
  value?: Date | number | null;
  title?: string;
  mode?: DateMode;
  minDate?: Date;
  maxDate?: Date;
  onOk(date: Date): void;
}

const DATE_DELAY_MS = 400;

/** What the user answers: once, by closing the sheet. */
type Finish = (answer?: () => void) => void;

/**
 * `finish` refers to `sheet`, which is assigned only after `render` has run. That works because it
 * is called from taps; calling it directly while rendering would throw.
 */
const ask = (render: (finish: Finish) => ReactNode) => {
  const finish: Finish = answer => {
    // Keeps a late second tap from answering again once the sheet is closed.
    if (!overlay.isShown(sheet)) return;
    answer?.();
    // Only this one: the answer may have opened the next sheet.
    KLVActionSheet.close(sheet);
  };
  // Two thirds of the window, 600 of 900 for example, so a long list scrolls inside the sheet. It
  // is measured once, on opening.
  const maxHeight = (Dimensions.get('window').height * 2) / 3;
  const sheet = KLVActionSheet.show(<View style={[styles.box, { maxHeight }]}>{render(finish)}</View>);
};

/** Sheets that let the user choose one item, several items or a date. */
export const SelectActionSheet = {
  // One tap on a row is the answer. The tick goes by index, so of two equal items just the one at
  // `selectedIndex` is marked.
  show<Item>({ title, items, selectedIndex = -1, getItemText, onSelected }: Choice<Item>): void {
    if (!items?.length) return Toast.info('暂无可选数据，请联系管理人员添加。');
    ask(finish => (
      <>
        {!!title && <Text style={styles.title}>{title}</Text>}
        <ChoiceList
          items={items}
          getItemText={getItemText}
          isChosen={(_item, index) => index === selectedIndex}
          onPress={(item, index) => finish(() => onSelected(item, index))}
        />
        <SheetCancel onPress={() => finish()} />
      </>
    ));
  },

  // Null and empty differ here: without a list the user is told that it is loading, with an empty
  // one that there is nothing to choose. `onOk` may be missing; OK then simply closes the sheet.
  showMultiSelect<Item>({ items, onOk, selected = [], ...choices }: ManyChoices<Item>): void {
    if (!items) return Toast.info('加载中,请稍等');
    if (items.length === 0) return Toast.info('暂无可选数据');
    ask(finish => (
      <MultipleChoice
        {...choices}
        items={items}
        selected={selected}
        onCancel={() => finish()}
        onOk={chosen => finish(() => onOk?.(chosen))}
      />
    ));
  },

  // Only null or undefined start at the server's time; 0 is kept as a real timestamp. The chosen
  // date goes through `doBeforeNextTap` with the delay above, whereas the other two sheets call
  // back directly.
  showDate({ value, onOk, ...question }: DateQuestion): void {
    ask(finish => (
      <DateChoice
        {...question}
        value={new Date(value ?? serverNow())}
        onCancel={() => finish()}
        onOk={date => finish(() => doBeforeNextTap(() => onOk(date), DATE_DELAY_MS))}
      />
    ));
  },
};

const styles = StyleSheet.create({
  box: { width: '100%' },
  title: {
    padding: 14,
    fontSize: 16,
    lineHeight: 22,
    fontWeight: 'bold',
    textAlign: 'center',
    color: AppTheme.textColor,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.lineColor,
  },
});
