/*
 * Shows the contents of a folder in two modes, browsing and selecting. FolderEntries loads the
 * entries and reports them through onItems; this component keeps them in its state and derives
 * from them the header, the handlers of each entry and the selection bar. Chosen actions come
 * together in act, which runs them and refreshes the entries, or hands files to pickUp to be
 * copied or moved. The header lives outside render, so it is set again after each change of state.
 */
import { Component, createRef, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { DocPrivileges } from '@/api/documents';
import { features } from '@/core/features';
import type { Id } from '@/core/types';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import { DocEntry } from '@/services/DocEntry';
import type { DocFileItem } from '@/services/documents/docsListService';
import { showMenu } from '@/ui/bars/showMenu';
import { pickUp } from '../actions/carrying';
import { DocActionPane } from '../actions/DocActionPane';
import {
  type ActionKey,
  type CarryKind,
  listAddActions,
  listEntryActions,
  listSelectionActions,
  rightsOnFile,
} from '../actions/privileges';
import { runAction } from '../actions/runAction';
import { SelectionBar } from '../actions/SelectionBar';
import { DocTaskStatePaneView } from '../transfer/DocTaskStatePaneView';
import { DocTaskTipView } from '../transfer/DocTaskTipView';
import type { EntryHandlers } from './Entry';
import { FolderEntries } from './FolderEntries';
import { browserHeader } from './folderHeader';
import { selectionHeader, showHeader } from './headers';
import { type FolderViewProps, openFolder, toFolder } from './openFolder';
import { defaultOrder, orderMenu, type SortOrder } from './sortOrder';
import { toggleId } from './toggleId';

interface Props extends FolderViewProps {
  /** Takes the place of the folder's name. */
  renderTitle?(): ReactNode;
}

interface State {
  order: SortOrder;
  /** Nothing while it is not known what lies in the folder. */
  items: DocFileItem[] | null;
  /**
   * Makes the header read-only, as if the folder had been opened just for looking.
   */
  isRefused: boolean;
  isEdit: boolean;
  /**
   * Ids rather than items, so that a reloaded list does not leave old objects behind in the
   * selection.
   */
  selectedIds: Id[];
}

/**
 * The actions offered for files depend on this; in a browser it is false.
 */
const device = { keepsFiles: platform.os !== 'web' };
/**
 * Both fields go together: leaving the selection mode also forgets the marks, so the next
 * selection starts empty.
 */
const BROWSING = { isEdit: false, selectedIds: [] };

/** One folder of the document store: to look around, and to do something with its files. */
export class DocFolderListView extends Component<Props, State> {
  /**
   * The order comes from the page before, if it passed one, and is kept here from then on.
   */
  state: State = {
    ...BROWSING,
    items: null,
    isRefused: false,
    order: this.props.folder.order ?? defaultOrder,
  };
  private entries = createRef<FolderEntries>();

  componentDidMount() {
    this.showHeader();
  }

  /**
   * New props alone keep the same state object, so they do not set the header.
   */
  componentDidUpdate(_props: Props, state: State) {
    // Only then: a new header draws the page again.
    if (state !== this.state) this.showHeader();
  }

  /**
   * The folder's rights after the store has had its say. Use these rather than
   * folder.userPrivilege, which is the raw value.
   */
  private get rights(): DocPrivileges {
    const { folder, store } = this.props;
    return store.processUserPrivilege(folder.userPrivilege, folder);
  }

  /**
   * A folder brings its own rights, and has none to start from if they are missing; a file's are
   * worked out from those of the folder it lies in. The store then processes either.
   */
  private rightsOf = (item: DocFileItem): DocPrivileges => {
    const { folder, store } = this.props;
    const rights = item.folder ? (item.userPrivilege ?? {}) : rightsOnFile(folder.userPrivilege, item);
    return store.processUserPrivilege(rights, folder);
  };

  /**
   * Goes by the entries present now: with ids 3 and 7 marked and entries 3 and 5 loaded, the
   * result is entry 3 alone, and the count in the header is 1. The order is that of the list, not
   * that of the marking.
   */
  private get selectedItems(): DocFileItem[] {
    const { items, selectedIds } = this.state;
    return (items ?? []).filter(({ fileId }) => selectedIds.includes(fileId));
  }

  private stopEdit = () => this.setState(BROWSING);
  /**
   * Works on the newest state, and selects nothing while the entries are unknown.
   */
  private selectAll = () =>
    this.setState(({ items }) => ({ selectedIds: (items ?? []).map(({ fileId }) => fileId) }));

  private select = ({ fileId }: DocFileItem) =>
    this.setState(({ selectedIds }) => ({ selectedIds: toggleId(selectedIds, fileId) }));

  private showHeader() {
    const { navigation, folder, renderTitle } = this.props;
    const { isEdit, isRefused } = this.state;
    if (isEdit)
      return showHeader(
        navigation,
        selectionHeader(this.selectedItems.length, this.selectAll, this.stopEdit),
      );
    // The props stay as they are; the header receives a copy of the folder with this value.
    const isReadOnly = folder.isReadOnly || isRefused;
    const browser = { navigation, folder: { ...folder, isReadOnly }, renderTitle, onAdd: this.findAdd() };
    showHeader(navigation, browserHeader({ ...browser, onMenu: this.openMenu }));
  }

  /** What is added could clash with a name that is not known yet. */
  private findAdd() {
    const { items } = this.state;
    // The connection is looked at when the header is set, not when the button is pressed.
    const actions = OfflineStateUtil.isOnLine() ? listAddActions(this.rights, platform.os !== 'ios') : [];
    if (!items || actions.length === 0) return undefined;
    // For adding, act receives everything that lies in the folder, whereas its other callers pass
    // the entries to be acted on.
    return () => DocActionPane.showAdd(actions, key => this.act(key, items));
  }

  /**
   * Without a connection the menu offers no selecting, but still the order and whatever the store
   * adds.
   */
  private openMenu = (button: Parameters<typeof showMenu>[0]) => {
    const { navigation, folder, store } = this.props;
    const select = { text: '选择...', onPress: () => this.setState({ isEdit: true }) };
    showMenu(button, [
      ...(features.hasDocExtMenus() && OfflineStateUtil.isOnLine() ? [select] : []),
      ...orderMenu(this.state.order, order => this.setState({ order })),
      ...store.extendMenuItems(navigation, folder),
    ]);
  };

  /**
   * The two results are independent: isDone ends the selection, isChanged reloads the entries.
   * Copying and moving return before that, so the selection stays until FolderEntries calls
   * onCarried.
   */
  private act = async (key: ActionKey, items: DocFileItem[]) => {
    if (key === 'copyto') return this.pickUp('copy', items);
    if (key === 'moveto') return this.pickUp('move', items);
    const { folder, store } = this.props;
    const { isChanged, isDone } = await runAction(key, items, folder, store.purges);
    if (isDone) this.stopEdit();
    if (isChanged) this.entries.current?.refresh();
  };

  /** The search for a place begins at the root. */
  private async pickUp(kind: CarryKind, chosen: DocFileItem[]) {
    const { rootFileId, rootUserPrivilege, fileId: fromId } = this.props.folder;
    // This calls the imported function, not the method of the same name. It gets rightsOf to judge
    // each entry, and an empty result ends the matter without opening a page.
    const items = await pickUp(kind, chosen, this.rightsOf);
    if (items.length === 0) return;
    // The title is named on purpose: when objects are spread, an explicit undefined overwrites a
    // title, while a missing key would leave the old one.
    const root = { title: undefined, fileId: rootFileId, userPrivilege: rootUserPrivilege };
    // The root counts as step 0, and DocPlaceListView adds one for each folder opened from there;
    // two folders down, steps is 2.
    this.open({ ...root, carried: { kind, items, fromId, steps: 0 } });
  }

  /**
   * The current order goes along, unless the caller brings one of its own.
   */
  private open = (other: Parameters<typeof openFolder>[1]) =>
    openFolder(this.props, { order: this.state.order, ...other });

  /**
   * The preview gets the folder's processed rights, and the entry's length under the name size.
   */
  private openFile({ fileId, name, length: size, versionIndex }: DocFileItem) {
    const { containerId, moduleCode, baseUrl } = this.props.folder;
    const place = { containerId, moduleCode, baseUrl, userPrivilege: this.rights };
    DocEntry.docFilePreview(this.props.navigation, { ...place, fileId, name, size, versionIndex });
  }

  /**
   * While selecting, a press and the mark do the same, so nothing opens by accident and there is
   * no menu. Otherwise a read-only folder or a lost connection leaves no actions, and with them
   * the menu button goes; opening still works.
   */
  private handlersOf = (item: DocFileItem): EntryHandlers => {
    const select = () => this.select(item);
    if (this.state.isEdit) return { onPress: select, onSelect: select };
    const isReadOnly = this.props.folder.isReadOnly || !OfflineStateUtil.isOnLine();
    const keys = isReadOnly ? [] : listEntryActions(item, this.rightsOf(item), device);
    const onMore = () => DocActionPane.show(keys, { title: item.name }, key => this.act(key, [item]));
    return {
      onPress: () => (item.folder ? this.open(toFolder(item)) : this.openFile(item)),
      onMore: keys.length > 0 ? onMore : undefined,
    };
  };

  /**
   * The task pane appears where the folder names no hostKey, and not while selecting. The
   * selection bar receives the rights of the folder as well as rightsOf, for the single entries.
   */
  render() {
    const { navigation, folder, store } = this.props;
    const { isEdit, order, selectedIds } = this.state;
    const selected = this.selectedItems;
    return (
      <View style={styles.page}>
        {!folder.hostKey && !isEdit && <DocTaskStatePaneView />}
        <View style={styles.page}>
          <FolderEntries
            ref={this.entries}
            folder={folder}
            store={store}
            order={order}
            selectedIds={selectedIds}
            handlersOf={this.handlersOf}
            onItems={items => this.setState({ items })}
            onCarried={this.stopEdit}
            onRefused={() => this.setState({ isRefused: true })}
          />
          {!isEdit && <DocTaskTipView navigation={navigation} />}
        </View>
        {isEdit && (
          <SelectionBar
            count={selected.length}
            actions={listSelectionActions(selected, this.rights, this.rightsOf, device)}
            onAction={key => this.act(key, selected)}
          />
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({ page: { flex: 1 } });
