import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { AppTheme, readable } from '@/framework/AppTheme';

interface Props {
  count?: number;
  /** Says only that there is something. */
  isDot?: boolean;
  /** Counts what asks for nothing. */
  isQuiet?: boolean;
  style?: StyleProp<ViewStyle>;
}

const MOST = 99;

/** The number beside a title or a picture, red where it waits for the user; nothing for 0. */
export const Badge = ({ count = 0, isDot, isQuiet, style }: Props) => {
  if (count <= 0) return null;
  if (isDot) return <View style={[styles.dot, style]} />;
  return (
    <View style={[styles.badge, isQuiet && styles.quiet, style]}>
      <Text
        maxFontSizeMultiplier={AppTheme.headerTextScale}
        style={[styles.count, isQuiet && styles.quietCount]}
      >
        {count > MOST ? `${MOST}+` : count}
      </Text>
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
    backgroundColor: readable(AppTheme.todoColor),
  },
  quiet: { backgroundColor: AppTheme.lineColor },
  count: { fontSize: 11, lineHeight: 14, fontWeight: '600', color: '#FFFFFF' },
  quietCount: { color: AppTheme.secondTextColor },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: AppTheme.todoColor },
});
