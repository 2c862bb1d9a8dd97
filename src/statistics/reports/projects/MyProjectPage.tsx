/*
 * Lists projects in folding bars, each holding a StageBar for every one of its stages. The module
 * code in the route decides which projects appear: fetchData looks up the module, translates its
 * state into the server's code and groups the stages that come back. Loaded gets this request and
 * the method that draws the groups.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { getModuleInfoByCode } from '@/services/rights';
import type { Section } from '@/ui/lists/paging';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { Loaded, type PullControl } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { FoldingBar } from '../FoldingBar';
import { groupByProject, listStages, type Stage } from '../loadStages';
import { StageBar } from './StageBar';

/**
 * The keys are the states that a module names in its extData, the values are what listStages is
 * asked for.
 */
const STATE_CODES: Record<string, string> = {
  UnderConstruction: 'Domvale_Project_State_Building',
  ConstructionComplete: 'Domvale_Project_State_Completion',
  Joining: 'Domvale_Project_State_Join',
};

interface Props {
  navigation: Navigation;
  route: { params?: { title?: string; moduleCode?: string } };
}

/** The projects of one state, with their stages and segments. */
export class MyProjectPage extends Component<Props> {
  static navigationOptions = ({ route }: Props) => ({ title: route.params?.title ?? '' });

  private fetchData = async () => {
    // A module without a state looks up the key "undefined", which the table lacks, so listStages
    // then receives undefined instead of a code.
    const { extData } = getModuleInfoByCode(this.props.route.params?.moduleCode, storage.enterprise);
    return groupByProject(await listStages(STATE_CODES[String(extData?.state)]));
  };

  /**
   * The empty notice stands inside the ScrollView, so the refreshControl remains in place when
   * there are no projects.
   */
  private renderProjects = (projects: Section<Stage>[], refreshControl?: PullControl) => (
    <ScrollView style={styles.page} contentContainerStyle={styles.content} refreshControl={refreshControl}>
      {projects.length === 0 && <NoDataView text="暂无数据" image={NoDataView.NoDataImage} />}
      {projects.map(({ key, data }) => (
        <KLVListRow key={key}>
          <FoldingBar icon="icon_choose_tenant_item" title={key}>
            {data.map(stage => (
              <StageBar key={stage.id} stage={stage} navigation={this.props.navigation} />
            ))}
          </FoldingBar>
        </KLVListRow>
      ))}
    </ScrollView>
  );

  render() {
    return <Loaded fetchData={this.fetchData} render={this.renderProjects} />;
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 24 },
});
