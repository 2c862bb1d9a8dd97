/*
 * Lets the user walk through folders with files in hand and put them down in one. Opening a folder
 * passes the carried files on to the next page with a higher step count. The bar at the bottom
 * gives up or calls putDown, which leaves the search through stayHere if the files were taken.
 * FolderEntries supplies the list and says when the contents are known.
 */
import { Component, createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import type { DocFileItem } from '@/services/documents/docsListService';
import { CarryBar } from '../actions/CarryBar';
import { giveUpCarrying, mayEnter, putDown, stayHere } from '../actions/carrying';
import { listAddActions } from '../actions/privileges';
import { runAction } from '../actions/runAction';
import type { CarriedFiles } from './DocFolder';
import type { EntryHandlers } from './Entry';
import { FolderEntries } from './FolderEntries';
import { carryHeader } from './folderHeader';
import { showHeader } from './headers';
import { type FolderViewProps, openFolder, toFolder } from './openFolder';

interface Props extends FolderViewProps {
  carried: CarriedFiles;
  /** The files lie where the user wanted them, or he has put others down meanwhile. */
  onCarried(): void;
}

/** A folder in which the user looks for a place for files. */
export class DocPlaceListView extends Component<Props, { isKnown: boolean }> {
  /**
   * Until the contents are known the bar gets no onPutDown; a report of null takes it away again.
   */
  state = { isKnown: false };
  private entries = createRef<FolderEntries>();

  /**
   * The header is set once, so the offer to add a folder reflects the rights and the connection at
   * mounting.
   */
  componentDidMount() {
    const { navigation, carried } = this.props;
    const mayAdd = OfflineStateUtil.isOnLine() && listAddActions(this.rights, false).includes('newfolder');
    showHeader(navigation, carryHeader(navigation, carried, mayAdd ? this.addFolder : undefined));
  }

  private get rights() {
    const { folder, store } = this.props;
    return store.processUserPrivilege(folder.userPrivilege, folder);
  }

  /**
   * Refreshes whatever the outcome, as the result of runAction is not looked at.
   */
  private addFolder = async () => {
    const { folder, store } = this.props;
    await runAction('newfolder', [], folder, store.purges);
    this.entries.current?.refresh();
  };

  private putDown = async () => {
    const { navigation, pageKey, folder, carried } = this.props;
    // A copy of the folder in which the processed rights replace the raw ones, so putDown sees the
    // same rights as this page.
    const target = { ...folder, userPrivilege: this.rights };
    // Anything but success keeps the user here, still carrying, free to try again or go elsewhere.
    if (await putDown(carried, target)) stayHere(navigation, carried, folder.hostKey, pageKey);
  };

  /**
   * Files get no handlers, so they are visible but cannot be pressed. Whether a folder may be
   * entered is asked at the press; a refusal does nothing.
   */
  private handlersOf = (item: DocFileItem): EntryHandlers => {
    const { carried } = this.props;
    const open = () => {
      // The count goes into a copy. From a page with steps 1 the next one gets 2, while this page
      // keeps 1 and is still right when the user comes back to it.
      const steps = carried.steps + 1;
      if (mayEnter(carried, item))
        openFolder(this.props, { ...toFolder(item), carried: { ...carried, steps } });
    };
    return item.folder ? { onPress: open } : {};
  };

  render() {
    const { navigation, folder, store, carried, onCarried } = this.props;
    const { isKnown } = this.state;
    return (
      <View style={styles.page}>
        <FolderEntries
          ref={this.entries}
          folder={folder}
          store={store}
          order={folder.order}
          handlersOf={this.handlersOf}
          onItems={items => this.setState({ isKnown: items !== null })}
          onCarried={onCarried}
        />
        <CarryBar
          kind={carried.kind}
          onCancel={() => giveUpCarrying(navigation, carried)}
          onPutDown={isKnown ? this.putDown : undefined}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({ page: { flex: 1 } });
