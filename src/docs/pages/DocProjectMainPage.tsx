import { Component } from 'react';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { DOCTYPE_DOC, docTypeToBaseUrl } from '@/framework/constants';
import { getDocsRoot, getDocsVersions } from '@/services/documents/docsRootService';
import { LoadingView } from '@/ui/LoadingView';
import type { DocFolder } from '../lists/DocFolder';
import { DocFolderListView } from '../lists/DocFolderListView';
import { projectStore } from '../lists/projectStore';
import { DocErrorView } from './DocErrorView';
import { findDocModule } from './findDocModule';

interface Props {
  navigation: Navigation;
  route: { key: string; params?: { menuId?: Id } };
}

interface State {
  folder: DocFolder | null;
  error: unknown;
}

/** The documents of the project, from their root. */
export class DocProjectMainPage extends Component<Props, State> {
  static navigationOptions = { title: '项目文档' };

  state: State = { folder: null, error: null };
  private hasLeft = false;

  componentDidMount() {
    this.fetchData();
  }

  componentWillUnmount() {
    this.hasLeft = true;
  }

  private async loadRoot(): Promise<DocFolder> {
    const { menuId } = this.props.route.params ?? {};
    const { moduleCode, baseUrl = docTypeToBaseUrl(DOCTYPE_DOC) } = findDocModule(menuId);
    const project = storage.loadProject();
    const [version] = await getDocsVersions(project, baseUrl);
    const containerId = version?.versionId ?? 0;
    const { fileId = 0, userPrivilege = {} } = await getDocsRoot(project, containerId, baseUrl);
    const root = { fileId, userPrivilege, rootFileId: fileId, rootUserPrivilege: userPrivilege };
    return { title: '项目文档', containerId, ...root, docType: DOCTYPE_DOC, baseUrl, moduleCode };
  }

  private fetchData = async () => {
    try {
      const folder = await this.loadRoot();
      if (!this.hasLeft) this.setState({ folder, error: null });
    } catch (error) {
      if (!this.hasLeft) this.setState({ error });
    }
  };

  render() {
    const { navigation, route } = this.props;
    const { folder, error } = this.state;
    if (error) return <DocErrorView error={error} onPress={this.fetchData} />;
    if (!folder) return <LoadingView />;
    return (
      <DocFolderListView navigation={navigation} pageKey={route.key} folder={folder} store={projectStore} />
    );
  }
}
