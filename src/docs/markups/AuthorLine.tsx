/*
 * Draws one row with a default avatar, the creator's name above the time, and whatever the caller
 * puts at the end. Markups and comments share it, as it needs just these two fields.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { MarkupComment } from '@/api/markups';
import { AppTheme } from '@/framework/AppTheme';
import { formatUnixtimestampYMDHM } from '@/framework/formatTime';
import { Icon } from '@/ui/icons/icons';

interface Props {
  /** A markup or a comment. */
  of: Pick<MarkupComment, 'creatorName' | 'createTime'>;
  /** At the end of the line. */
  children?: ReactNode;
}

/**
 * The name is held to one line, so a long one is cut and doesn't make the row higher.
 */
export const AuthorLine = ({ of: { creatorName, createTime }, children }: Props) => (
  <View style={styles.line}>
    <View style={styles.avatar}>
      <Icon name="icon_mine_default_header" size={22} />
    </View>
    <View style={styles.texts}>
      <Text numberOfLines={1} style={styles.name}>
        {creatorName}
      </Text>
      <Text style={styles.time}>{formatUnixtimestampYMDHM(createTime)}</Text>
    </View>
    {children}
  </View>
);

/**
 * The texts take all the width left over, which pushes the children to the right edge.
 */
const styles = StyleSheet.create({
  line: { minHeight: AppTheme.touchSize, flexDirection: 'row', alignItems: 'center', gap: 10 },
  avatar: {
    width: 32,
    height: 32,
    borderRadius: 16,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: AppTheme.placeholderColor,
  },
  texts: { flex: 1 },
  name: { fontSize: 15, lineHeight: 21, color: AppTheme.textColor },
  time: { fontSize: 12, lineHeight: 17, color: AppTheme.thirdTextColor },
});
