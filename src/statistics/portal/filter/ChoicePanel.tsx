/*
 * Lets the user choose among groups of options and hands over the result on confirmation. The
 * choices live in the panel's state as a draft: a tap flips one value, a reset empties the groups
 * on offer, and the caller hears of neither until the confirm button is pressed. Choices of other
 * panels travel along in the same object.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { FilterButtons } from '@/ui/filters/FilterButtons';
import { SelectableGridView } from '@/ui/rows/SelectableGridView';
import { type ChoiceGroup, type Choices, flipChoice } from './choices';

interface Props {
  chosen: Choices;
  /** What one chooses can decide what else there is to choose. */
  groupsOf(chosen: Choices): ChoiceGroup[];
  onConfirm(chosen: Choices): void;
}

/** Groups of which any number can be chosen. Nothing holds until it is confirmed. */
export class ChoicePanel extends Component<Props, { chosen: Choices }> {
  /**
   * Taken from the props once, when the panel mounts. A later change of the prop does not reach
   * the draft, so a panel has to be mounted anew to start from other choices.
   */
  state = { chosen: this.props.chosen };

  /** What was chosen in another panel stays. */
  private reset = () => {
    const { chosen } = this.state;
    // Asks for the groups under the present draft and empties their keys. With the single group
    // status, projects and status become the same projects and an empty status.
    const emptied = this.props.groupsOf(chosen).map(({ key }) => [key, []]);
    this.setState({ chosen: { ...chosen, ...Object.fromEntries(emptied) } });
  };

  /**
   * A key that was never chosen from is missing in the draft, and its options count as not
   * selected.
   */
  private renderGroup = ({ key, name, options }: ChoiceGroup) => (
    <View key={key} style={styles.group}>
      <Text style={styles.name}>{name}</Text>
      <SelectableGridView
        data={options}
        numColumns={2}
        isSelected={({ value }) => !!this.state.chosen[key]?.includes(value)}
        getItemText={option => option.name}
        onItemSelected={({ value }) => this.setState({ chosen: flipChoice(this.state.chosen, key, value) })}
      />
    </View>
  );

  render() {
    const { groupsOf, onConfirm } = this.props;
    // The groups are worked out from the draft at each drawing, so a tap can change which groups
    // are offered before anything is confirmed.
    const { chosen } = this.state;
    return (
      <>
        <ScrollView style={styles.groups} contentContainerStyle={styles.content}>
          {groupsOf(chosen).map(this.renderGroup)}
        </ScrollView>
        <FilterButtons onReset={this.reset} onConfirm={() => onConfirm(chosen)} />
      </>
    );
  }
}

const styles = StyleSheet.create({
  groups: { maxHeight: 360 },
  content: { paddingBottom: 8, gap: 16 },
  group: { gap: 12 },
  name: { fontSize: 15, fontWeight: 'bold', color: AppTheme.textColor },
});
