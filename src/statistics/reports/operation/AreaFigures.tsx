/*
 * Draws the planned and the completed area side by side, and holds the styles that both operation
 * pages share. The figures come as a fragment, so they become direct children of the caller's card
 * and line up in its row.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

const Figure = ({ label, value }: { label: string; value: number }) => (
  <View style={styles.figure}>
    <Text style={figureStyles.label}>{label}</Text>
    <Text style={styles.value}>{value}</Text>
  </View>
);

/**
 * Callers spread whole rows into it; only these two fields are read.
 */
export const AreaFigures = (props: { plannedArea: number; completedArea: number }) => (
  <>
    <Figure label="计划面积" value={props.plannedArea} />
    <Figure label="完成面积" value={props.completedArea} />
  </>
);

/**
 * With flex 1 both figures get equal shares of the width that the name and other columns leave.
 */
const styles = StyleSheet.create({
  figure: { flex: 1 },
  value: { fontSize: 16, lineHeight: 26, color: AppTheme.textColor },
});

/**
 * Figure above uses these styles although they are declared later; that works because it reads
 * them only when it renders.
 */
export const figureStyles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  card: {
    minHeight: 72,
    marginTop: 10,
    marginHorizontal: AppTheme.pageMargin,
    paddingVertical: 12,
    paddingHorizontal: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  name: {
    minWidth: 64,
    maxWidth: '36%',
    fontSize: 16,
    lineHeight: 23,
    fontWeight: 'bold',
    color: AppTheme.textColor,
  },
  label: { fontSize: 13, lineHeight: 19, color: AppTheme.thirdTextColor },
});
