/*
 * Shows groups of choices with buttons to reset and confirm, and keeps a copy of the groups as its
 * state until the user confirms. A tap or a new period goes to the caller's `onItem`, and the
 * group it answers takes the place of the old one. Groups and items are matched by identity, not
 * by name.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { AppTheme } from '@/framework/AppTheme';
import { PeriodFields } from '../rows/PeriodFields';
import { SelectableGridView } from '../rows/SelectableGridView';
import { FilterButtons } from './FilterButtons';
import { type FilterGroup, type FilterItem, resetGroup } from './filterGroups';

interface Props {
  groups: FilterGroup[];
  onItem(group: FilterGroup, item: FilterItem): FilterGroup;
  onConfirm(groups: FilterGroup[]): void;
}

/** The caller's own records may change under a tap; a dismissed pane must leave no trace. */
const copy = (groups: FilterGroup[]): FilterGroup[] =>
  groups.map(group => ({ ...group, items: group.items.map(item => ({ ...item })) }));

export class FilterPane extends Component<Props, { groups: FilterGroup[] }> {
  /**
   * Copied once, when the pane is mounted: a later change of the `groups` prop is not taken over.
   */
  state = { groups: copy(this.props.groups) };

  /**
   * Whether one choice excludes another is up to `onItem`; the pane only stores the answer.
   */
  private press = (pressed: FilterGroup, item: FilterItem) =>
    this.replace(pressed, this.props.onItem(pressed, item));

  private replace(old: FilterGroup, changed: FilterGroup) {
    // `map` builds a new array in any case, so a caller may also change the group in place and
    // answer the same object.
    this.setState(({ groups }) => ({ groups: groups.map(group => (group === old ? changed : group)) }));
  }

  private renderPeriod = (group: FilterGroup, item: FilterItem) => (
    <PeriodFields
      key={item.name}
      period={item.period ?? {}}
      onChange={period => {
        const filled = { ...item, period };
        // The new item has to be in the group before `onItem` is asked, or a caller that searches
        // by identity, as `flipItem` does, would not find it.
        const items = group.items.map(known => (known === item ? filled : known));
        this.replace(group, this.props.onItem({ ...group, items }, filled));
      }}
    />
  );

  /**
   * An item counts as a period even when both days are missing, since an empty object is truthy.
   * That is why the fields stay after `resetGroup` has put `{}` there.
   */
  private renderGroup = (group: FilterGroup) => (
    <View key={group.name} style={styles.group}>
      <Text style={styles.name}>{group.name}</Text>
      {group.items.filter(({ period }) => period).map(item => this.renderPeriod(group, item))}
      <SelectableGridView
        data={group.items.filter(({ hide, period }) => !hide && !period)}
        numColumns={2}
        isSelected={({ selected }) => !!selected}
        getItemText={({ name }) => name}
        onItemSelected={item => this.press(group, item)}
      />
    </View>
  );

  /**
   * Hidden groups are not drawn, but they are reset and confirmed with the others.
   */
  render() {
    const { groups } = this.state;
    return (
      <SafeAreaInsetsContext.Consumer>
        {insets => (
          <View style={[styles.pane, { paddingTop: insets?.top ?? 0, paddingBottom: insets?.bottom ?? 0 }]}>
            <ScrollView contentContainerStyle={styles.groups}>
              {groups.filter(({ hide }) => !hide).map(this.renderGroup)}
            </ScrollView>
            <View style={styles.footer}>
              <FilterButtons
                onReset={() => this.setState({ groups: groups.map(resetGroup) })}
                onConfirm={() => this.props.onConfirm(groups)}
              />
            </View>
          </View>
        )}
      </SafeAreaInsetsContext.Consumer>
    );
  }
}

const styles = StyleSheet.create({
  pane: { flex: 1, width: 300, backgroundColor: AppTheme.cardColor },
  groups: { padding: 16, gap: 24 },
  group: { gap: 12 },
  footer: { paddingHorizontal: 16, paddingBottom: 8 },
  name: { fontSize: 15, fontWeight: 'bold', color: AppTheme.textColor },
});
