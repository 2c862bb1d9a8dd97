/*
 * Shows the units of a project in groups and leads on from there. The header button opens the list
 * of partners to add one, and pressing a unit opens its details, except for the unit with the code
 * NBDW, which gets no press handler. What is shown comes from the load; the page keeps no state of
 * its own.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { CoperationCorp } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { getCoperationCorpsList, type ProjectDetail } from '@/services/projectBasics';
import { loadPartnerAuthority, tempProjectTenantId } from '@/services/rights';
import { Loaded } from '@/ui/states/Loaded';
import { addItem } from '../bars';
import { UnitGroups } from './UnitGroups';

interface Props {
  navigation: Navigation;
  route: { params: { projectInfo: ProjectDetail } };
}

/** The companies that take part in a project. */
export class CoperationCorpListPage extends Component<Props> {
  static navigationOptions = { title: '协作单位' };

  componentDidMount() {
    this.props.navigation.setOptions({ headerRight: addItem('添加协作单位', this.add) });
    // Not awaited, and its result is not used here: the list of units loads independently of it.
    loadPartnerAuthority(tempProjectTenantId());
  }

  private get project() {
    return this.props.route.params.projectInfo;
  }

  /**
   * Passes false where fetchUnits in members.ts passes true to get the members too. If there is no
   * answer, the result is undefined and nothing is thrown.
   */
  private fetchData = async () =>
    (await getCoperationCorpsList(this.project.id, null, false, tempProjectTenantId()))?.data;

  /**
   * Passes only the project, since the company is still to be chosen.
   */
  private add = () =>
    storage.pushNext(this.props.navigation, 'PartnerListPage', { projectInfo: this.project });

  /** The tenant's own unit belongs to every project and has nothing to change. */
  private getPress = (corpItem: CoperationCorp) =>
    corpItem.coperationCode === 'NBDW'
      ? undefined
      : () =>
          storage.pushNext(this.props.navigation, 'CorpDetailPage', { projectInfo: this.project, corpItem });

  render() {
    return (
      <Loaded
        fetchData={this.fetchData}
        render={(units, refreshControl) => (
          <ScrollView
            style={styles.page}
            contentContainerStyle={styles.content}
            refreshControl={refreshControl}
          >
            <UnitGroups units={units} getPress={this.getPress} />
          </ScrollView>
        )}
      />
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 24 },
});
