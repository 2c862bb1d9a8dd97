import { type StyleProp, Switch, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  value?: boolean;
  onValueChange?(value: boolean): void;
  /** What is switched, where no text beside it is read out. */
  label?: string;
  style?: StyleProp<ViewStyle>;
}

/** Shows what its owner renders; a flip only reports the wish. */
export const BimSwitch = ({ value = false, onValueChange, label, style }: Props) => (
  <View style={style}>
    <Switch
      value={value}
      onValueChange={onValueChange}
      accessibilityLabel={label}
      trackColor={{ true: AppTheme.primaryColor, false: '#D5DAE1' }}
      thumbColor="#FFFFFF"
      style={{ width: 46, height: 26 }}
      // Only the browser's switch knows this colour; without it the thumb turns green.
      {...{ activeThumbColor: '#FFFFFF' }}
    />
  </View>
);
