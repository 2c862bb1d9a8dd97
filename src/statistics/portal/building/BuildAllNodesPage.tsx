/*
 * Shows the steps of one building in a single list and puts the days until its completion into the
 * header. The two are loaded apart from each other, so the list does not wait for the header.
 * Along with the steps come the contractor's people and the user's rights, which the rows look up
 * while they are drawn.
 */
import { Component } from 'react';
import { StyleSheet, Text } from 'react-native';
import { getAllBuildNotes, getProjectCompleteTime } from '@/api/plan';
import { askTwice } from '@/core/askTwice';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme, readable } from '@/framework/AppTheme';
import { getModuleAuthTargets } from '@/services/rights';
import { BuildNodeList } from './BuildNodeList';
import { getAllCompanyAndPersons } from './contractors';

const MODULE = 'Domvale_Project_Build_Node_For_Mobile';

interface Params {
  projectId: Id;
  buildingId: Id;
  contractorCode?: string;
}

/**
 * Day 0 still counts as time left and reads as 0 days; from -1 on the building is overdue.
 */
const DaysLeft = ({ days }: { days: number }) =>
  days < 0 ? (
    <Text style={[styles.days, styles.number]}>已逾期</Text>
  ) : (
    <Text style={styles.days}>
      距竣工<Text style={styles.number}>{days}</Text>天
    </Text>
  );

/** All steps of a building, and how long it has until its completion. */
class BuildAllNodesView extends Component<WritingPageProps<Params>> {
  componentDidMount() {
    // The days are an extra: if they cannot be loaded, the header stays without them and the list
    // is not affected.
    this.showDaysLeft().catch(() => undefined);
  }

  private async showDaysLeft() {
    const { navigation, route } = this.props;
    const { projectId, buildingId } = route.params;
    const days = (await askTwice(() => getProjectCompleteTime(projectId, buildingId))).data?.data;
    // The type is tested instead of the truth of the value, since 0 has to be shown while a
    // missing answer must not be.
    if (typeof days === 'number') navigation.setOptions({ headerRight: () => <DaysLeft days={days} /> });
  }

  private fetchData = async () => {
    const { projectId, buildingId } = this.props.route.params;
    // The rows must not appear before the other two requests have ended, because they decide
    // synchronously whether to offer their buttons. If one of the three rejects, the load as a
    // whole fails.
    const [{ data }] = await Promise.all([
      getAllBuildNotes(projectId, buildingId),
      getAllCompanyAndPersons(projectId),
      getModuleAuthTargets(storage.enterprise, MODULE),
    ]);
    // The request takes no page number and brings the whole building, so this one page is also the
    // last.
    return { content: data ?? [], last: true };
  };

  /**
   * The code comes from the route and is the same for all rows, so the segments of the project
   * need not be loaded here.
   */
  render() {
    const { route, write } = this.props;
    return (
      <BuildNodeList
        fetchData={this.fetchData}
        toContractorCode={() => route.params.contractorCode}
        write={write}
      />
    );
  }
}

export const BuildAllNodesPage = writingPage(BuildAllNodesView, { title: '楼栋节点列表' });

const styles = StyleSheet.create({
  days: { paddingRight: AppTheme.pageMargin, fontSize: 14, color: AppTheme.secondTextColor },
  number: { fontWeight: 'bold', color: readable('#EF4968') },
});
