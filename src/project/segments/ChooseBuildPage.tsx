import { Component } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Building, Segment } from '@/core/types';
import type { ProjectDetail } from '@/services/projectBasics';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { formBar } from '../bars';
import { fetchBuildings } from '../buildings/buildings';
import { CheckRow } from '../CheckRow';

interface Props {
  navigation: Navigation;
  route: {
    params: {
      projectInfo: ProjectDetail;
      /** The other segments, whose buildings are taken. */
      segmentList: Segment[];
      selectBuildings: Building[];
      onSelected(buildings: Building[]): void;
    };
  };
}

/** The buildings of a segment: no building belongs to two. */
export class ChooseBuildPage extends Component<Props, { chosen: Building[] }> {
  static navigationOptions = { title: '选择楼栋' };

  state = { chosen: this.props.route.params.selectBuildings };

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions(formBar(navigation, '确定', this.confirm));
  }

  private confirm = () => {
    this.props.route.params.onSelected(this.state.chosen);
    storage.goBack(this.props.navigation);
  };

  private fetchFree = async () => {
    const { projectInfo, segmentList } = this.props.route.params;
    const taken = segmentList.flatMap(({ buildings }) => (buildings as Building[] | undefined) ?? []);
    const buildings = await fetchBuildings(projectInfo);
    return buildings.filter(({ id }) => !taken.some(building => building.id === id));
  };

  private isChosen = ({ id }: Building) => this.state.chosen.some(building => building.id === id);

  private toggle = (building: Building) =>
    this.setState(({ chosen }) => ({
      chosen: this.isChosen(building) ? chosen.filter(({ id }) => id !== building.id) : [...chosen, building],
    }));

  render() {
    return (
      <Loaded
        fetchData={this.fetchFree}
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
