/*
 * Supplies the rows that forms and settings are built of: `Item` with a title, a detail and an
 * arrow, `SwitchItem` with a switch, and a card to group them. Both rows share `Title`, the row
 * style and the separators above and below, which are off unless asked for. They keep no state, so
 * what they show changes only with the owner's props.
 */
import type { ReactElement, ReactNode } from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { linesFor } from '@/framework/linesFor';
import { Icon } from '../icons/icons';
import { BimSwitch } from './BimSwitch';
import { type Separator, SeparatorView } from './SeparatorView';

interface RowProps {
  title: ReactNode;
  titleStyle?: StyleProp<TextStyle>;
  topSeparator?: Separator;
  bottomSeparator?: Separator;
}

/**
 * `detailStyle`, `ellipsizeMode` and `detailLines` apply to texts and numbers only; an element as
 * `detail` is drawn untouched and must bring its own layout.
 */
interface ItemProps extends RowProps {
  detail?: string | number | ReactElement | null;
  detailStyle?: StyleProp<TextStyle>;
  /** Android cuts a text at its head or in the middle only where it has one line. */
  ellipsizeMode?: 'head' | 'middle' | 'tail' | 'clip';
  /** For texts that tell little when they are cut. */
  detailLines?: number;
  hideArrow?: boolean;
  onPress?(): void;
}

interface SwitchItemProps extends RowProps {
  switchValue?: boolean;
  onValueChange(value: boolean): void;
}

/**
 * Elements are drawn as they are, without `titleStyle`. Null is an 'object' too, so it draws
 * nothing.
 */
const Title = ({ title, titleStyle }: RowProps) =>
  typeof title === 'object' ? title : <Text style={[styles.title, titleStyle]}>{title}</Text>;

/**
 * Null and undefined go on to the Text, since the empty Text still fills the row and keeps the
 * arrow at its end. A single line stays 1; only larger counts pass through `linesFor`.
 */
const Detail = ({ detail, detailStyle, ellipsizeMode = 'tail', detailLines = 1 }: ItemProps) =>
  typeof detail === 'object' && detail ? (
    detail
  ) : (
    <Text
      numberOfLines={detailLines > 1 ? linesFor(detailLines) : 1}
      ellipsizeMode={ellipsizeMode}
      style={[styles.detail, detailStyle]}
    >
      {detail}
    </Text>
  );

/**
 * The arrow doesn't depend on `onPress`: a row that only informs must set `hideArrow` itself.
 * `onPress` is called without the press event, so a handler with optional parameters doesn't take
 * the event for one of them.
 */
const Item = (props: ItemProps) => {
  const { topSeparator = 'none', bottomSeparator = 'none', hideArrow, onPress } = props;
  const content = (
    <>
      <Title {...props} />
      <Detail {...props} />
      {!hideArrow && <Icon name="icon_arrow_right_gray" size={16} />}
    </>
  );
  return (
    <>
      <SeparatorView type={topSeparator} />
      {onPress ? (
        <Pressable
          role="button"
          style={({ pressed }) => [styles.row, pressed && styles.pressed]}
          onPress={() => onPress()}
        >
          {content}
        </Pressable>
      ) : (
        // A disabled button around an input would disable the input for those who cannot see it.
        <View style={styles.row}>{content}</View>
      )}
      <SeparatorView type={bottomSeparator} />
    </>
  );
};

/**
 * Only the switch reacts, not the whole row. A flip reports the opposite of `switchValue`, and the
 * switch stays as it was until the owner renders the new value. The title labels the switch only
 * if it is a string, as an element has no text to pass on.
 */
const SwitchItem = (props: SwitchItemProps) => {
  const {
    title,
    switchValue = false,
    onValueChange,
    topSeparator = 'none',
    bottomSeparator = 'none',
  } = props;
  return (
    <>
      <SeparatorView type={topSeparator} />
      <View style={styles.row}>
        <View style={styles.fill}>
          <Title {...props} />
        </View>
        <BimSwitch
          value={switchValue}
          onValueChange={onValueChange}
          label={typeof title === 'string' ? title : undefined}
        />
      </View>
      <SeparatorView type={bottomSeparator} />
    </>
  );
};

interface GroupProps {
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A card that groups the rows of a form or of settings. */
const Group = ({ style, children }: GroupProps) =>
  children ? <View style={[styles.group, style]}>{children}</View> : null;

/**
 * The card is the component itself and the rows are its properties: `<KLVListRow>` groups,
 * `<KLVListRow.Item>` is a row. Rows also work without the card.
 */
export const KLVListRow = Object.assign(Group, { Item, SwitchItem });

/**
 * The rows paint their own background, so the group needs `overflow: 'hidden'`: without it the
 * first and last row would cover its rounded corners.
 */
const styles = StyleSheet.create({
  group: {
    marginTop: 10,
    marginHorizontal: AppTheme.pageMargin,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
    overflow: 'hidden',
  },
  row: {
    minHeight: AppTheme.rowHeight,
    paddingHorizontal: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    backgroundColor: AppTheme.cardColor,
  },
  pressed: { backgroundColor: AppTheme.pageColor },
  title: { fontSize: 16, color: AppTheme.textColor },
  detail: { flex: 1, paddingVertical: 6, fontSize: 16, textAlign: 'right', color: AppTheme.textColor },
  fill: { flex: 1 },
});
