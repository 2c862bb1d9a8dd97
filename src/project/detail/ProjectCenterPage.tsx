/*
 * Shows a project's header and the entries to its parts, and lets users with the right delete the
 * project. The project from the route is on screen first, and Loaded gets fetchData to read it
 * anew; whatever it renders is also what the opened pages receive. Deleting goes from the bar
 * button through a check for the current project and a confirmation to the write, which leaves the
 * page when done.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { isRefusal } from '@/core/http';
import { storage } from '@/core/storage';
import { sendUnlessDone } from '@/forms/sendUnlessDone';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme, readable } from '@/framework/AppTheme';
import { deleteProject, getProjectInfo, type ProjectDetail } from '@/services/projectBasics';
import { hasProjectsDeleteAllRight, tempProjectTenantId } from '@/services/rights';
import type { IconName } from '@/ui/icons/icons';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { Loaded, type PullControl } from '@/ui/states/Loaded';
import { textItem } from '../bars';
import { EntryCard } from '../EntryCard';
import { leaveWith } from '../leaveWith';
import { ProjectHeaderItem } from './ProjectHeaderItem';

/**
 * The name doubles as the React key of its card, so two entries must not share one.
 */
const ENTRIES: [name: string, detail: string, icon: IconName, page: RouteName][] = [
  ['楼栋楼层', '楼栋楼层', 'icon_project_construction_complete', 'BuildListPage'],
  ['标段划分', '项目标段信息', 'icon_project_build_node', 'SegmentListPage'],
  ['协作单位', '项目涉及的单位信息', 'icon_project_partner', 'CoperationCorpListPage'],
  ['项目成员', '项目参与人员', 'icon_project_members', 'MemberCorpListPage'],
];

/** From here the parts of a project are managed. */
class ProjectCenterView extends Component<WritingPageProps<{ projectInfo: ProjectDetail }>> {
  /**
   * Taken from the route once; reading, the check for the current project and deleting all use
   * this id.
   */
  private projectId = this.props.route.params.projectInfo.id;

  componentDidMount() {
    // Without the right no button is set, and nothing else on the page leads to deletion.
    if (hasProjectsDeleteAllRight())
      this.props.navigation.setOptions({ headerRight: textItem('删除', this.askToDelete) });
  }

  private fetchData = () => getProjectInfo(this.projectId, tempProjectTenantId());

  private askToDelete = () => {
    // The project in use cannot be deleted: the user is told to switch first, and the return keeps
    // the confirmation from opening.
    if (storage.isCurrentProject(this.projectId)) {
      return ActionModal.alertTip(
        '提示？',
        '暂不支持直接删除已经选择项目，请先切换至其他项目，再进行删除操作！',
        { text: '关闭' },
      );
    }
    ActionModal.alertConfirm(
      '确定要彻底删除吗？',
      '删除后将无法恢复！',
      { text: '取消' },
      {
        text: '彻底删除',
        style: { color: readable(AppTheme.todoColor), fontSize: 18 },
        onPress: this.delete,
      },
    );
  };

  private delete = () =>
    this.props.write({
      // The second function tells whether the project is already gone. A read that finds nothing
      // means yes; a failed read counts only if isRefusal accepts the error, so a mere network
      // failure is not taken for a deletion.
      send: () =>
        sendUnlessDone(
          () => deleteProject(this.projectId, tempProjectTenantId()),
          // Nobody may open a project that is gone.
          () => this.fetchData().then(project => !project, isRefusal),
        ),
      failure: '删除失败',
      onDone: leaveWith(this.props.navigation, '删除成功'),
    });

  private renderProject = (projectInfo: ProjectDetail, refreshControl?: PullControl) => {
    // Gives back a handler instead of opening at once, since it is called while rendering. It
    // closes over the project being rendered, not the one from the route, which may be older.
    const open = (page: RouteName) => () => storage.pushNext(this.props.navigation, page, { projectInfo });
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content} refreshControl={refreshControl}>
        <ProjectHeaderItem project={projectInfo} onPress={open('ProjectDetailPage')} />
        {ENTRIES.map(([name, detail, icon, page]) => (
          <EntryCard key={name} name={name} detail={detail} icon={icon} onPress={open(page)} />
        ))}
      </ScrollView>
    );
  };

  render() {
    const { projectInfo } = this.props.route.params;
    return <Loaded initial={projectInfo} fetchData={this.fetchData} render={this.renderProject} />;
  }
}

export const ProjectCenterPage = writingPage(ProjectCenterView, { title: '' });

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 24 },
});
