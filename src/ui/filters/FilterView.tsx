/*
 * Draws a button with a badge that opens the filter pane. The filter info is loaded anew at each
 * tap, so the pane starts from what the caller holds at that moment. Whatever the pane ends with
 * goes straight to `onFinish`; the button keeps nothing itself.
 */
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '../icons/icons';
import { Badge } from '../states/Badge';
import { FilterPaneView } from './FilterPaneView';
import type { FilterGroup, FilterInfo, FilterItem } from './filterGroups';

interface Props<Info extends FilterInfo> {
  /** How many choices narrow the list. */
  badge?: number;
  /**
   * Without it, or when it yields nothing, the pane gets an empty object and opens with no groups.
   */
  loadFilterInfo?(): Info;
  /** Gets nothing when the pane was dismissed. */
  onFinish(info?: Info): void;
  onFilterItemChange(group: FilterGroup, item: FilterItem): FilterGroup;
  style?: StyleProp<ViewStyle>;
}

/** The header's button for the filter pane. */
export const FilterView = <Info extends FilterInfo>(props: Props<Info>) => (
  <Pressable
    role="button"
    accessibilityLabel="筛选"
    style={[styles.button, props.style]}
    onPress={() =>
      FilterPaneView.showFilterRight(
        props.loadFilterInfo?.() ?? ({} as Info),
        props.onFinish,
        props.onFilterItemChange,
      )
    }
  >
    <Icon name="icon_navigation_filter" color={AppTheme.navBarTintColor} />
    <Badge count={props.badge} style={styles.badge} />
  </Pressable>
);

const styles = StyleSheet.create({
  button: {
    width: AppTheme.touchSize,
    height: AppTheme.touchSize,
    justifyContent: 'center',
    alignItems: 'center',
  },
  badge: { position: 'absolute', top: 2, right: 0 },
});
