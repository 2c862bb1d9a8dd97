/*
 * Lists the segments of a project as cards. A card opens SegmentCreatePage with its segment, and
 * the action to create opens the same page without one. That action is given to the list for its
 * empty state, and appears in the header only once a load has brought at least one segment.
 */
import { Component } from 'react';
import { getSegmentList } from '@/api/projectBasics';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Segment } from '@/core/types';
import type { ProjectDetail } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { Loaded } from '@/ui/states/Loaded';
import { addItem } from '../bars';
import { EntryCard } from '../EntryCard';
import { PartList } from '../PartList';

interface Props {
  navigation: Navigation;
  route: { params: { projectInfo: ProjectDetail } };
}

export class SegmentListPage extends Component<Props> {
  static navigationOptions = { title: '标段划分' };

  private fetchData = async () =>
    (await getSegmentList(tempProjectTenantId(), this.props.route.params.projectInfo.id)).data;

  /**
   * Returns a press handler and does not navigate itself, so it has to be called while rendering:
   * open(segment) for a card, open() for a new segment.
   */
  private open = (item?: Segment) => () => {
    const { navigation, route } = this.props;
    const { projectInfo } = route.params;
    storage.pushNext(navigation, 'SegmentCreatePage', { projectInfo, item });
  };

  /**
   * Runs with the segments of a load. Setting undefined matters as well: it takes the button away
   * again when the last segment has been deleted.
   */
  private showAdd = (segments: Segment[]) => {
    const headerRight = segments.length > 0 ? addItem('创建标段', this.open()) : undefined;
    this.props.navigation.setOptions({ headerRight });
  };

  render() {
    return (
      <Loaded
        fetchData={this.fetchData}
        onLoaded={this.showAdd}
        render={(segments, refreshControl) => (
          <PartList
            refreshControl={refreshControl}
            empty={{ text: '您还未创建标段，请创建', action: '创建标段', onPress: this.open() }}
          >
            {segments.map(segment => (
              <EntryCard
                key={segment.id}
                name={segment.name}
                icon="icon_project_build_node"
                onPress={this.open(segment)}
              />
            ))}
          </PartList>
        )}
      />
    );
  }
}
