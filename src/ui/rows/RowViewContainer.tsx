/*
 * Lays its children side by side, centred vertically, on the card colour; `containerStyle` is
 * applied last and so wins over these defaults.
 */
import { PureComponent, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  containerStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export class RowViewContainer extends PureComponent<Props> {
  render() {
    return <View style={[styles.row, this.props.containerStyle]}>{this.props.children}</View>;
  }
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', backgroundColor: AppTheme.cardColor },
});
