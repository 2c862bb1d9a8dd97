/*
 * Shows a header that opens and closes the content below it, with an optional action button at its
 * end. Whether it is open lives in the component's own state: `flip` changes it and then tells the
 * owner, who cannot set it afterwards. One `headerColor` tints the background and colours both a
 * text title and the action.
 */
import { Component, type ReactElement, type ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { AppTheme, readable, tint } from '@/framework/AppTheme';
import { Icon } from '../icons/icons';

interface Props {
  title: string | ReactElement;
  /** Open at first; from then on the bar follows the user. */
  expand?: boolean;
  onExpand?(open: boolean): void;
  headerStyle?: StyleProp<ViewStyle>;
  childrenStyle?: StyleProp<ViewStyle>;
  /** What stands at the header's end. */
  accessory?(): ReactNode;
  /** The colour of the record's state. */
  headerColor?: string;
  actionText?: string;
  onHeaderAction?(): void;
  children?: ReactNode;
}

/** A titled header that folds away what stands under it. */
export class ExpandableBar extends Component<Props, { isOpen: boolean }> {
  /**
   * Read once, when the bar is mounted. A later change of `expand` does nothing unless the bar is
   * mounted anew, for example under another key.
   */
  state = { isOpen: !!this.props.expand };

  /**
   * setState may take effect later, so the new value is worked out first and the same one goes to
   * the state and to `onExpand`.
   */
  private flip = () => {
    const isOpen = !this.state.isOpen;
    this.setState({ isOpen });
    this.props.onExpand?.(isOpen);
  };

  /**
   * An element keeps its own look and is only stretched to push the accessory and the arrow to the
   * end; `headerColor` reaches text titles only.
   */
  private renderTitle() {
    const { title, headerColor } = this.props;
    if (typeof title !== 'string') return <View style={styles.fill}>{title}</View>;
    return <Text style={[styles.title, headerColor && { color: readable(headerColor) }]}>{title}</Text>;
  }

  /**
   * Stands beside the folding Pressable and not inside it, so a tap on the action doesn't fold the
   * bar. Without a `headerColor` the action takes the primary colour, while the title keeps the
   * normal text colour.
   */
  private renderAction() {
    const { actionText, onHeaderAction, headerColor = AppTheme.primaryColor } = this.props;
    if (!actionText) return null;
    return (
      <Pressable role="button" style={styles.action} onPress={() => onHeaderAction?.()}>
        <Text style={[styles.actionText, { color: readable(headerColor), borderColor: headerColor }]}>
          {actionText}
        </Text>
      </Pressable>
    );
  }

  /**
   * Closed content is not rendered at all, so whatever state the children hold is lost on closing
   * and starts afresh on opening. `headerStyle` is applied after the tint and can override it.
   */
  render() {
    const { headerStyle, childrenStyle, accessory, headerColor, children } = this.props;
    const { isOpen } = this.state;
    return (
      <View>
        <View style={[styles.header, headerColor && { backgroundColor: tint(headerColor) }, headerStyle]}>
          <Pressable role="button" aria-expanded={isOpen} style={styles.press} onPress={this.flip}>
            {this.renderTitle()}
            {accessory?.()}
            <Icon name={isOpen ? 'icon_draw_arrow_up' : 'icon_drawer_arrow_down'} size={16} />
          </Pressable>
          {this.renderAction()}
        </View>
        {isOpen && <View style={childrenStyle}>{children}</View>}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', backgroundColor: AppTheme.cardColor },
  press: {
    flex: 1,
    minHeight: AppTheme.rowHeight,
    paddingHorizontal: AppTheme.pageMargin,
    paddingVertical: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  fill: { flex: 1 },
  title: { flex: 1, fontSize: 16, lineHeight: 23, fontWeight: 'bold', color: AppTheme.textColor },
  action: { minHeight: AppTheme.touchSize, paddingRight: AppTheme.pageMargin, justifyContent: 'center' },
  actionText: {
    paddingHorizontal: 14,
    fontSize: 14,
    lineHeight: 28,
    borderWidth: 1,
    borderRadius: 15,
  },
});
