/*
 * Lists the buildings of a project, each with its number of floors. Loaded fetches them, showAdd
 * then decides about the bar item, and the rows are drawn from the same result. Both the create
 * actions and the rows go through open, which adds the project to whatever the next page needs.
 */
import { Component } from 'react';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Building } from '@/core/types';
import type { ProjectDetail } from '@/services/projectBasics';
import { Loaded } from '@/ui/states/Loaded';
import { addItem } from '../bars';
import { EntryCard } from '../EntryCard';
import { PartList } from '../PartList';
import { countFloors, fetchBuildings } from './buildings';

interface Props {
  navigation: Navigation;
  route: { params: { projectInfo: ProjectDetail } };
}

export class BuildListPage extends Component<Props> {
  static navigationOptions = { title: '楼栋楼层' };

  private fetchData = () => fetchBuildings(this.props.route.params.projectInfo);

  /**
   * A row passes its item, whereas create passes nothing more than the page: BuildCreatePage takes
   * the absence of an item as the wish for a new building.
   */
  private open = (page: RouteName, params: object = {}) => {
    const { navigation, route } = this.props;
    storage.pushNext(navigation, page, { projectInfo: route.params.projectInfo, ...params });
  };

  private create = () => this.open('BuildCreatePage');

  /**
   * Runs after loading and not on mounting, since it depends on the count. An empty list has its
   * own button for creating, so the bar item comes with the first building.
   */
  private showAdd = ({ length }: Building[]) => {
    if (length > 0) this.props.navigation.setOptions({ headerRight: addItem('创建楼栋', this.create) });
  };

  render() {
    return (
      <Loaded
        fetchData={this.fetchData}
        onLoaded={this.showAdd}
        render={(buildings, refreshControl) => (
          <PartList
            refreshControl={refreshControl}
            empty={{ text: '您还未创建楼栋，请创建', action: '创建楼栋', onPress: this.create }}
          >
            {buildings.map(item => (
              <EntryCard
                key={item.id}
                name={item.name}
                detail={countFloors(item)}
                icon="icon_project_construction_complete"
                onPress={() => this.open('BuildDetailPage', { item })}
              />
            ))}
          </PartList>
        )}
      />
    );
  }
}
