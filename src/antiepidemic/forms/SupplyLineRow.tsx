/*
 * Draws the table in which supplies are entered: a head, and one row for each line with its
 * article, count, unit and two buttons. A row holds no state; it reports partial changes and
 * button presses, and the page that owns the lines applies them. Head and rows share their column
 * styles, so a width changed for one changes for both.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { IconButton } from '@/ui/buttons/IconButton';
import { Icon } from '@/ui/icons/icons';
import { PlainInput } from '@/ui/inputs/PlainInput';
import { toQuantityText } from '@/ui/inputs/toNumberText';
import { SelectActionSheet } from '@/ui/overlays/SelectActionSheet';
import type { Article, SupplyLine } from './supplyLines';

interface Props {
  line: SupplyLine;
  /** Counted from 1, for those who cannot see the table. */
  number: number;
  articles: Article[];
  /**
   * Gets only the fields that changed, so the owner must merge them into the line and not replace
   * it.
   */
  onChange(change: Partial<SupplyLine>): void;
  onAdd(): void;
  onDelete(): void;
}

/**
 * The last column is one title over two buttons, hence its fixed width of two touch targets
 * instead of a flex share.
 */
export const SupplyTableHead = () => (
  <View style={[styles.row, styles.head]}>
    <Text style={[styles.title, styles.article]}>物品名称</Text>
    <Text style={[styles.title, styles.count]}>数量</Text>
    <Text style={[styles.title, styles.unit]}>单位</Text>
    <Text style={[styles.title, styles.actions]}>操作</Text>
  </View>
);

/** An article of a form with its buttons. */
export const SupplyLineRow = ({ line, number, articles, onChange, onAdd, onDelete }: Props) => {
  const { article, count } = line;
  // Opens the sheet with the current article marked. The match goes by code, and without an
  // article no entry of the list fits, which gives index -1.
  const choose = () =>
    SelectActionSheet.show({
      title: '选择物资',
      items: articles,
      selectedIndex: articles.findIndex(({ code }) => code === article?.code),
      getItemText: ({ name }) => name,
      // The whole article is stored, not just its code, since the row reads name and unit from it.
      // Another article therefore brings its own unit, while the count stays.
      onSelected: chosen => onChange({ article: chosen }),
    });
  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        accessibilityLabel={`第${number}行物品：${article?.name ?? '必填项'}`}
        style={[styles.article, styles.choice]}
        onPress={choose}
      >
        <Text style={[styles.text, !article && styles.hint]}>{article?.name ?? '必填项'}</Text>
        <Icon name="icon_drawer_arrow_down" size={14} />
      </Pressable>
      <PlainInput
        value={count}
        accessibilityLabel={`第${number}行数量`}
        placeholder="请输入"
        keyboardType="decimal-pad"
        maxLength={9}
        format={toQuantityText}
        style={[styles.count, styles.input]}
        onChangeText={text => onChange({ count: text })}
      />
      <Text style={[styles.unit, styles.text]}>{article?.unit}</Text>
      <IconButton icon="icon_supplies_delete" label={`删除第${number}行`} onPress={onDelete} />
      <IconButton icon="icon_supplies_add" label={`在第${number}行后添加`} onPress={onAdd} />
    </View>
  );
};

/**
 * Article, count and unit split what the fixed parts leave as 5 to 4 to 2: in the head, 220 points
 * become 100, 80 and 40. With minWidth 0 the input can shrink to its share.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: AppTheme.rowHeight,
    paddingLeft: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.lineColor,
  },
  head: { minHeight: 36 },
  title: { fontSize: 13, color: AppTheme.thirdTextColor },
  article: { flex: 5 },
  count: { flex: 4, minWidth: 0 },
  unit: { flex: 2 },
  actions: { width: 2 * AppTheme.touchSize, textAlign: 'center' },
  choice: {
    minHeight: AppTheme.touchSize,
    paddingRight: 10,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
  },
  text: { flexShrink: 1, fontSize: 15, lineHeight: 21, color: AppTheme.textColor },
  hint: { color: AppTheme.thirdTextColor },
  input: {
    minHeight: AppTheme.touchSize,
    fontSize: 15,
  },
});
