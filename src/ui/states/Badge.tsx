import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  count?: number;
  /** Says only that there is something. */
  isDot?: boolean;
  style?: StyleProp<ViewStyle>;
}

const MOST = 99;

/** The red number beside a title or a picture; nothing for 0. */
export const Badge = ({ count = 0, isDot, style }: Props) => {
  if (count <= 0) return null;
  if (isDot) return <View style={[styles.dot, style]} />;
  return (
    <View style={[styles.badge, style]}>
      <Text style={styles.count}>{count > MOST ? `${MOST}+` : count}</Text>
    </View>
  );
};

const styles = StyleSheet.create({
  badge: {
    minWidth: 18,
    height: 18,
    paddingHorizontal: 5,
    borderRadius: 9,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: AppTheme.todoColor,
  },
  count: { fontSize: 11, lineHeight: 14, fontWeight: '600', color: '#FFFFFF' },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: AppTheme.todoColor },
});
