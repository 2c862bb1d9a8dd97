/*
 * Finds the root folder of the project's documents and shows it as a list. fetchData goes from the
 * menu to its module, from there to the versions and then to the root, each step needing the one
 * before. Loaded gets it together with renderRoot for the folder and describeDocFailure for an
 * error.
 */
import { Component } from 'react';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { DOCTYPE_DOC, docTypeToBaseUrl } from '@/framework/constants';
import { getDocsRoot, getDocsVersions } from '@/services/documents/docsRootService';
import { Loaded } from '@/ui/states/Loaded';
import type { DocFolder } from '../lists/DocFolder';
import { DocFolderListView } from '../lists/DocFolderListView';
import { projectStore } from '../lists/projectStore';
import { describeDocFailure } from './DocErrorView';
import { findDocModule } from './findDocModule';

interface Props {
  navigation: Navigation;
  route: { key: string; params?: { menuId?: Id } };
}

/** The documents of the project, from their root. */
export class DocProjectMainPage extends Component<Props> {
  static navigationOptions = { title: '项目文档' };

  private fetchData = async (): Promise<DocFolder> => {
    const { menuId } = this.props.route.params ?? {};
    // The default takes effect for an empty address as well, because findDocModule turns that into
    // undefined.
    const { moduleCode, baseUrl = docTypeToBaseUrl(DOCTYPE_DOC) } = findDocModule(menuId);
    const project = storage.loadProject();
    // Only the first version counts, in the order in which the service gives them.
    const [version] = await getDocsVersions(project, baseUrl);
    // Without a version the root is still asked for, with 0 as the container.
    const containerId = version?.versionId ?? 0;
    const { fileId = 0, userPrivilege = {} } = await getDocsRoot(project, containerId, baseUrl);
    // The list begins at the top, so the current folder and the root share id and rights.
    const root = { fileId, userPrivilege, rootFileId: fileId, rootUserPrivilege: userPrivilege };
    return { title: '项目文档', containerId, ...root, docType: DOCTYPE_DOC, baseUrl, moduleCode };
  };

  private renderRoot = (folder: DocFolder) => {
    const { navigation, route } = this.props;
    return (
      <DocFolderListView navigation={navigation} pageKey={route.key} folder={folder} store={projectStore} />
    );
  };

  render() {
    return (
      <Loaded
        fetchData={this.fetchData}
        render={this.renderRoot}
        describeFailure={describeDocFailure}
        followsWrites={false}
      />
    );
  }
}
