import { Component, createRef } from 'react';
import { Keyboard } from 'react-native';
import { createProjects, getProjectsAvailable } from '@/api/projectBasics';
import { Attempt } from '@/forms/Attempt';
import { refuse } from '@/forms/refuse';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { editProject, type ProjectDetail } from '@/services/projectBasics';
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
  isEditBasicInfo?: boolean;
}

class ProjectEditView extends Component<WritingPageProps<Params>> {
  private attempt = new Attempt();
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
    const values = this.form.current?.state;
    if (!values) return;
    Keyboard.dismiss();
    const fault = checkProject(values);
    if (fault) return refuse(fault);
    const tenantId = tempProjectTenantId();
    if (projectId) {
      const body = toProjectBody(values, ALL_NAMES);
      return this.change(() => editProject(projectId, body, tenantId), '修改成功', '修改失败');
    }
    const body = toProjectBody(values, NEW_NAMES);
    const send = () =>
      this.attempt.send(body, {
        create: (project, key) => createProjects(project, tenantId, key),
        listNewest: () => getProjectsAvailable(0, 20, '', tenantId),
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
