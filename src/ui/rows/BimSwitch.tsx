import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  value?: boolean;
  onValueChange?(value: boolean): void;
  /** What is switched, where no text beside it is read out. */
  label?: string;
  style?: StyleProp<ViewStyle>;
}

/** Shows what its owner renders; a flip only reports the wish. A finger finds it also beside the small picture. */
export const BimSwitch = ({ value = false, onValueChange, label, style }: Props) => (
  <Pressable
    role="switch"
    aria-checked={value}
    accessibilityLabel={label}
    style={[styles.area, style]}
    onPress={() => onValueChange?.(!value)}
  >
    <View style={[styles.track, value && styles.on]}>
      <View style={styles.thumb} />
    </View>
  </Pressable>
);

const styles = StyleSheet.create({
  area: { minWidth: AppTheme.touchSize, minHeight: AppTheme.touchSize, justifyContent: 'center' },
  track: { width: 46, padding: 2, borderRadius: 13, alignItems: 'flex-start', backgroundColor: '#D5DAE1' },
  on: { alignItems: 'flex-end', backgroundColor: AppTheme.primaryColor },
  thumb: {
    width: 22,
    height: 22,
    borderRadius: 11,
    backgroundColor: '#FFFFFF',
    boxShadow: '0px 1px 2px rgba(17,24,33,0.25)',
  },
});
