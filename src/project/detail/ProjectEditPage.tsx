/*
 * Edits one section of a project, or creates a project when the route has none. Loaded fetches the
 * values and choices, ProjectForm keeps what is typed in its state, and the save button reads that
 * state through a ref. After the check, saving splits into changing a known project and creating a
 * new one; both end in the same write, which leaves the page on success.
 */
import { Component, createRef } from 'react';
import { Keyboard } from 'react-native';
import { createProjects, getProjectsAvailable } from '@/api/projectBasics';
import { refuse } from '@/forms/refuse';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { editProject, getProjectInfo, type ProjectDetail } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { Loaded } from '@/ui/states/Loaded';
import { formBar } from '../bars';
import { leaveWith } from '../leaveWith';
import { fetchProjectForm } from './fetchProjectForm';
import { ProjectForm } from './ProjectForm';
import {
  ALL_NAMES,
  BASIC_FIELDS,
  checkProject,
  MORE_FIELDS,
  NEW_NAMES,
  toProjectBody,
} from './projectFields';

/** Without a project a new one. */
interface Params {
  projectInfo?: ProjectDetail;
  /**
   * Left out, it counts as true, so a new project gets the basic fields, the ones that
   * checkProject requires.
   */
  isEditBasicInfo?: boolean;
}

class ProjectEditView extends Component<WritingPageProps<Params>> {
  private form = createRef<ProjectForm>();
  private projectId = this.props.route.params.projectInfo?.id;
  private fields = (this.props.route.params.isEditBasicInfo ?? true) ? BASIC_FIELDS : MORE_FIELDS;

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions(formBar(navigation, '保存', this.save));
  }

  private fetchData = () => fetchProjectForm(this.projectId);

  private save = () => {
    const { projectId } = this;
    // The ref is empty until the form has been loaded and drawn; a press before that does nothing.
    if (!this.form.current) return;
    const { state: values, input } = this.form.current;
    Keyboard.dismiss();
    // The values hold the whole project, so the basic fields are checked even when the other
    // section is edited.
    const fault = checkProject(values);
    if (fault) return refuse(fault);
    // Read once, so that reading the newest project and writing it go to the same tenant.
    const tenantId = tempProjectTenantId();
    if (projectId) {
      // If the project is no longer found, the form's own values stand in for the newest ones.
      const readNewest = async () => (await getProjectInfo(projectId, tenantId)) ?? values;
      const send = async () => {
        const project = await input.own.over(values, readNewest);
        // ALL_NAMES spans both sections: the fields of the section that is not on screen are sent
        // along.
        return editProject(projectId, toProjectBody(project, ALL_NAMES), tenantId);
      };
      return this.change(send, '修改成功', '修改失败');
    }
    // Built before send, so calling send again would pass the same body.
    const body = toProjectBody(values, NEW_NAMES);
    const send = () =>
      input.attempt.send(body, {
        create: (project, key) => createProjects(project, tenantId, key),
        own: ['code', 'name', 'projectName', 'projectTypeCode', 'regionCode', 'parentDeptId'],
        isAnonymous: true,
        listNewest: () => getProjectsAvailable(0, 20, '', tenantId),
        // The id comes from the attempt, because this page has none when it creates.
        change: ({ id }, project) => editProject(id, project, tenantId),
      });
    this.change(send, '新建成功', '创建失败');
  };

  private change(send: () => Promise<unknown>, success: string, failure: string) {
    const { navigation, write } = this.props;
    write({ send, failure, onDone: leaveWith(navigation, success) });
  }

  render() {
    return (
      <Loaded
        followsWrites={false}
        fetchData={this.fetchData}
        render={({ project, choices }) => (
          <ProjectForm ref={this.form} project={project} choices={choices} fields={this.fields} />
        )}
      />
    );
  }
}

export const ProjectEditPage = writingPage(ProjectEditView, { title: '项目基本信息' });
