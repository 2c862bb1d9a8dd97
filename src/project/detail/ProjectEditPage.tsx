import { Component, createRef } from 'react';
import { Keyboard } from 'react-native';
import { type WritingPageProps, writingPage } from '@/bills/writingPage';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import type { ProjectDetail } from '@/services/projectBasics';
import { createProject, editProject } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { Loaded } from '@/ui/Loaded';
import { formBar } from '../bars';
import { fetchProjectForm } from './fetchProjectForm';
import { ProjectForm } from './ProjectForm';
import { BASIC_FIELDS, checkProject, MORE_FIELDS, toProjectBody } from './projectFields';

/** Without a project a new one. */
interface Params {
  projectInfo?: ProjectDetail;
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
    const values = this.form.current?.state;
    if (!values) return;
    Keyboard.dismiss();
    const fault = checkProject(values);
    if (fault) return Toast.info(fault);
    const tenantId = tempProjectTenantId();
    const [send, failure, done] = projectId
      ? [
          () => editProject(projectId, toProjectBody(values, [...BASIC_FIELDS, ...MORE_FIELDS]), tenantId),
          '修改失败',
          '修改成功',
        ]
      : [() => createProject(toProjectBody(values, BASIC_FIELDS), tenantId), '创建失败', '新建成功'];
    this.props.write({
      send: send as () => Promise<unknown>,
      failure: failure as string,
      onDone: () => {
        Toast.info(done as string, 2);
        storage.goBack(this.props.navigation);
      },
    });
  };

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
