/*
 * Draws the buildings of one version as buttons, or a sentence on why there are none. A tap marks
 * the button, asks getIntegrationInfo whether the model may be opened, shows its message if there
 * is one, and then goes on to the preview or stops.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import type { Id } from '@/core/types';
import { AppTheme, readable, tint } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { DocEntry, type FileOption } from '@/services/DocEntry';
import { explainNone, getIntegrationInfo, type Integration, type Integrations } from './integrations';

interface Props {
  navigation: Navigation;
  integrations: Integrations;
  /** The version that the models belong to. */
  file: Pick<FileOption, 'containerId' | 'moduleCode' | 'baseUrl'>;
}

/** A button for each building of a version. */
export class IntegratedBuildings extends Component<Props, { selectedId: Id | null }> {
  state: { selectedId: Id | null } = { selectedId: null };

  private open = (building: Integration) => {
    const { navigation, integrations, file } = this.props;
    const { integrateId, sourceId, name: buildingName } = building;
    // The version's status is weighed together with the building's own. With "processing" and a
    // building that has no status, a notice appears and the last joined model opens; with
    // "processing" and "failed", only the notice appears.
    const { msg, canOpen } = getIntegrationInfo(integrations.status, building);
    // The mark is set before the check, so it also shows which building a refusal is about.
    this.setState({ selectedId: integrateId });
    if (msg) Toast.info(msg, 1.5);
    if (!canOpen) return;
    // The whole list goes along, so that the preview can offer the other buildings in its title
    // without loading them again.
    const integrationMapping = integrations.buildings;
    const model = { integrateId, sourceId, buildingName, integrationMapping, name: '集成模型' };
    DocEntry.docFilePreview(navigation, { ...file, ...model });
  };

  private renderBuilding = (building: Integration) => {
    // Nothing is marked at first, as the selected id starts as null; afterwards it is copied from
    // a building of this same list, so a strict comparison is enough.
    const isSelected = building.integrateId === this.state.selectedId;
    return (
      <Pressable
        key={building.integrateId}
        role="button"
        aria-selected={isSelected}
        style={({ pressed }) => [styles.button, isSelected && styles.selected, pressed && styles.pressed]}
        onPress={() => this.open(building)}
      >
        <Text style={[styles.name, isSelected && styles.selectedName]}>{building.name}</Text>
      </Pressable>
    );
  };

  render() {
    const { integrations } = this.props;
    if (integrations.buildings.length === 0)
      return <Text style={styles.none}>{explainNone(integrations)}</Text>;
    return <View style={styles.buildings}>{integrations.buildings.map(this.renderBuilding)}</View>;
  }
}

const styles = StyleSheet.create({
  buildings: { paddingTop: 4, paddingBottom: 14, flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  button: {
    minWidth: 72,
    minHeight: AppTheme.touchSize,
    paddingHorizontal: 16,
    justifyContent: 'center',
    alignItems: 'center',
    borderRadius: AppTheme.touchSize / 2,
    backgroundColor: AppTheme.pageColor,
  },
  selected: { backgroundColor: tint(AppTheme.primaryColor, 0.12) },
  pressed: { opacity: 0.6 },
  name: { fontSize: 15, color: AppTheme.textColor },
  selectedName: { color: readable(AppTheme.primaryColor) },
  none: { paddingBottom: 16, fontSize: 14, lineHeight: 20, color: AppTheme.thirdTextColor },
});
