import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { IconButton } from '@/ui/buttons/IconButton';
import type { InfoRow } from './DetailKind';

interface Props extends InfoRow {
  /** For cards with longer labels. */
  labelWidth?: number;
}

/** A label and its value; with `onInfo` a mark behind the value explains it, with `onOpen` it is a link. */
export const InfoLinkRow = ({ label, value, onInfo, onOpen, labelWidth = 84 }: Props) => (
  <View style={styles.row}>
    <Text style={[styles.label, { minWidth: labelWidth }]}>{label}</Text>
    {onOpen ? (
      <Pressable role="link" style={styles.target} onPress={onOpen}>
        <Text style={[styles.value, styles.link]}>{value}</Text>
      </Pressable>
    ) : (
      <Text style={styles.value}>{value}</Text>
    )}
    {onInfo && (
      <IconButton
        icon="icon_benchmark"
        size={20}
        color={AppTheme.primaryColor}
        label={`查看${value}的标准`}
        style={styles.mark}
        onPress={onInfo}
      />
    )}
  </View>
);

const styles = StyleSheet.create({
  row: { flexShrink: 1, flexDirection: 'row', alignItems: 'flex-start', gap: 6, paddingVertical: 5 },
  label: {
    flexShrink: 0,
    fontSize: 15,
    lineHeight: 22,
    textAlign: 'right',
    color: AppTheme.secondTextColor,
  },
  value: { flexShrink: 1, fontSize: 15, lineHeight: 22, color: AppTheme.textColor },
  link: { color: AppTheme.labelTextActionColor, textDecorationLine: 'underline' },
  // As large as a finger needs it, without spreading the rows.
  target: {
    flexShrink: 1,
    paddingVertical: 11,
    marginVertical: -11,
  },
  mark: { marginVertical: -11, marginLeft: -12 },
});
