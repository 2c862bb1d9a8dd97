import { Dimensions, StyleSheet, View } from 'react-native';
import { Toast } from '@/framework/Toast';
import { ChoiceList } from './ChoiceList';
import { DateChoice, type DateMode } from './DateChoice';
import { KLVActionSheet } from './KLVActionSheet';
import { MultipleChoice } from './MultipleChoice';

interface Choice<Item> {
  title?: string;
  items: readonly Item[] | null | undefined;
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

const boxStyle = () => [styles.box, { maxHeight: (Dimensions.get('window').height * 2) / 3 }];

/** Sheets that let the user choose one item, several items or a date. */
export const SelectActionSheet = {
  show<Item>({ title, items, selectedIndex = -1, getItemText, onSelected }: Choice<Item>): void {
    if (!items?.length) return Toast.info('暂无可选数据，请联系管理人员添加。');
    const sheet = KLVActionSheet.show(
      <View style={boxStyle()} accessibilityLabel={title}>
        <ChoiceList
          items={items}
          getItemText={getItemText}
          isChosen={(_item, index) => index === selectedIndex}
          onPress={(item, index) => {
            onSelected(item, index);
            // Only this one: the choice may have opened the next sheet.
            KLVActionSheet.close(sheet);
          }}
        />
      </View>,
    );
  },

  showMultiSelect<Item>({ items, onOk, selected = [], ...choices }: ManyChoices<Item>): void {
    if (!items) return Toast.info('加载中,请稍等');
    if (items.length === 0) return Toast.info('暂无可选数据');
    const sheet = KLVActionSheet.show(
      <View style={boxStyle()}>
        <MultipleChoice
          {...choices}
          items={items}
          selected={selected}
          onCancel={() => KLVActionSheet.close(sheet)}
          onOk={chosen => {
            onOk?.(chosen);
            KLVActionSheet.close(sheet);
          }}
        />
      </View>,
    );
  },

  showDate({ value, onOk, ...question }: DateQuestion): void {
    const sheet = KLVActionSheet.show(
      <View style={boxStyle()}>
        <DateChoice
          {...question}
          value={new Date(value ?? Date.now())}
          onCancel={() => KLVActionSheet.close(sheet)}
          onOk={date => {
            KLVActionSheet.close(sheet);
            setTimeout(() => onOk(date), DATE_DELAY_MS);
          }}
        />
      </View>,
    );
  },
};

const styles = StyleSheet.create({ box: { width: '100%' } });
