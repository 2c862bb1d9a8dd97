import { Component, createRef, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { DocPrivileges } from '@/api/documents';
import { features } from '@/core/features';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import { DocEntry } from '@/services/DocEntry';
import { type DocFileItem, getDocsFilesChildrens } from '@/services/documents/docsListService';
import { showMenu } from '@/ui/bars/showMenu';
import { PagedDataListBase } from '@/ui/lists/PagedDataListBase';
import type { PagingState } from '@/ui/lists/paging';
import { CarryBar } from '../actions/CarryBar';
import { giveUpCarrying, mayEnter, pickUp, putDown, stayHere } from '../actions/carrying';
import { DocActionPane } from '../actions/DocActionPane';
import {
  type ActionKey,
  type CarryKind,
  listAddActions,
  listEntryActions,
  listSelectionActions,
} from '../actions/privileges';
import { runAction } from '../actions/runAction';
import { SelectionBar } from '../actions/SelectionBar';
import { DocTaskStatePaneView } from '../transfer/DocTaskStatePaneView';
import { DocTaskTipView } from '../transfer/DocTaskTipView';
import type { CarriedFiles, DocFolder } from './DocFolder';
import type { DocStore } from './DocStore';
import type { EntryHandlers } from './Entry';
import { renderRow, renderTile } from './entries';
import { browserHeader, carryHeader } from './folderHeader';
import { followFolder } from './followFolder';
import { selectionHeader, showHeader } from './headers';
import { defaultOrder, orderMenu, type SortOrder } from './sortOrder';
import { toggleId } from './toggleId';

interface Props {
  navigation: Navigation;
  /** The page in the stack. */
  pageKey: string;
  folder: DocFolder;
  store: DocStore;
  /** Takes the place of the folder's name. */
  renderTitle?(): ReactNode;
}

interface State {
  order: SortOrder;
  /** Nothing until the first answer. */
  items: DocFileItem[] | null;
  isEdit: boolean;
  selectedIds: Id[];
  carried: CarriedFiles | null;
}

const device = { keepsFiles: platform.os !== 'web' };
const BROWSING = { isEdit: false, selectedIds: [], carried: null };

/** One folder of the document store: to look around, to select files, or to find a place for some. */
export class DocFolderListView extends Component<Props, State> {
  state: State = {
    ...BROWSING,
    items: null,
    carried: this.props.folder.carried ?? null,
    order: this.props.folder.order ?? defaultOrder,
  };
  private list = createRef<PagedDataListBase<DocFileItem>>();
  private stopFollowing: (() => void) | null = null;

  componentDidMount() {
    this.showHeader();
    this.stopFollowing = followFolder(this.props.folder, {
      onCarried: this.stopEdit,
      onChanged: this.refresh,
    });
  }

  componentDidUpdate(_props: Props, state: State) {
    // Only then: a new header draws the page again.
    if (state !== this.state) this.showHeader();
  }

  componentWillUnmount() {
    this.stopFollowing?.();
  }

  private get rights(): DocPrivileges {
    const { folder, store } = this.props;
    return store.processUserPrivilege(folder.userPrivilege, folder);
  }

  private rightsOf = (item: DocFileItem): DocPrivileges => {
    const { folder, store } = this.props;
    return item.folder ? store.processUserPrivilege(item.userPrivilege ?? {}, folder) : this.rights;
  };

  private get selectedItems(): DocFileItem[] {
    const { items, selectedIds } = this.state;
    return (items ?? []).filter(({ fileId }) => selectedIds.includes(fileId));
  }

  private get addActions(): ActionKey[] {
    return OfflineStateUtil.isOnLine() ? listAddActions(this.rights, platform.os !== 'ios') : [];
  }

  private fetchData = async () => {
    const { containerId: versionId, fileId, baseUrl, docType } = this.props.folder;
    const { orderType: orderByType, orderDirection: order } = this.state.order;
    const place = { project: storage.loadProject(), versionId, fileId, baseUrl, docType };
    return { content: await getDocsFilesChildrens({ ...place, orderByType, order }), last: true };
  };

  private onChange = ({ rows, loading, failed }: PagingState<DocFileItem>) => {
    const isKnown = loading !== 'start' && failed !== 'start';
    this.setState({ items: isKnown ? rows : null });
  };

  private refresh = () => this.list.current?.refresh();

  private stopEdit = () => this.setState(BROWSING);
  private selectAll = () =>
    this.setState(({ items }) => ({ selectedIds: (items ?? []).map(({ fileId }) => fileId) }));

  private select = ({ fileId }: DocFileItem) =>
    this.setState(({ selectedIds }) => ({ selectedIds: toggleId(selectedIds, fileId) }));

  private showHeader() {
    const { navigation, folder, renderTitle } = this.props;
    const { isEdit, carried } = this.state;
    const { addActions } = this;
    const addFolder = addActions.includes('newfolder') ? () => this.act('newfolder') : undefined;
    const openPane = () => DocActionPane.showAdd(addActions, key => this.act(key));
    const onAdd = addActions.length > 0 ? openPane : undefined;
    if (isEdit)
      showHeader(navigation, selectionHeader(this.selectedItems.length, this.selectAll, this.stopEdit));
    else if (carried) showHeader(navigation, carryHeader(navigation, carried, addFolder));
    else
      showHeader(
        navigation,
        browserHeader({ navigation, folder, renderTitle, onAdd, onMenu: this.openMenu }),
      );
  }

  private openMenu = (button: Parameters<typeof showMenu>[0]) => {
    const { navigation, folder, store } = this.props;
    const select = { text: '选择...', onPress: () => this.setState({ isEdit: true }) };
    showMenu(button, [
      ...(features.hasDocExtMenus() && OfflineStateUtil.isOnLine() ? [select] : []),
      ...orderMenu(this.state.order, order => this.setState({ order }, this.refresh)),
      ...store.extendMenuItems(navigation, folder),
    ]);
  };

  private act = async (key: ActionKey, items: DocFileItem[] = []) => {
    if (key === 'copyto') return this.pickUp('copy', items);
    if (key === 'moveto') return this.pickUp('move', items);
    const { folder, store } = this.props;
    const outcome = await runAction(key, items, folder, store.purges);
    if (outcome !== 'same' && !this.state.carried) this.stopEdit();
    if (outcome === 'changed') this.refresh();
  };

  /** The search for a place begins at the root. */
  private async pickUp(kind: CarryKind, chosen: DocFileItem[]) {
    const { rootFileId, rootUserPrivilege, fileId: fromId } = this.props.folder;
    const items = await pickUp(kind, chosen, this.rightsOf);
    if (items.length === 0) return;
    const root = { fileId: rootFileId, userPrivilege: rootUserPrivilege };
    this.open({ ...root, title: undefined, carried: { kind, items, fromId, steps: 0 } });
  }

  private putDown = async () => {
    const { navigation, pageKey, folder } = this.props;
    const { carried, items } = this.state;
    if (!carried || !items) return;
    const target = { ...folder, userPrivilege: this.rights };
    if (await putDown(carried, target, items)) stayHere(navigation, carried, folder.hostKey, pageKey);
  };

  private open(changes: Partial<DocFolder>) {
    const { navigation, pageKey, folder, store } = this.props;
    const { hostKey = pageKey } = folder;
    storage.pushNext(navigation, store.page, { ...folder, order: this.state.order, hostKey, ...changes });
  }

  private openFolder = (item: DocFileItem) => {
    const { carried } = this.state;
    if (carried && !mayEnter(carried, item)) return;
    this.open({
      title: item.name,
      fileId: item.fileId,
      userPrivilege: item.userPrivilege ?? {},
      carried: carried ? { ...carried, steps: carried.steps + 1 } : undefined,
    });
  };

  private openerOf({ fileId, name, length: size, versionIndex }: DocFileItem) {
    const { containerId, moduleCode, baseUrl } = this.props.folder;
    const place = { containerId, moduleCode, baseUrl, userPrivilege: this.rights };
    return () =>
      DocEntry.docFilePreview(this.props.navigation, { ...place, fileId, name, size, versionIndex });
  }

  private handlersOf(item: DocFileItem): EntryHandlers {
    const { isEdit, carried } = this.state;
    const select = () => this.select(item);
    if (isEdit) return { onPress: select, onSelect: select };
    const onPress = item.folder ? () => this.openFolder(item) : this.openerOf(item);
    if (carried) return item.folder ? { onPress } : {};
    const isReadOnly = this.props.folder.isReadOnly || !OfflineStateUtil.isOnLine();
    const keys = isReadOnly ? [] : listEntryActions(item, this.rightsOf(item), device);
    const onMore = () => DocActionPane.show(keys, { title: item.name }, key => this.act(key, [item]));
    return { onPress, onMore: keys.length > 0 ? onMore : undefined };
  }

  private renderItem = ({ item }: { item: DocFileItem }) => {
    const { folder, store } = this.props;
    const selected = this.state.selectedIds.includes(item.fileId);
    const entry = { item, selected, containerId: folder.containerId, ...this.handlersOf(item) };
    return store.hasTiles(folder) ? renderTile(entry) : renderRow(entry);
  };

  private renderToolbar() {
    const { isEdit, carried, items } = this.state;
    if (carried)
      return (
        <CarryBar
          kind={carried.kind}
          onCancel={() => giveUpCarrying(this.props.navigation, carried)}
          onPutDown={items ? this.putDown : undefined}
        />
      );
    if (!isEdit) return <DocTaskTipView />;
    const selected = this.selectedItems;
    return (
      <SelectionBar
        count={selected.length}
        actions={listSelectionActions(selected, this.rights, this.rightsOf, device)}
        onAction={key => this.act(key, selected)}
      />
    );
  }

  render() {
    const { folder, store } = this.props;
    const hasTiles = store.hasTiles(folder);
    return (
      <View style={styles.page}>
        {!folder.hostKey && !this.state.isEdit && <DocTaskStatePaneView />}
        <PagedDataListBase<DocFileItem>
          ref={this.list}
          fetchData={this.fetchData}
          keyOf={({ fileId }) => fileId}
          onChange={this.onChange}
          numColumns={hasTiles ? 2 : 1}
          renderItemView={this.renderItem}
          renderSeparatorView={hasTiles ? () => null : undefined}
          renderEmptyView={() => store.renderEmptyView(folder)}
          extraData={this.state}
        />
        {this.renderToolbar()}
      </View>
    );
  }
}

const styles = StyleSheet.create({ page: { flex: 1 } });
