/*
 * Lets the user pick a building and then one of its floors in a sheet with two tabs. The sheet
 * works on its own copy of the area and reports each choice through onChange: a new building at
 * once and without a floor, then the floor, which also closes the sheet. Floors are loaded when it
 * opens with a building and when another is chosen, and an answer for a building that is no longer
 * selected is dropped.
 */
import { Component } from 'react';
import { Dimensions, Pressable, StyleSheet, Text, View } from 'react-native';
import { askTwice } from '@/core/askTwice';
import type { Id } from '@/core/billTypes';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { Building } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { floorMappingsJobsResult } from '@/services/models/modelService';
import { getFloorsByBuilding } from '@/services/projectBasics';
import { ChoiceList } from '@/ui/overlays/ChoiceList';
import { KLVActionSheet } from '@/ui/overlays/KLVActionSheet';
import { LoadingView } from '@/ui/states/LoadingView';
import type { Area, ChosenFloor, Named } from '../measurementSlices';

const NO_FLOORS = '未获取到楼层信息';

/** The floors of a building; those that its model has too know their counterparts there. */
const fetchFloors = async (buildingId: Id): Promise<ChosenFloor[]> => {
  // Without a known model version the mappings are asked for with an empty id.
  const versionId = storage.getModelLatestVersionId() ?? '';
  // Both requests run at once. The mappings are optional: if they fail, the floors still appear
  // without a counterpart. A failure of the floors rejects the whole call and reaches loadFloors.
  const [floors, mappings] = await Promise.all([
    getFloorsByBuilding(buildingId),
    askTwice(() => floorMappingsJobsResult(storage.loadProject(), versionId, buildingId)).catch(() => null),
  ]);
  return (floors?.data ?? []).map(({ id, name }) => {
    const mapping = mappings?.data?.find(({ projectFloorId }) => isSameId(projectFloorId, id));
    // Spreading an undefined mapping adds nothing, so a floor without a counterpart has no
    // modelFloorId key at all.
    return { id, name, ...(mapping && { modelFloorId: mapping.modelFloorId }) };
  });
};

interface Props extends Area {
  buildings: Building[];
  /** Without a floor while the user has not chosen one of the new building. */
  onChange(area: Area): void;
  /**
   * Called after a floor has been chosen, to close the sheet.
   */
  onEnd(): void;
}

interface State extends Area {
  isFloorTab: boolean;
  /** Null while they are being loaded. */
  floors: ChosenFloor[] | null;
}

/** First the building, then its floor. */
class AreaPicker extends Component<Props, State> {
  /**
   * The props give the starting values alone; later choices live in the state. With a building
   * already chosen the sheet opens on the floors, otherwise on the buildings.
   */
  state: State = {
    selectedBuilding: this.props.selectedBuilding,
    selectedFloor: this.props.selectedFloor,
    isFloorTab: !!this.props.selectedBuilding,
    floors: null,
  };
  private hasClosed = false;

  componentDidMount() {
    const { selectedBuilding } = this.state;
    if (selectedBuilding) this.loadFloors(selectedBuilding);
  }

  componentWillUnmount() {
    this.hasClosed = true;
  }

  private async loadFloors(building: Named) {
    // Stays empty on a failure, so loading ends either way; only the message tells a failure from
    // a building without floors.
    let floors: ChosenFloor[] = [];
    let message = NO_FLOORS;
    try {
      floors = await fetchFloors(building.id);
    } catch (error) {
      ConsoleUtil.reportFault(error);
      message = '获取楼层信息失败';
    }
    // The user may have chosen another building since.
    if (this.hasClosed || this.state.selectedBuilding !== building) return;
    if (floors.length === 0) Toast.info(message);
    this.setState({ floors });
  }

  private chooseBuilding = ({ id, name }: Building) => {
    const { selectedBuilding, floors } = this.state;
    // The same building with its floors at hand just switches the tab and keeps the chosen floor.
    // If the list is still null or came back empty, choosing it again loads once more.
    if (isSameId(id, selectedBuilding?.id) && floors?.length) return this.setState({ isFloorTab: true });
    // The same object goes into the state and to loadFloors, which compares by reference. Choosing
    // one building twice while it loads makes two objects, and the first answer is dropped.
    const building = { id, name };
    // Loading starts in the callback, when the new building is already in the state that
    // loadFloors checks.
    this.setState(
      { selectedBuilding: building, selectedFloor: undefined, floors: null, isFloorTab: true },
      () => this.loadFloors(building),
    );
    // The caller learns at once that the old floor no longer applies, even if the sheet is then
    // closed without a new one.
    this.props.onChange({ selectedBuilding: building });
  };

  private chooseFloor = (selectedFloor: ChosenFloor) => {
    this.props.onChange({ selectedBuilding: this.state.selectedBuilding, selectedFloor });
    this.props.onEnd();
  };

  /**
   * The parameter tells which tab is drawn, the state which one is open.
   */
  private renderTab(text: string, isFloorTab: boolean) {
    const isActive = isFloorTab === this.state.isFloorTab;
    return (
      <Pressable
        role="tab"
        aria-selected={isActive}
        style={[styles.tab, isActive && styles.active]}
        onPress={() => this.setState({ isFloorTab })}
      >
        <Text numberOfLines={1} style={[styles.text, isActive && styles.activeText]}>
          {text}
        </Text>
      </Pressable>
    );
  }

  private renderFloors() {
    const { floors, selectedFloor } = this.state;
    // Null means loading, an empty list means that there is nothing to choose.
    if (!floors) return <LoadingView type="simple" />;
    if (floors.length === 0) return <Text style={styles.empty}>{NO_FLOORS}</Text>;
    return (
      <ChoiceList
        items={floors}
        getItemText={({ name }) => name}
        isChosen={({ id }) => isSameId(id, selectedFloor?.id)}
        onPress={this.chooseFloor}
      />
    );
  }

  render() {
    const { selectedBuilding, selectedFloor, isFloorTab } = this.state;
    // Two thirds of the window, for example 600 of 900, so the sheet keeps its height when the
    // lists change.
    return (
      <View style={[styles.sheet, { height: (Dimensions.get('window').height * 2) / 3 }]}>
        <Text style={styles.title}>选择实测区域</Text>
        <View role="tablist" style={styles.tabs}>
          {this.renderTab(selectedBuilding?.name ?? '请选择单体', false)}
          {selectedBuilding && this.renderTab(selectedFloor?.name ?? '请选择楼层', true)}
        </View>
        {isFloorTab ? (
          this.renderFloors()
        ) : (
          <ChoiceList
            items={this.props.buildings}
            getItemText={({ name }) => name}
            isChosen={({ id }) => isSameId(id, selectedBuilding?.id)}
            onPress={this.chooseBuilding}
          />
        )}
      </View>
    );
  }
}

export const AreaPickerSheet = {
  show(buildings: Building[], area: Area, onChange: Props['onChange']): void {
    // The closing callback may refer to the sheet before it is assigned, because it runs no
    // earlier than the press on a floor.
    const sheet = KLVActionSheet.show(
      <AreaPicker
        {...area}
        buildings={buildings}
        onChange={onChange}
        onEnd={() => KLVActionSheet.close(sheet)}
      />,
    );
  },
};

/**
 * An inactive tab has a transparent border of the same width, so the text doesn't jump when it
 * becomes active. The active tab doesn't shrink but ends at 70% of the width, which leaves a long
 * name beside it some room.
 */
const styles = StyleSheet.create({
  sheet: { width: '100%' },
  title: {
    paddingTop: 16,
    fontSize: 17,
    fontWeight: 'bold',
    textAlign: 'center',
    color: AppTheme.textColor,
  },
  tabs: {
    paddingHorizontal: 16,
    flexDirection: 'row',
    gap: 24,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.lineColor,
  },
  tab: {
    flexShrink: 1,
    minHeight: AppTheme.rowHeight,
    justifyContent: 'center',
    borderBottomWidth: 3,
    borderBottomColor: 'transparent',
  },
  active: { flexShrink: 0, maxWidth: '70%', borderBottomColor: AppTheme.primaryColor },
  text: { fontSize: 16, color: AppTheme.secondTextColor },
  activeText: { fontWeight: '600', color: AppTheme.primaryColor },
  empty: { paddingTop: 48, fontSize: 15, textAlign: 'center', color: AppTheme.thirdTextColor },
});
