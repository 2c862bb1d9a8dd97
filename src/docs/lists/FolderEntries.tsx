import { Component, createRef } from 'react';
import type { RequestOptions } from '@/core/http';
import { isSameId } from '@/core/isSameId';
import type { Id } from '@/core/types';
import { describeLoadFailure } from '@/forms/describeLoadFailure';
import { CONVERT_STATUS_REFRESH_INTERVAL } from '@/framework/constants';
import { type DocFileItem, isConverting, isShown } from '@/services/documents/docsListService';
import { PagedDataListBase } from '@/ui/lists/PagedDataListBase';
import type { PagingState } from '@/ui/lists/paging';
import { NoDataView } from '@/ui/states/NoDataView';
import { tellFoldersChanged } from '../folderEvents';
import type { DocFolder } from './DocFolder';
import type { DocStore } from './DocStore';
import type { EntryHandlers } from './Entry';
import { renderRow, renderTile } from './entries';
import { followFolder } from './followFolder';
import { readFolder } from './readFolder';
import type { SortOrder } from './sortOrder';

interface Props {
  folder: DocFolder;
  store: DocStore;
  order?: SortOrder;
  selectedIds?: Id[];
  handlersOf(item: DocFileItem): EntryHandlers;
  /** Nothing while it is not known what lies in the folder. */
  onItems(items: DocFileItem[] | null): void;
  /** Files of the version have found their new place. */
  onCarried(): void;
  /** There is no such folder for the user. */
  onRefused?(): void;
}

/** What lies in a folder, kept up to date while others change it. */
export class FolderEntries extends Component<Props, { refusal: string }> {
  state = { refusal: '' };
  private list = createRef<PagedDataListBase<DocFileItem>>();
  private stopFollowing: (() => void) | null = null;
  private nextLook: ReturnType<typeof setTimeout> | undefined;

  componentDidMount() {
    const { folder, onCarried } = this.props;
    this.stopFollowing = followFolder(folder, { onCarried, onChanged: this.refresh });
  }

  componentDidUpdate({ order }: Props) {
    if (order !== this.props.order) this.refresh();
  }

  componentWillUnmount() {
    this.stopFollowing?.();
    this.stopFollowing = null;
    clearTimeout(this.nextLook);
  }

  refresh = (): void => this.list.current?.refresh();

  private read = (options?: RequestOptions) =>
    readFolder({ ...this.props.folder, order: this.props.order }, options);

  /**
   * The server makes some files ready first: the list has them soon after they can be shown. What takes long, or never
   * ends, is looked for ever less often, since the whole folder is read each time.
   */
  private waitFor(items: DocFileItem[], waitMs = CONVERT_STATUS_REFRESH_INTERVAL) {
    clearTimeout(this.nextLook);
    if (!this.stopFollowing || items.length === 0) return;
    this.nextLook = setTimeout(async () => {
      const newest = await this.read({ slient: true }).catch(() => items);
      const isReady = (item: DocFileItem) =>
        !newest.some(other => isConverting(other) && isSameId(other.fileId, item.fileId));
      if (items.some(isReady)) this.refresh();
      else this.waitFor(items, waitMs * 1.5);
    }, waitMs);
  }

  private fetchData = async () => {
    try {
      const found = await this.read();
      this.waitFor(found.filter(isConverting));
      return { content: found.filter(isShown), last: true };
    } catch (error) {
      const { text, canRetry } = await describeLoadFailure(error);
      if (!canRetry) this.setState({ refusal: text }, this.onRefused);
      throw error;
    }
  };

  /** Somebody has deleted the folder, and the lists that lead here still have it. */
  private onRefused = () => {
    this.props.onRefused?.();
    tellFoldersChanged(this.props.folder.containerId);
  };

  private onChange = ({ rows, loading, failed }: PagingState<DocFileItem>) => {
    const isKnown = loading !== 'start' && failed !== 'start';
    this.props.onItems(isKnown ? rows : null);
  };

  private renderItem = ({ item }: { item: DocFileItem }) => {
    const { folder, store, selectedIds = [], handlersOf } = this.props;
    const selected = selectedIds.includes(item.fileId);
    const entry = { item, selected, containerId: folder.containerId, ...handlersOf(item) };
    return store.hasTiles(folder) ? renderTile(entry) : renderRow(entry);
  };

  render() {
    const { folder, store } = this.props;
    const { refusal } = this.state;
    const hasTiles = store.hasTiles(folder);
    if (refusal) return <NoDataView text={refusal} />;
    return (
      <PagedDataListBase<DocFileItem>
        ref={this.list}
        fetchData={this.fetchData}
        keyOf={({ fileId }) => fileId}
        onChange={this.onChange}
        numColumns={hasTiles ? 2 : 1}
        renderItemView={this.renderItem}
        renderSeparatorView={hasTiles ? () => null : undefined}
        renderEmptyView={() => store.renderEmptyView(folder)}
        extraData={this.props}
      />
    );
  }
}
