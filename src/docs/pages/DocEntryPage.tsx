/*
 * Shows the files of one version and lets the title switch to another. fetchData settles the list
 * of versions and goes on to fetchDocRoot, which turns the chosen one into the folder that
 * DocFolderListView needs; switchTo enters at that second step. The title is drawn from the state
 * but belongs to the navigation, so it must be set again after each change of version.
 */
import { Component } from 'react';
import type { DocVersion } from '@/api/documents';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { DOCTYPE_MODEL } from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import { getDocsRoot, getDocsVersions } from '@/services/documents/docsRootService';
import { LoadingView } from '@/ui/states/LoadingView';
import { NoDataView } from '@/ui/states/NoDataView';
import type { DocFolder } from '../lists/DocFolder';
import { DocFolderListView } from '../lists/DocFolderListView';
import { designStore } from '../lists/designStore';
import { showHeader } from '../lists/headers';
import { DocErrorView } from './DocErrorView';
import type { DocModule } from './findDocModule';
import { TitleDropdown } from './TitleDropdown';

interface Props {
  navigation: Navigation;
  route: {
    key: string;
    params: { item: DocModule & { dataList?: DocVersion[] | null; versionItem?: DocVersion } };
  };
}

interface State {
  versions: DocVersion[];
  selectedIndex: number;
  /** The root of the version on show. */
  folder: DocFolder | null;
  error: unknown;
  isLoading: boolean;
}

/** The files of one version of a store; its title leads to the other versions. */
export class DocEntryPage extends Component<Props, State> {
  static navigationOptions = { title: '模型' };

  state: State = { versions: [], selectedIndex: 0, folder: null, error: null, isLoading: true };
  /** Counts the versions asked for: only the last one's answer is wanted. */
  private load = 0;

  componentDidMount() {
    this.fetchData();
  }

  componentWillUnmount() {
    // Makes a root that is still on its way look outdated, so its answer no longer touches the
    // state.
    this.load += 1;
  }

  private get baseUrl(): string {
    // Used for the versions and for their roots alike, so both are asked of the same store.
    return this.props.route.params.item.baseUrl ?? storage.docBaseUrl(DOCTYPE_MODEL);
  }

  private fetchData = async () => {
    const { dataList, versionItem } = this.props.route.params.item;
    this.setState({ isLoading: true, error: null });
    try {
      // A list from the route is taken as it stands, as VersionList has already turned it round.
      // One fetched here is copied first, because reverse works in place and would change the
      // service's array.
      const versions = dataList?.length
        ? dataList
        : [...(await getDocsVersions(storage.loadProject(), this.baseUrl))].reverse();
      // If none matches, findIndex gives -1 and Math.max makes it 0, the first of the list.
      const index = versions.findIndex(({ versionId }) => isSameId(versionId, versionItem?.versionId));
      // The versions are handed to fetchDocRoot as well, since this.state may not hold them yet
      // when it reads them.
      this.setState({ versions });
      if (versions.length > 0) await this.fetchDocRoot(Math.max(index, 0), versions);
      else this.setState({ isLoading: false });
    } catch (error) {
      ConsoleUtil.reportFault(error);
      this.setState({ error, isLoading: false });
    }
  };

  private async fetchDocRoot(selectedIndex: number, versions = this.state.versions) {
    this.load += 1;
    // The number is kept for comparison after the wait. If request 1 is followed by request 2,
    // this.load is 2 when the first answer comes, and 1 is dropped whether it failed or not.
    const { load, baseUrl } = this;
    const { versionId: containerId, released } = versions[selectedIndex];
    // Only a page without files shows the loading view; otherwise the old ones stay. The title is
    // set in the callback, when the state already has the new index.
    this.setState(({ folder }) => ({ selectedIndex, error: null, isLoading: !folder }), this.showTitle);
    try {
      const { fileId = 0, userPrivilege = {} } = await getDocsRoot(
        storage.loadProject(),
        containerId,
        baseUrl,
      );
      const { moduleCode, docType } = this.props.route.params.item;
      // The page starts at the top, so the folder and its root are the same file with the same
      // rights.
      const root = { fileId, userPrivilege, rootFileId: fileId, rootUserPrivilege: userPrivilege };
      const folder = { ...root, containerId, released, docType, baseUrl, moduleCode };
      if (load === this.load) this.setState({ folder, error: null, isLoading: false });
    } catch (error) {
      ConsoleUtil.reportFault(error);
      // Without its folder the page has to set its header anew, hence showTitle once more.
      if (load === this.load) this.setState({ error, folder: null, isLoading: false }, this.showTitle);
    }
  }

  /** The files of the last version stay until those of the next are there. */
  private switchTo = async (index: number) => {
    Toast.loading();
    // fetchDocRoot deals with its failures itself, so the toast goes away after those too.
    await this.fetchDocRoot(index);
    Toast.hide();
  };

  private showTitle = () => {
    // While there is no folder the page sets up the header itself. Once the list is there, only
    // the title is replaced.
    if (!this.state.folder) showHeader(this.props.navigation, { headerTitle: this.renderTitle });
    else this.props.navigation.setOptions({ headerTitle: this.renderTitle });
  };

  private renderTitle = () => {
    const { versions, selectedIndex } = this.state;
    // A sealed version carries its mark in the text: "V3" becomes "V3(封版)".
    const texts = versions.map(({ versionName, released }) => versionName + (released ? '(封版)' : ''));
    return <TitleDropdown texts={texts} selectedIndex={selectedIndex} onSelected={this.switchTo} />;
  };

  render() {
    const { navigation, route } = this.props;
    const { versions, selectedIndex, folder, error, isLoading } = this.state;
    // With the versions at hand only the root of the chosen one is asked for again; without them
    // everything starts over.
    const retry = versions.length > 0 ? () => this.switchTo(selectedIndex) : this.fetchData;
    if (error) return <DocErrorView error={error} onPress={retry} />;
    if (isLoading) return <LoadingView />;
    // Neither failed nor loading, yet no folder: this is left only for an empty list of versions.
    if (!folder) return <NoDataView text="您没有浏览权限，请联系管理员进行授权" />;
    return (
      <DocFolderListView
        key={folder.containerId}
        navigation={navigation}
        pageKey={route.key}
        folder={folder}
        store={designStore}
        renderTitle={this.renderTitle}
      />
    );
  }
}
