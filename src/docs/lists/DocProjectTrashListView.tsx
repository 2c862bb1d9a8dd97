/*
 * Shows a container's deleted files page by page and lets them be restored, destroyed singly or
 * cleared together. Destroying and clearing ask first, then pass the end of runBatch to
 * removeRows, which takes the rows out locally or has the list read again. Removing rows locally
 * shifts the server's pages against the list's, which `hasGap` records for the next fetchData. The
 * rows reported by the list set `isEmpty`, and with it the clear button.
 */
import { Component, createRef } from 'react';
import type { Id } from '@/core/types';
import type { DocFileItem } from '@/services/documents/docsListService';
import {
  clearTrashFileBatch,
  deleteTrashFileBatch,
  getTrashFiles,
  recoveryTrashFileBatch,
} from '@/services/documents/trashService';
import { BarItems } from '@/ui/bars/BarItems';
import { PagedDataListBase } from '@/ui/lists/PagedDataListBase';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { NoDataView } from '@/ui/states/NoDataView';
import { DocActionPane } from '../actions/DocActionPane';
import { type BatchEnd, type BatchTexts, runBatch } from '../actions/runBatch';
import { tellFoldersChanged } from '../folderEvents';
import { renderRow } from './entries';
import type { FolderPageProps } from './folderPage';
import { showHeader } from './headers';

/**
 * With '删除' this gives 正在删除..., 删除成功, 以下数据删除失败 and 删除失败.
 */
const textsOf = (verb: string): BatchTexts => ({
  busy: `正在${verb}...`,
  done: `${verb}成功`,
  refused: `以下数据${verb}失败`,
  failed: `${verb}失败`,
});

/** What was deleted from the project's documents, page by page. */
export class DocProjectTrashListView extends Component<FolderPageProps, { isEmpty: boolean }> {
  static navigationOptions = { title: '回收站' };

  /**
   * True before the first reading, so the header is first set when rows arrive; until then the
   * static title stands.
   */
  state = { isEmpty: true };
  private list = createRef<PagedDataListBase<DocFileItem>>();
  /**
   * Set when rows have been taken out locally, reset when the list starts again from page 0.
   */
  private hasGap = false;

  componentDidUpdate(_props: FolderPageProps, { isEmpty }: { isEmpty: boolean }) {
    if (isEmpty !== this.state.isEmpty) this.showHeader();
  }

  private get containerId(): Id {
    return this.props.route.params.containerId;
  }

  private showHeader() {
    const clear = () => (
      <BarItems>
        <BarItems.RightBarItem text="清空" onPress={this.onClear} />
      </BarItems>
    );
    showHeader(this.props.navigation, {
      title: '回收站',
      headerRight: this.state.isEmpty ? undefined : clear,
    });
  }

  /** The server counts its pages from 1. */
  private fetchData = async (page: number) => {
    // From page 0 on, list and server agree again. Otherwise list page 1 asks for server page 2,
    // but after a gap for server page 1 once more: the answer repeats rows already shown and
    // brings those that moved up.
    if (page === 0) this.hasGap = false;
    // What follows a destroyed file has moved up, in part onto the page before.
    return { content: await getTrashFiles(this.containerId, this.hasGap ? page : page + 1) };
  };

  /** What was done leaves the list at once; whatever else has happened, the server knows. */
  private async removeRows(end: Promise<BatchEnd>, isGone: (item: DocFileItem) => boolean) {
    // With another end it is open which files are gone, so nothing is filtered here.
    if ((await end) !== 'done') return this.list.current?.refresh();
    // Set before the rows change, so that a page asked for because of the shorter list already
    // takes the gap into account.
    this.hasGap = true;
    this.list.current?.paging.updateRows(rows => rows.filter(item => !isGone(item)));
  }

  /** What a colleague has deleted since the list was read may be a mistake that he is about to mend. */
  private clearSeen = async () => {
    const seen = this.list.current?.paging.state.rows ?? [];
    // Without rows Math.max gives -Infinity, so whatever the server then finds counts as new.
    const lastSeen = Math.max(...seen.map(({ createTime }) => createTime));
    // If the latest row seen has time 100, a row of 80 that moved up from the next page passes,
    // while one of 110 stops the clearing before its request is sent. This relies on page 1
    // holding the latest deletions.
    const newest = await getTrashFiles(this.containerId, 1);
    if (newest.some(({ createTime }) => createTime > lastSeen))
      throw new Error('回收站刚有新内容，请核对后再清空');
    return clearTrashFileBatch(this.containerId);
  };

  private onClear = () => {
    // Clearing concerns the whole container, hence no items for the batch and a test that takes
    // out every row.
    const clear = () => this.removeRows(runBatch([], textsOf('清空'), this.clearSeen), () => true);
    ActionModal.alertConfirm(
      '确定要清空回收站吗？',
      '清空后将彻底删除，无法恢复！',
      {},
      { text: '清空', onPress: clear },
    );
  };

  private doDestroy(item: DocFileItem) {
    const destroy = () =>
      this.removeRows(
        runBatch([item], textsOf('删除'), fileIds => deleteTrashFileBatch(this.containerId, fileIds)),
        ({ fileId }) => fileId === item.fileId,
      );
    ActionModal.alertConfirm(
      '确定要彻底删除吗？',
      `${item.name}\n彻底删除后将无法恢复！`,
      {},
      { text: '删除', onPress: destroy },
    );
  }

  /**
   * The outcome of the batch is not looked at: the folders are told and the list is read again in
   * either case.
   */
  private async doRecovery(item: DocFileItem) {
    const { rootFileId } = this.props.route.params;
    await runBatch([item], textsOf('还原'), fileIds => recoveryTrashFileBatch(this.containerId, fileIds));
    // Where its folder is gone, a file comes back to the root.
    tellFoldersChanged(this.containerId, [item.parentId, rootFileId]);
    // This page does not listen to folder changes itself, so it needs its own call.
    this.list.current?.refresh();
  }

  private renderItem = ({ item }: { item: DocFileItem }) =>
    renderRow({
      item,
      containerId: this.containerId,
      // Without onPress and onSelect a deleted file can be neither opened nor ticked. Every key
      // but 'recovery' leads to destroying, so a further action in the pane needs a branch of its
      // own.
      onMore: () =>
        DocActionPane.show(['recovery', 'destroy'], { title: item.name }, key =>
          key === 'recovery' ? this.doRecovery(item) : this.doDestroy(item),
        ),
    });

  render() {
    return (
      <PagedDataListBase<DocFileItem>
        ref={this.list}
        fetchData={this.fetchData}
        keyOf={({ fileId }) => fileId}
        onChange={({ rows }) => this.setState({ isEmpty: rows.length === 0 })}
        renderItemView={this.renderItem}
        renderEmptyView={() => <NoDataView type={NoDataView.TYPE_NO_DATA_TRASH} />}
      />
    );
  }
}
