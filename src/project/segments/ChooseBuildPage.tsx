/*
 * Lets the user tick buildings for a segment among those that no other segment holds. The
 * selection starts from the route's selectBuildings and lives in state; it reaches the caller only
 * when confirmed, so leaving in another way changes nothing there. Each load fetches the buildings
 * and the segments side by side, and its result also prunes the selection.
 */
import { Component } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { getSegmentList } from '@/api/projectBasics';
import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Building, Id } from '@/core/types';
import type { ProjectDetail } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { formBar } from '../bars';
import { fetchBuildings, hasBuilding } from '../buildings/buildings';
import { CheckRow } from '../CheckRow';

interface Props {
  navigation: Navigation;
  route: {
    params: {
      projectInfo: ProjectDetail;
      /** Of the segment that they are for, unless it is new. */
      segmentId?: Id;
      selectBuildings: Building[];
      onSelected(buildings: Building[]): void;
    };
  };
}

/** The buildings of a segment: no building belongs to two. */
export class ChooseBuildPage extends Component<Props, { chosen: Building[] }> {
  static navigationOptions = { title: '选择楼栋' };

  /**
   * This is the caller's own array at first, so changes must build a new array, as toggle and
   * dropDeleted do, and not alter it in place.
   */
  state = { chosen: this.props.route.params.selectBuildings };

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions(formBar(navigation, '确定', this.confirm));
  }

  private confirm = () => {
    this.props.route.params.onSelected(this.state.chosen);
    storage.goBack(this.props.navigation);
  };

  /**
   * With buildings 1, 2 and 3, where another segment holds 2 and selectBuildings is [1], the rows
   * are 1 and 3. What came in as selected stays on offer even if it counts as taken.
   */
  private fetchFree = async () => {
    const { projectInfo, segmentId, selectBuildings } = this.props.route.params;
    const [buildings, { data: segments }] = await Promise.all([
      fetchBuildings(projectInfo),
      getSegmentList(tempProjectTenantId(), projectInfo.id),
    ]);
    // The edited segment is skipped here. Otherwise a building that it has stored, but that was
    // removed in the unsaved form, would count as taken and could not be ticked again.
    const taken = segments
      .filter(({ id }) => !isSameId(id, segmentId))
      .flatMap(segment => (segment.buildings as Building[] | undefined) ?? []);
    // A new segment whose answer got lost holds its buildings already.
    return buildings.filter(
      building => hasBuilding(selectBuildings, building) || !hasBuilding(taken, building),
    );
  };

  /** What others have deleted meanwhile has no row in which it could be given up. */
  private dropDeleted = (free: Building[]) =>
    this.setState(({ chosen }) => ({ chosen: chosen.filter(building => hasBuilding(free, building)) }));

  private isChosen = (building: Building) => hasBuilding(this.state.chosen, building);

  /**
   * A newly ticked building goes to the end, so the caller gets the buildings in the order of
   * ticking.
   */
  private toggle = (building: Building) =>
    this.setState(({ chosen }) => ({
      chosen: this.isChosen(building)
        ? chosen.filter(({ id }) => !isSameId(id, building.id))
        : [...chosen, building],
    }));

  render() {
    // extraData tells FlatList that its rows depend on the selection too, which is not part of
    // data.
    return (
      <Loaded
        fetchData={this.fetchFree}
        onLoaded={this.dropDeleted}
        render={buildings => (
          <FlatList
            data={buildings}
            extraData={this.state}
            keyExtractor={({ id }) => String(id)}
            contentContainerStyle={styles.content}
            ListEmptyComponent={<NoDataView text="没有可选的楼栋" />}
            renderItem={({ item }) => (
              <CheckRow name={item.name} isChosen={this.isChosen(item)} onPress={() => this.toggle(item)} />
            )}
          />
        )}
      />
    );
  }
}

const styles = StyleSheet.create({ content: { paddingTop: 10, paddingBottom: 24 } });
