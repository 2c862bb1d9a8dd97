import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';
import { DocFileIcon } from './DocFileIcon';

interface CheckBoxProps {
  /** Of the file, for those who cannot see where the button stands. */
  name: string;
  selected: boolean;
  onSelect(): void;
  /** The colour of the empty mark. */
  color?: string;
}

export const DocCheckBoxView = ({ name, selected, onSelect, color }: CheckBoxProps) => (
  <Pressable
    role="checkbox"
    aria-checked={selected}
    accessibilityLabel={`选择 ${name}`}
    style={styles.mark}
    onPress={onSelect}
  >
    <Icon
      name={selected ? 'icon_tenant_selected' : 'icon_downloading_unselected_gray'}
      color={selected ? undefined : color}
    />
  </Pressable>
);

export const DocMoreView = ({ name, onMore }: { name: string; onMore(): void }) => (
  <Pressable
    role="button"
    accessibilityLabel={`更多操作 ${name}`}
    style={({ pressed }) => [styles.more, pressed && styles.pressed]}
    onPress={onMore}
  >
    <Icon name="icon_doc_more" />
  </Pressable>
);

interface ItemProps {
  name: string;
  selected?: boolean;
  onSelect?(): void;
  onMore?(): void;
  children: ReactNode;
}

/** The frame of a row: a mark before it while files are selected, and what can be done with it behind it. */
export const DocListItemView = ({ name, selected = false, onSelect, onMore, children }: ItemProps) => (
  <View style={styles.item}>
    {onSelect ? (
      <DocCheckBoxView name={name} selected={selected} onSelect={onSelect} />
    ) : (
      <View style={styles.blank} />
    )}
    {children}
    {onMore ? <DocMoreView name={name} onMore={onMore} /> : <View style={styles.blank} />}
  </View>
);

interface RowProps {
  content: string;
  /** Below the name: when the file came, how large it is. */
  details: ReactNode;
  /** Chooses the icon: the name, or "folder". */
  ext: string;
  onPress?(): void;
  onLongPress?(): void;
}

export const DocFileItemView = ({ content, details, ext, onPress, onLongPress }: RowProps) => (
  <Pressable
    role={onPress && 'button'}
    disabled={!onPress && !onLongPress}
    style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    onPress={onPress}
    onLongPress={onLongPress}
  >
    <DocFileIcon ext={ext} size={36} />
    <View style={styles.texts}>
      <Text style={styles.name}>{content}</Text>
      <Text style={styles.details}>{details}</Text>
    </View>
  </Pressable>
);

const styles = StyleSheet.create({
  item: { flexDirection: 'row', alignItems: 'stretch', backgroundColor: AppTheme.cardColor },
  blank: { width: 16 },
  mark: { width: 48, justifyContent: 'center', alignItems: 'center' },
  more: { width: 52, alignSelf: 'stretch', justifyContent: 'center', alignItems: 'center' },
  pressed: { opacity: 0.5 },
  row: { flex: 1, minHeight: 66, paddingVertical: 10, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 3 },
  name: { fontSize: 16, lineHeight: 22, color: AppTheme.textColor },
  details: { fontSize: 13, lineHeight: 18, color: AppTheme.thirdTextColor },
});
