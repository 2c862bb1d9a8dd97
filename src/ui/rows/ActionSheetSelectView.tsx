/*
 * Draws a form row whose detail is the chosen item's name, or a hint where nothing is chosen, and
 * opens a sheet with the list on a press. It holds no state: the index comes in as a prop, the
 * picked item goes out through `selectCallback`, and the row changes once its owner passes a new
 * index.
 */
import { StyleSheet, Text } from 'react-native';
import { AppTheme, readable } from '@/framework/AppTheme';
import { SelectActionSheet } from '../overlays/SelectActionSheet';
import { KLVListRow } from './KLVListRow';
import { REQUIRED, RequiredStarLabel } from './RequiredStarLabel';
import type { Separator } from './SeparatorView';

interface Props<Item> {
  title: string;
  dataList?: readonly Item[];
  /** -1 while nothing is chosen. */
  selectIndex?: number;
  /** The list has been loaded: an empty one stays empty. False while it is on its way. */
  initial?: boolean;
  showStar?: boolean;
  showRequired?: boolean;
  getItemName?(item: Item): string;
  selectCallback?(item: Item, list: readonly Item[]): void;
  /** Takes the place of the sheet. */
  onPress?(): void;
  topSeparator?: Separator;
  bottomSeparator?: Separator;
}

const nameOf = (item: unknown) => (item as { name?: string }).name ?? '';

const Hint = ({ text, color }: { text: string; color: string }) => (
  <Text style={[styles.hint, { color }]}>{text}</Text>
);

/** A form row that picks one item of a list; its owner keeps the list and the choice. */
export const ActionSheetSelectView = <Item,>(props: Props<Item>) => {
  const { title, dataList = [], selectIndex = -1, initial, showRequired, getItemName = nameOf } = props;
  // An index of -1, or one past the end of a shorter list, finds nothing here and so counts as no
  // choice.
  const chosen = dataList[selectIndex];
  const choose = () =>
    SelectActionSheet.show({
      title: `选择${title}`,
      items: dataList,
      selectedIndex: selectIndex,
      getItemText: getItemName,
      // The list goes along as it was when the sheet opened, so the owner can look up the item's
      // index in the same list it was picked from.
      onSelected: item => props.selectCallback?.(item, dataList),
    });
  // The order counts: a choice is shown even during loading, and loading is told before emptiness,
  // since an empty list means nothing yet. Where `initial` is not given, an empty list leaves the
  // detail blank.
  const renderDetail = () => {
    if (chosen !== undefined) return getItemName(chosen);
    if (initial === false) return <Hint text="加载中..." color={AppTheme.thirdTextColor} />;
    if (dataList.length === 0)
      return initial ? (
        <Hint text={`您需要去PC端添加${title}数据`} color={readable(AppTheme.todoColor)} />
      ) : (
        ''
      );
    return showRequired ? <Hint text={REQUIRED} color={AppTheme.thirdTextColor} /> : '';
  };
  // An empty list takes away the arrow and the sheet, but an `onPress` from the owner still works
  // then.
  const row = (
    <KLVListRow.Item
      title={title}
      hideArrow={dataList.length === 0}
      detail={renderDetail()}
      detailLines={4}
      topSeparator={props.topSeparator}
      bottomSeparator={props.bottomSeparator ?? 'indent'}
      onPress={props.onPress ?? (dataList.length > 0 ? choose : undefined)}
    />
  );
  return (
    <RequiredStarLabel
      showStar={props.showStar}
      isMissing={showRequired && chosen === undefined}
      childView={row}
    />
  );
};

const styles = StyleSheet.create({ hint: { flex: 1, fontSize: 15, textAlign: 'right' } });
