import { Component } from 'react';
import type { Navigation } from '@/core/Navigation';
import type { DocFolder } from './DocFolder';
import { DocFolderListView } from './DocFolderListView';
import type { DocStore } from './DocStore';
import { designStore } from './designStore';
import { projectStore } from './projectStore';

export interface FolderPageProps {
  navigation: Navigation;
  route: { key: string; params: DocFolder };
}

/** The page on which the folders of a store open. */
const folderPage = (store: DocStore) =>
  class FolderPage extends Component<FolderPageProps> {
    static navigationOptions = ({ route }: FolderPageProps) => ({ title: route.params.title });

    render() {
      const { navigation, route } = this.props;
      return (
        <DocFolderListView navigation={navigation} pageKey={route.key} folder={route.params} store={store} />
      );
    }
  };

export const DocProjectFileListView = folderPage(projectStore);
export const DocFileListView = folderPage(designStore);
