import { Component, createRef } from 'react';
import { Keyboard } from 'react-native';
import { storage } from '@/core/storage';
import { Attempt } from '@/forms/Attempt';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { Toast } from '@/framework/Toast';
import { createProject, editProject, type ProjectDetail } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { Loaded } from '@/ui/states/Loaded';
import { formBar } from '../bars';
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
    if (fault) return Toast.info(fault);
    const tenantId = tempProjectTenantId();
    if (projectId) {
      const body = toProjectBody(values, ALL_NAMES);
      return this.change(() => editProject(projectId, body, tenantId), '修改成功', '修改失败');
    }
    const body = toProjectBody(values, NEW_NAMES);
    const repeatKey = this.attempt.keyFor(body);
    this.change(() => createProject(body, tenantId, repeatKey), '新建成功', '创建失败');
  };

  private change(send: () => Promise<unknown>, success: string, failure: string) {
    const onDone = () => {
      Toast.info(success, 2);
      storage.goBack(this.props.navigation);
    };
    this.props.write({ send, failure, onDone });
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
