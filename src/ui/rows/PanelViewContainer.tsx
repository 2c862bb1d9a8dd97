/*
 * Wraps its children in a rounded card with a faint shadow that grows to fill its parent.
 */
import { PureComponent, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  panelStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A white card that takes the free space. */
export class PanelViewContainer extends PureComponent<Props> {
  render() {
    // The caller's style comes last, so it overrides the card's own keys, `flex: 1` for instance.
    return <View style={[styles.panel, this.props.panelStyle]}>{this.props.children}</View>;
  }
}

const styles = StyleSheet.create({
  panel: {
    flex: 1,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
    boxShadow: '0px 1px 6px rgba(17,24,33,0.05)',
  },
});
