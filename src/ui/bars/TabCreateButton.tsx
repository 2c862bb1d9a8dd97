/*
 * Draws a white picture on a round disc and handles no press itself, so that has to be done around
 * it.
 */
import { StyleSheet, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '../icons/icons';

/** The picture of a tab bar's centre button; it rises above the bar. */
export const TabCreateButton = () => (
  <View style={styles.box}>
    <View style={styles.disc}>
      <Icon name="icon_module_create_white" size={26} color="#FFFFFF" weight="bold" />
    </View>
  </View>
);

/**
 * The disc stands outside the layout: from -16 it reaches down to 38 of the box's 44, and the bar
 * reckons with the 44 alone.
 */
const styles = StyleSheet.create({
  box: { width: 70, height: 44, alignItems: 'center', overflow: 'visible' },
  disc: {
    position: 'absolute',
    top: -16,
    width: 54,
    height: 54,
    borderRadius: 27,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: AppTheme.primaryColor,
    boxShadow: '0px 4px 12px rgba(31,111,235,0.35)',
  },
});
