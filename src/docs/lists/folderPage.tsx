/*
 * Makes a page component for each store and switches it between two views of the same folder.
 * While the state holds carried files, the view for choosing a place is shown; when they are put
 * down, the ordinary list takes over on the same page.
 */
import { Component } from 'react';
import type { Navigation } from '@/core/Navigation';
import type { DocFolder } from './DocFolder';
import { DocFolderListView } from './DocFolderListView';
import { DocPlaceListView } from './DocPlaceListView';
import type { DocStore } from './DocStore';
import { designStore } from './designStore';
import { projectStore } from './projectStore';

export interface FolderPageProps {
  navigation: Navigation;
  route: { key: string; params: DocFolder };
}

/**
 * The page on which the folders of a store open. Where files have been put down, the user goes on looking around.
 */
const folderPage = (store: DocStore) =>
  class FolderPage extends Component<FolderPageProps, Pick<DocFolder, 'carried'>> {
    static navigationOptions = ({ route }: FolderPageProps) => ({ title: route.params.title });

    /**
     * Read from the route once. The params keep `carried` after the state has dropped it, which is
     * why openFolder clears it for the next page.
     */
    state = { carried: this.props.route.params.carried };

    render() {
      const { navigation, route } = this.props;
      const { carried } = this.state;
      const view = { navigation, pageKey: route.key, folder: route.params, store };
      return carried ? (
        <DocPlaceListView
          {...view}
          carried={carried}
          onCarried={() => this.setState({ carried: undefined })}
        />
      ) : (
        <DocFolderListView {...view} />
      );
    }
  };

/**
 * Each store's `page` has the name of its component here.
 */
export const DocProjectFileListView = folderPage(projectStore);
export const DocFileListView = folderPage(designStore);
