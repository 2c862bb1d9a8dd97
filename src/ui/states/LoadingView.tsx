/*
 * Shows a spinner in one of two frames, a bare one that takes little room or a card with a text
 * under the spinner. Both frames share the same indicator element, so colour, size and the spoken
 * label stay alike.
 */
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

/** The first load of a page or, in the simple form, of a part of it. */
export const LoadingView = ({ type = 'normal' }: { type?: 'normal' | 'simple' }) => {
  const indicator = (
    <ActivityIndicator size="large" color={AppTheme.primaryColor} accessibilityLabel="加载中" />
  );
  if (type === 'simple') return <View style={styles.simple}>{indicator}</View>;
  return (
    <View style={styles.page}>
      <View style={styles.card}>
        {indicator}
        <Text style={styles.text}>加载中...</Text>
      </View>
    </View>
  );
};

/**
 * Both frames grow with `flexGrow`, so they fill a parent that has room, and their `minHeight`
 * keeps them visible in one that has none. The percentage in `paddingTop` is taken from the
 * parent's width, not from its height.
 */
const styles = StyleSheet.create({
  simple: { flexGrow: 1, minHeight: AppTheme.rowHeight, justifyContent: 'center', alignItems: 'center' },
  page: { flexGrow: 1, minHeight: 240, paddingTop: '40%', paddingBottom: 24, alignItems: 'center' },
  card: {
    minWidth: 132,
    paddingVertical: 22,
    paddingHorizontal: 24,
    alignItems: 'center',
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
    boxShadow: '0px 2px 12px rgba(17,24,33,0.06)',
  },
  text: { marginTop: 12, fontSize: 14, color: AppTheme.secondTextColor },
});
