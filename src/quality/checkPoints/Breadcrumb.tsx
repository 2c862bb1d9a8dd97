import { Pressable, ScrollView, StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';

interface Props {
  names: string[];
  /** Leads to the level in which the folder stands. */
  onPress(index: number): void;
}

/** The folders that are open, one inside the other. */
export const Breadcrumb = ({ names, onPress }: Props) => {
  if (names.length === 0) return null;
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} style={styles.strip}>
      {names.map((name, index) => {
        const isLast = index === names.length - 1;
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: its place is what a folder is known by here.
          <Pressable key={index} role="button" style={styles.item} onPress={() => onPress(index)}>
            <Text numberOfLines={2} style={[styles.text, isLast && styles.last]}>
              {isLast ? ` ${name}` : ` ${name} ->`}
            </Text>
            {isLast && <Icon name="icon_blue_arrow_down" size={14} />}
          </Pressable>
        );
      })}
    </ScrollView>
  );
};

const styles = StyleSheet.create({
  strip: {
    flexGrow: 0,
    minHeight: 48,
    paddingHorizontal: 12,
    backgroundColor: AppTheme.cardColor,
    borderBottomWidth: 1,
    borderBottomColor: AppTheme.lineColor,
  },
  item: { maxWidth: 340, minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { flexShrink: 1, fontSize: 15, color: AppTheme.thirdTextColor },
  last: { color: AppTheme.primaryColor },
});
