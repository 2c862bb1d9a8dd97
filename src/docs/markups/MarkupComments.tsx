/*
 * Draws a markup as the header of a paged list of its comments. A paging helper decides which page
 * to load and reports its state back, and this component copies that state into its own to draw
 * rows, spinner and retry bar. Each page's answer also brings the total for the header. Loading
 * starts on mount and is stopped on unmount. The owner can reach in to refresh the list or to add
 * a comment it has just sent.
 */
import { Component, type ReactElement } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { MarkupComment } from '@/api/markups';
import { isMe } from '@/core/isMe';
import type { Id } from '@/core/types';
import { AppTheme, readable } from '@/framework/AppTheme';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { IconButton } from '@/ui/buttons/IconButton';
import { Icon } from '@/ui/icons/icons';
import { LoadingMore, RetryBar } from '@/ui/lists/listParts';
import { PagedFlatListView } from '@/ui/lists/PagedFlatListView';
import { Paging, type PagingState } from '@/ui/lists/paging';
import { AuthorLine } from './AuthorLine';
import type { MarkupPlace } from './MarkedFile';
import { markupCalls } from './markupCalls';

interface Props {
  place: MarkupPlace;
  markupId: Id;
  /** The markup itself, which is there whatever becomes of the comments. */
  renderMarkup(): ReactElement;
  /**
   * Only reports the wish. The row stays until the list is refreshed or its rows are changed.
   */
  onDelete(comment: MarkupComment): void;
}

interface State {
  paging: PagingState<MarkupComment>;
  /** Nothing while nobody has told it. */
  total?: number;
}

/**
 * Rows may carry their id under either name, and commentId is preferred. The paging helper and the
 * list both use this key, so they agree on which row is which.
 */
const keyOf = ({ commentId, id }: MarkupComment): Id => commentId ?? id ?? '';

/**
 * Asked while a row is drawn: the button needs both a connection and a comment by the user
 * himself.
 */
const mayDelete = ({ creatorId }: MarkupComment) => OfflineStateUtil.isOnLine() && isMe(creatorId);

/** The comments on a markup, the newest first. */
export class MarkupComments extends Component<Props, State> {
  /**
   * Bound to the place given at construction. A later change of that prop isn't followed, so
   * another place needs a new instance.
   */
  private calls = markupCalls(this.props.place);
  private paging = new Paging<MarkupComment>({
    keyOf,
    fetchData: page => this.fetchData(page),
    onChange: state => this.onChange(state),
  });
  /**
   * This must stand below the paging field, because class fields are set in order and this one
   * reads the helper's first state.
   */
  state: State = { paging: this.paging.state };

  componentDidMount() {
    this.paging.start();
  }

  componentWillUnmount() {
    this.paging.stop();
  }

  refresh = (): void => void this.paging.refresh();

  /** Shows a new comment before the server lists it. */
  add(comment: MarkupComment): void {
    // The comment goes on top, where the newest belong, and the refresh then fetches the server's
    // own list and total.
    this.paging.updateRows(rows => [comment, ...rows]);
    this.refresh();
  }

  private async fetchData(page: number) {
    const answer = await this.calls.listComments(this.props.markupId, page);
    // The total is set before the rows are handed back, so the count in the header can change a
    // moment ahead of them.
    this.setState({ total: answer.totalElements });
    return answer;
  }

  private onChange(paging: PagingState<MarkupComment>) {
    this.setState({ paging });
    // Rows are kept only once loading has ended without failure, so a failed or unfinished load
    // doesn't replace what was kept. Joined models have no keepComments, hence the optional call.
    if (!paging.loading && !paging.failed) this.calls.keepComments?.(this.props.markupId, paging.rows);
  }

  private renderHeader = () => {
    const { total } = this.state;
    // An unknown total shows no number at all, whereas a known total of 0 shows "(0)".
    return (
      <>
        {this.props.renderMarkup()}
        <View style={styles.title}>
          <Icon name="icon_doc_comment" size={18} />
          <Text style={styles.count}>{` 评论${total === undefined ? '' : `(${total})`}`}</Text>
        </View>
      </>
    );
  };

  private renderFooter = () => {
    const { loading, failed } = this.state.paging;
    // A refresh has no spinner here, since the list shows its own at the top. Only the first load
    // and the next page do.
    return (
      <View style={styles.end}>
        {(loading === 'start' || loading === 'next') && <LoadingMore />}
        {failed && <RetryBar onPress={() => void this.paging.retry()} />}
      </View>
    );
  };

  private renderComment = ({ item: comment }: { item: MarkupComment }) => (
    <View style={styles.comment}>
      <AuthorLine of={comment}>
        {mayDelete(comment) && (
          <IconButton
            icon="icon_doc_bar_delete_click"
            size={18}
            label="删除评论"
            style={styles.delete}
            onPress={() => this.props.onDelete(comment)}
          />
        )}
      </AuthorLine>
      <Text style={styles.content}>{comment.content}</Text>
    </View>
  );

  render() {
    const { rows, loading } = this.state.paging;
    return (
      <PagedFlatListView<MarkupComment>
        dataArray={rows}
        refreshing={loading === 'refresh'}
        onRefreshing={this.refresh}
        onEndReached={() => void this.paging.loadNext()}
        renderKeyExtractor={comment => String(keyOf(comment))}
        renderItemView={this.renderComment}
        renderHeaderView={this.renderHeader}
        renderFooterView={this.renderFooter}
        renderEmptyView={() => <View />}
      />
    );
  }
}

const styles = StyleSheet.create({
  title: {
    marginTop: 10,
    height: AppTheme.touchSize,
    paddingHorizontal: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    backgroundColor: AppTheme.cardColor,
  },
  count: { fontSize: 14, color: readable(AppTheme.draftColor) },
  comment: {
    paddingVertical: 8,
    paddingHorizontal: AppTheme.pageMargin,
    backgroundColor: AppTheme.cardColor,
  },
  content: { marginLeft: 42, fontSize: 15, lineHeight: 22, color: AppTheme.textColor },
  delete: { marginRight: -8 },
  end: { minHeight: 24 },
});
