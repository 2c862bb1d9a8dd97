/*
 * Lists what the user has marked as favourite in one container and lets it be opened or unmarked,
 * singly or as a selection. The paged list owns the rows: it calls fetchData and reports the
 * result through onChange into the state, from which the header's select-all takes its ids. A
 * change of state draws the header anew, so the header follows both the mode and the count.
 * Unmarking goes through cancelFavorites, which has the list read again, as does a folder change
 * announced while the page is mounted.
 */
import { Component, createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { Toast } from '@/framework/Toast';
import { screenChanged } from '@/platform/tapEcho';
import { DocEntry } from '@/services/DocEntry';
import type { DocFileItem } from '@/services/documents/docsListService';
import { cancelFavoritesDocFileBatch, getFavoritesDocFile } from '@/services/documents/favoritesService';
import { BarItems } from '@/ui/bars/BarItems';
import { PagedDataListBase } from '@/ui/lists/PagedDataListBase';
import { NoDataView } from '@/ui/states/NoDataView';
import { DocActionPane } from '../actions/DocActionPane';
import { DocBottomBar } from '../actions/DocBottomBar';
import { describeActionFailure } from '../actions/runBatch';
import { onFoldersChanged } from '../folderEvents';
import { renderRow } from './entries';
import type { FolderPageProps } from './folderPage';
import { selectionHeader, showHeader } from './headers';
import { toggleId } from './toggleId';

interface State {
  items: DocFileItem[];
  isEdit: boolean;
  selectedIds: Id[];
}

/** What the user has marked in the project's documents. */
export class DocProjectFavListView extends Component<FolderPageProps, State> {
  static navigationOptions = { title: '收藏列表' };

  state: State = { items: [], isEdit: false, selectedIds: [] };
  private list = createRef<PagedDataListBase<DocFileItem>>();
  /**
   * Kept from mounting to unmounting, so that folder changes stop reaching a page that is gone.
   */
  private stopFollowing: (() => void) | null = null;

  componentDidMount() {
    this.showHeader();
    // The arguments of the event are ignored: a change in whatever container or folder reads the
    // favourites again.
    this.stopFollowing = onFoldersChanged(() => this.list.current?.refresh());
  }

  componentWillUnmount() {
    this.stopFollowing?.();
  }

  componentDidUpdate(_props: FolderPageProps, state: State) {
    if (state.isEdit !== this.state.isEdit) screenChanged();
    // setState makes a new state object, so this passes over updates that bring new props alone.
    // The header's buttons close over the items of the time they were made; without a new header,
    // select-all would tick the rows of an older list.
    if (state !== this.state) this.showHeader();
  }

  private showHeader() {
    const { items, isEdit, selectedIds } = this.state;
    // Replaces the selection by the ids of the rows last reported by the list, so rows already
    // ticked do not appear twice.
    const selectAll = () => this.setState({ selectedIds: items.map(({ fileId }) => fileId) });
    const startEdit = () => this.setState({ isEdit: true });
    const select = () => (
      <BarItems>
        <BarItems.RightBarItem text="选择" onPress={startEdit} />
      </BarItems>
    );
    const browsing = { title: '收藏列表', headerRight: items.length > 0 ? select : undefined };
    showHeader(
      this.props.navigation,
      isEdit ? selectionHeader(selectedIds.length, selectAll, this.stopEdit) : browsing,
    );
  }

  /**
   * Leaving the mode also empties the selection, so the next one starts with nothing ticked. It is
   * an arrow property because the header calls it without the component.
   */
  private stopEdit = () => this.setState({ isEdit: false, selectedIds: [] });

  /**
   * The service gives the favourites in one piece, hence no page number and `last: true`.
   */
  private fetchData = async () => ({
    content: await getFavoritesDocFile(this.props.route.params.containerId),
    last: true,
  });

  /**
   * The action pane comes here with one id, the bottom bar with the selected ones. After a failure
   * stopEdit is skipped, so the selection stays and the user can try again with the same files.
   */
  private cancelFavorites = async (fileIds: Id[]) => {
    Toast.loading();
    try {
      await cancelFavoritesDocFileBatch(this.props.route.params.containerId, fileIds);
      Toast.hide();
      this.stopEdit();
    } catch (error) {
      Toast.fail(await describeActionFailure(error, '取消收藏失败'), 1.5);
    }
    // Reached after success and failure alike; no row is taken out by hand, the new reading
    // decides what is still shown.
    this.list.current?.refresh();
  };

  /**
   * The updater form builds on the latest selection, so two quick taps do not overwrite each
   * other.
   */
  private select = (fileId: Id) =>
    this.setState(({ selectedIds }) => ({ selectedIds: toggleId(selectedIds, fileId) }));

  /** From here the folders are only for looking. */
  private openFolder({ fileId, name: title, userPrivilege }: DocFileItem) {
    const { navigation, route } = this.props;
    // `isReadOnly` makes browserHeader leave out the add and menu buttons. Missing rights become
    // an empty object, which keeps those in this page's own params from showing through the spread
    // below.
    const folder = { fileId, title, userPrivilege: userPrivilege ?? {}, isReadOnly: true };
    // The folder is spread after the params, since its id, title and rights have to win over those
    // this page was opened with. `hostKey` names this page, and openFolder hands it on to deeper
    // folders.
    storage.pushNext(navigation, 'DocProjectFileListView', {
      ...route.params,
      ...folder,
      hostKey: route.key,
    });
  }

  private openerOf(item: DocFileItem): () => void {
    if (item.folder) return () => this.openFolder(item);
    const { navigation, route } = this.props;
    const { containerId, moduleCode, baseUrl } = route.params;
    const { fileId, name, length: size, versionIndex } = item;
    const file = { containerId, moduleCode, baseUrl, fileId, name, size, versionIndex };
    return () => DocEntry.docFilePreview(navigation, file);
  }

  private renderItem = ({ item }: { item: DocFileItem }) => {
    const { containerId } = this.props.route.params;
    const { isEdit, selectedIds } = this.state;
    const { fileId, name } = item;
    const select = () => this.select(fileId);
    const showActions = () =>
      DocActionPane.show(['favorite-cancel'], { title: name }, () => this.cancelFavorites([fileId]));
    // While selecting, a tap anywhere on the row ticks it and there is no action pane; while
    // browsing, the row opens and has no tick handler.
    const handlers = isEdit
      ? { onPress: select, onSelect: select }
      : { onPress: this.openerOf(item), onMore: showActions };
    return renderRow({ item, containerId, selected: selectedIds.includes(fileId), ...handlers });
  };

  render() {
    const { isEdit, selectedIds } = this.state;
    const cancelSelected = () => this.cancelFavorites(selectedIds);
    return (
      <View style={styles.page}>
        <PagedDataListBase<DocFileItem>
          ref={this.list}
          fetchData={this.fetchData}
          keyOf={({ fileId }) => fileId}
          onChange={({ rows }) => this.setState({ items: rows })}
          renderItemView={this.renderItem}
          renderEmptyView={() => <NoDataView type={NoDataView.TYPE_NO_DATA_FAV} />}
          extraData={this.state}
        />
        {isEdit && (
          <DocBottomBar
            buttons={[
              {
                label: '取消收藏',
                title: '取消收藏',
                icon: 'icon_doc_pane_fav_click',
                onPress: selectedIds.length > 0 ? cancelSelected : undefined,
              },
            ]}
          />
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({ page: { flex: 1 } });
