/*
 * Shows a title row that opens and closes the children below it. Its own state says whether they
 * are shown; `flip` changes that and calls `onExpand` or `onCollapse` to match. Nested items each
 * keep their own state.
 */
import { Component, type ReactElement, type ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '../icons/icons';

interface Props {
  title: ReactElement;
  /** Open at first; from then on the item follows the user. */
  expand?: boolean;
  onExpand?(): void;
  onCollapse?(): void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** An item of a tree: the caller's title, and its children while it is open. */
export class ExpandableItemView extends Component<Props, { isOpen: boolean }> {
  state = { isOpen: !!this.props.expand };

  /**
   * Exactly one of the two callbacks applies to a flip, chosen by the new state: from closed,
   * `isOpen` becomes true and `onExpand` is called.
   */
  private flip = () => {
    const { onExpand, onCollapse } = this.props;
    const isOpen = !this.state.isOpen;
    this.setState({ isOpen });
    if (isOpen) onExpand?.();
    else onCollapse?.();
  };

  /**
   * Children are unmounted on closing. Items nested among them therefore forget which of them were
   * open and start from their `expand` again.
   */
  render() {
    const { title, style, children } = this.props;
    const { isOpen } = this.state;
    return (
      <View style={style}>
        <Pressable role="button" aria-expanded={isOpen} style={styles.header} onPress={this.flip}>
          <View style={styles.title}>{title}</View>
          <Icon name={isOpen ? 'icon_draw_arrow_up' : 'icon_drawer_arrow_down'} size={16} />
        </Pressable>
        {isOpen && children}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  header: {
    minHeight: AppTheme.touchSize,
    paddingRight: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  title: { flex: 1 },
});
