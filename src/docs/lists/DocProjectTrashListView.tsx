import { Component, createRef } from 'react';
import type { Id } from '@/core/types';
import { Toast } from '@/framework/Toast';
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
import { tellFilesCarried } from '../actions/carrying';
import { DocActionPane } from '../actions/DocActionPane';
import { renderRow } from './entries';
import type { FolderPageProps } from './folderPage';
import { showHeader } from './headers';

const TOAST_SECONDS = 1.5;

/** What was deleted from the project's documents, page by page. */
export class DocProjectTrashListView extends Component<FolderPageProps, { isEmpty: boolean }> {
  static navigationOptions = { title: '回收站' };

  state = { isEmpty: true };
  private list = createRef<PagedDataListBase<DocFileItem>>();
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
    if (page === 0) this.hasGap = false;
    // What follows a destroyed file has moved up, in part onto the page before.
    return { content: await getTrashFiles(this.containerId, this.hasGap ? page : page + 1) };
  };

  private run = async (verb: string, send: () => Promise<unknown>, onDone: () => void) => {
    Toast.loading();
    try {
      await send();
      onDone();
      Toast.success(`${verb}成功`, TOAST_SECONDS);
    } catch {
      Toast.fail(`${verb}失败`, TOAST_SECONDS);
    }
  };

  private keepRows(isKept: (item: DocFileItem) => boolean) {
    this.hasGap = true;
    this.list.current?.paging.updateRows(rows => rows.filter(isKept));
  }

  private onClear = () => {
    const clear = () =>
      this.run(
        '清空',
        () => clearTrashFileBatch(this.containerId),
        () => this.keepRows(() => false),
      );
    ActionModal.alertConfirm(
      '确定要清空回收站吗？',
      '清空后将彻底删除，无法恢复！',
      {},
      { text: '清空', onPress: clear },
    );
  };

  private doDestroy({ fileId }: DocFileItem) {
    const destroy = () =>
      this.run(
        '删除',
        () => deleteTrashFileBatch(this.containerId, [fileId]),
        () => this.keepRows(item => item.fileId !== fileId),
      );
    ActionModal.alertConfirm(
      '确定要彻底删除吗？',
      '彻底删除后将无法恢复！',
      {},
      { text: '删除', onPress: destroy },
    );
  }

  private doRecovery({ fileId, parentId }: DocFileItem) {
    const { rootFileId } = this.props.route.params;
    this.run(
      '还原',
      () => recoveryTrashFileBatch(this.containerId, [fileId]),
      () => {
        // Where its folder is gone, a file comes back to the root.
        tellFilesCarried(this.containerId, [parentId, rootFileId]);
        this.list.current?.refresh();
      },
    );
  }

  private renderItem = ({ item }: { item: DocFileItem }) =>
    renderRow({
      item,
      containerId: this.containerId,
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
