/*
 * Draws a row of filters above its children and, over those children, the panel of the filter that
 * is open. The state holds only the name of that filter, so names must differ within one bar.
 * Opening, switching and closing all go through `show`, which keeps the handler of the back button
 * in step with the state.
 */
import { Component, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { hardwareBack } from '@/platform/hardwareBack';
import { Icon } from '../icons/icons';

/**
 * Where both are given, `onPress` wins and the panel is never shown.
 */
export interface BarFilter {
  /** What is filtered, for those who cannot see the bar. */
  name: string;
  /** What is chosen. */
  text: string;
  /** Stands before a text that alone would say too little. */
  caption?: string;
  /** Drops down under the bar. */
  renderPanel?(close: () => void): ReactNode;
  /** In place of a panel. */
  onPress?(): void;
}

interface Props {
  filters: BarFilter[];
  /** Hears that the user looks at the choices: those that have not come can be asked for again. */
  onOpen?(): void;
  /** What is filtered. */
  children: ReactNode;
}

/** Filters above a list, each with its choices under it. */
export class FilterBar extends Component<Props, { open: string | null }> {
  /**
   * A name and not the filter itself, because `render` looks it up in the current props: new texts
   * show at once, and a filter that has gone takes its panel with it.
   */
  state: { open: string | null } = { open: null };
  private stopBack: (() => void) | null = null;

  componentWillUnmount() {
    this.stopBack?.();
  }

  private close = () => this.show(null);

  private show(open: string | null) {
    // The old handler goes first, so that a switch from one filter to another does not leave two
    // of them registered.
    this.stopBack?.();
    this.stopBack = open ? hardwareBack.onBack(this.onBack) : null;
    this.setState({ open });
  }

  /**
   * An arrow function, because it is handed over by itself and still needs `this`.
   */
  private onBack = () => {
    this.close();
    return true;
  };

  private press = ({ name, onPress }: BarFilter) => {
    // With A open, a tap on B gives B and a second tap on A gives null, which closes it. A filter
    // with `onPress` gives null too, so its tap closes whatever panel was open.
    const opened = onPress || name === this.state.open ? null : name;
    this.show(opened);
    if (opened) this.props.onOpen?.();
    onPress?.();
  };

  private renderFilter = (filter: BarFilter, index: number) => {
    const isOpen = filter.name === this.state.open;
    return (
      <Pressable
        key={filter.name}
        role="button"
        accessibilityLabel={`${filter.name}：${filter.text}`}
        aria-expanded={isOpen}
        style={[styles.filter, index > 0 && styles.next]}
        onPress={() => this.press(filter)}
      >
        {filter.caption && <Text style={styles.caption}>{filter.caption}</Text>}
        <Text numberOfLines={2} style={[styles.text, isOpen && styles.open]}>
          {filter.text}
        </Text>
        <Icon
          name={isOpen ? 'icon_draw_arrow_up' : 'icon_drawer_arrow_down'}
          color={isOpen ? AppTheme.primaryColor : undefined}
          size={14}
        />
      </Pressable>
    );
  };

  /**
   * Panel and shade fill only the area of the children, so the bar stays within reach while a
   * panel is open. The children stay mounted underneath and keep their state.
   */
  render() {
    const { filters, children } = this.props;
    const open = filters.find(({ name }) => name === this.state.open);
    return (
      <View style={styles.page}>
        <View style={styles.bar}>{filters.map(this.renderFilter)}</View>
        <View style={styles.page}>
          {children}
          {open?.renderPanel && (
            <View style={StyleSheet.absoluteFill}>
              <Pressable accessibilityLabel="收起" style={styles.shade} onPress={this.close} />
              <View style={styles.panel}>{open.renderPanel(this.close)}</View>
            </View>
          )}
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  bar: {
    flexDirection: 'row',
    backgroundColor: AppTheme.cardColor,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.lineColor,
  },
  filter: {
    flex: 1,
    minHeight: AppTheme.touchSize,
    paddingHorizontal: 8,
    flexDirection: 'row',
    justifyContent: 'center',
    alignItems: 'center',
    gap: 4,
  },
  next: { borderLeftWidth: StyleSheet.hairlineWidth, borderLeftColor: AppTheme.lineColor },
  text: { flexShrink: 1, fontSize: 15, lineHeight: 20, textAlign: 'center', color: AppTheme.textColor },
  caption: { fontSize: 13, color: AppTheme.thirdTextColor },
  open: { color: AppTheme.primaryColor },
  shade: { ...StyleSheet.absoluteFill, backgroundColor: '#00000033' },
  panel: { padding: 16, backgroundColor: AppTheme.cardColor },
});
