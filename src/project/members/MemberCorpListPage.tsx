/*
 * Loads the units of a project and shows them in one searchable list, which holds either the
 * grouped units or the members that match. Both kinds are wrapped as `Entry`, a key with a
 * finished element, so that the list needn't know which one it draws. A unit leads to its member
 * list, a found member straight to his details. The search runs over the units already loaded and
 * sends no request of its own.
 */
import { Component, type ReactElement } from 'react';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { CoperationCorp } from '@/core/types';
import type { ProjectDetail } from '@/services/projectBasics';
import { SimpleSearchList } from '@/ui/lists/SimpleSearchList';
import { Loaded } from '@/ui/states/Loaded';
import { UnitGroups } from '../units/UnitGroups';
import { MemberRow } from './MemberRow';
import { fetchUnits, searchCorpMembers } from './members';

interface Props {
  navigation: Navigation;
  route: { params: { projectInfo: ProjectDetail } };
}

interface Entry {
  key: string;
  element: ReactElement;
}

/**
 * A unit without a list of people counts as 0, which gives "已有成员0人".
 */
const countMembers = ({ coperationRoles }: CoperationCorp) => `已有成员${coperationRoles?.length ?? 0}人`;

/** The people of a project by unit, and a search through all of them. */
export class MemberCorpListPage extends Component<Props> {
  static navigationOptions = { title: '项目成员' };

  private fetchData = () => fetchUnits(this.props.route.params.projectInfo);

  /**
   * Returns the handler and doesn't navigate itself, so it can be called while rendering. The
   * project goes along to each page opened this way.
   */
  private open = (page: RouteName, params: object) => () => {
    const { navigation, route } = this.props;
    storage.pushNext(navigation, page, { projectInfo: route.params.projectInfo, ...params });
  };

  /**
   * All units together make a single entry, since `UnitGroups` does the grouping itself.
   */
  private renderUnits = (units: CoperationCorp[]): Entry => ({
    key: 'units',
    element: (
      <UnitGroups
        units={units}
        detailOf={countMembers}
        getPress={selectedCorp => this.open('MemberListPage', { selectedCorp })}
      />
    ),
  });

  /**
   * The key joins both ids, so member 3 of unit 7 becomes "7-3" and can't clash with a member 3 of
   * unit 8.
   */
  private search = (keyword: string, units: CoperationCorp[]): Entry[] =>
    searchCorpMembers(keyword, units).map(({ corp, member }) => ({
      key: `${corp.id}-${member.id}`,
      element: <MemberRow member={member} onPress={this.open('MemberDetailPage', { corp, member })} />,
    }));

  render() {
    return (
      <Loaded
        fetchData={this.fetchData}
        render={units => (
          <SimpleSearchList<Entry>
            placeholder="账号/手机/人员名称"
            dataList={[this.renderUnits(units)]}
            onSearch={keyword => this.search(keyword, units)}
            keyExtractor={({ key }) => key}
            renderItem={({ item }) => item.element}
          />
        )}
      />
    );
  }
}
