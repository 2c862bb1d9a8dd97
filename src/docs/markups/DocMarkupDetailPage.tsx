/*
 * Shows a markup with its comments and lets the user comment on it, close it or delete it. A
 * comment is written in an overlay or in the full-screen editor; both report each change to the
 * one draft held here and send through this page, so text, picked people and earlier tries carry
 * over between them. Changes on the server go through the write prop, and its onDone then brings
 * the page up to date. Whether the markup is closed is kept in state, since that can change while
 * the page is open.
 */
import { Component, createRef } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { MarkupComment, ModelMarkup } from '@/api/markups';
import { isRefusal } from '@/core/http';
import { isMe } from '@/core/isMe';
import { keepOnDiskSoon } from '@/core/keptInputs';
import { storage } from '@/core/storage';
import { Attempt } from '@/forms/Attempt';
import { KeptForm } from '@/forms/KeptForm';
import { LeaveGuard, leaveForm } from '@/forms/LeaveGuard';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { getModelMarkupInfo } from '@/services/markupService';
import { BarItems } from '@/ui/bars/BarItems';
import { showMenu } from '@/ui/bars/showMenu';
import { showActions } from '@/ui/overlays/showActions';
import { AuthorLine } from './AuthorLine';
import { getSourceSubtype } from './getSourceSubtype';
import { type MarkedFile, openMarkedFile } from './MarkedFile';
import { MarkupCommentOverlay } from './MarkupCommentOverlay';
import { MarkupComments } from './MarkupComments';
import { MarkupPicture } from './MarkupPicture';
import { markupCalls } from './markupCalls';
import { findMentioned, insertText, type KnownUser, toMentions } from './mentions';
import { type MarkupCommentTarget, type NewComment, SEND_FAILED, sendComment } from './sendComment';

interface Params extends MarkedFile {
  /**
   * The markup as it was when the page was opened. Its closed flag is just the starting value;
   * afterwards state.isClosed counts.
   */
  markup: ModelMarkup;
  /** The user has come to write a comment. */
  reply?: boolean;
}

/** What the user has written and not sent yet, and whom he has picked to mention. */
interface Draft {
  /**
   * Contains the mentions as text; the users beside it are needed to turn them back into ids when
   * sending.
   */
  text: string;
  users: KnownUser[];
}

interface State {
  /**
   * Becomes true after closing the markup here, and is read again after the server has refused a
   * comment.
   */
  isClosed: boolean;
  /** A comment has been begun. */
  hasDraft: boolean;
}

/** The page that was on top is still moving away before. */
const PAGE_CHANGE_MS = 400;

/** A markup with its comments. */
class DocMarkupDetailView extends Component<WritingPageProps<Params>, State> {
  /**
   * Kept under the markup's id, so that a draft comes back to its own markup. This field has to
   * stay above state and draft: class fields are set in order, and both read from it.
   */
  private kept = new KeptForm<Draft>('DocMarkupDetailPage', this.props.route.params.markup.markupId);
  state = { isClosed: this.props.route.params.markup.closed, hasDraft: !!this.kept.state };
  private comments = createRef<MarkupComments>();
  private calls = markupCalls(this.props.route.params);
  /**
   * Held outside the state, so typing doesn't render the whole page with its comments again. What
   * the page must show of it is in hasDraft.
   */
  private draft: Draft = this.kept.state ?? { text: '', users: [] };

  componentDidMount() {
    const { navigation, route } = this.props;
    navigation.setOptions({ headerRight: this.loadRightTitle });
    // Goes through the delayed opening, because this page is still moving in when it mounts.
    if (route.params.reply) this.openInputSoon();
  }

  private get markup(): ModelMarkup {
    return this.props.route.params.markup;
  }

  /**
   * Where a comment goes, built afresh from the route. The subtype is worked out from module and
   * name just for files that aren't integrations.
   */
  private get target(): MarkupCommentTarget {
    const { modelVersionId, fileId, sourceId, isIntegration, moduleCode, name } = this.props.route.params;
    const place = { modelVersionId, fileId, sourceId, isIntegration };
    const sourceSubtype = isIntegration ? undefined : getSourceSubtype(moduleCode, name);
    return { ...place, markupId: this.markup.markupId, moduleCode, sourceSubtype };
  }

  /**
   * Guards both the comment bar and the delayed opening of the input, so the two follow one rule.
   */
  private get mayComment(): boolean {
    return OfflineStateUtil.isOnLine() && !this.state.isClosed;
  }

  /**
   * The menu is offered to the markup's creator alone, and only when online, as its entries change
   * the markup on the server.
   */
  private loadRightTitle = () =>
    OfflineStateUtil.isOnLine() &&
    isMe(this.markup.creatorId) && (
      <BarItems>
        <BarItems.RightBarItem imageSource="icon_doc_more_white" label="更多" onPress={this.onMorePress} />
      </BarItems>
    );

  /**
   * The entries are put together at each press, so closing the markup removes the entry for
   * closing from the next menu.
   */
  private onMorePress = (button: Parameters<typeof showMenu>[0]) =>
    showMenu(button, [
      { text: '删除批注', icon: 'icon_doc_markup_delete', onPress: this.deleteMarkup },
      ...(this.state.isClosed
        ? []
        : [{ text: '关闭批注', icon: 'icon_doc_reply_close', onPress: this.closeMarkup } as const]),
    ]);

  private deleteMarkup = async () => {
    const { navigation, write } = this.props;
    // Null means that the question was dismissed, so nothing is sent.
    if ((await showActions(['删除'])) === null) return;
    write({
      send: () => this.calls.delete(this.markup.markupId),
      failure: '删除批注失败',
      // The markup is gone, so the page is left as well. Closing, by contrast, keeps the page
      // open.
      onDone() {
        Toast.info('批注已删除', 1);
        leaveForm(navigation);
      },
    });
  };

  private closeMarkup = () =>
    this.props.write({
      send: () => this.calls.close(this.markup.markupId),
      failure: '关闭批注失败',
      // The new state hides the comment bar and stops the draft from holding the user back.
      onDone: () => {
        Toast.info('批注已关闭', 1);
        this.setState({ isClosed: true });
      },
    });

  private deleteMarkupComment = (comment: MarkupComment) =>
    this.props.write({
      send: () => this.calls.deleteComment(this.markup.markupId, comment.commentId),
      failure: '批注评论删除失败',
      onDone: () => {
        Toast.info('批注评论删除成功', 1);
        // A deletion loads the comments again, whereas a sent comment is added from the server's
        // answer.
        this.comments.current?.refresh();
      },
    });

  /**
   * The one place where the draft changes. Typing in the overlay passes the text alone, and the
   * people picked so far stay; a mention and the editor pass their own list.
   */
  private keepDraft = (text: string, users = this.draft.users) => {
    this.draft = { text, users };
    // Spaces and line breaks alone don't count as a comment.
    const hasDraft = text.trim() !== '';
    // What is written next is another comment.
    if (!hasDraft) this.kept.attempt = new Attempt();
    // Sets state only when the draft begins or ends: of the keystrokes for "abc", just the first
    // one renders the page.
    if (hasDraft !== this.state.hasDraft) this.setState({ hasDraft });
    keepOnDiskSoon();
  };

  /**
   * Starts the overlay with the current draft, so opening it again continues where the user
   * stopped.
   */
  private openInput = () =>
    MarkupCommentOverlay.show({
      content: this.draft.text,
      users: this.draft.users,
      onChangeText: this.keepDraft,
      onSend: this.send,
      onMention: this.chooseUsers,
      onFullScreen: this.openEditor,
    });

  private openInputSoon = () =>
    setTimeout(() => {
      // Checked when the time is up, not when it starts: by then the user may have moved on to
      // another page, the connection may be lost or the markup closed.
      if (this.props.navigation.isFocused() && this.mayComment) this.openInput();
    }, PAGE_CHANGE_MS);

  private chooseUsers = () => {
    const { navigation, route } = this.props;
    const { modelVersionId } = route.params;
    // The callback is a bound field, so it still reaches this page's draft when a page further up
    // calls it.
    storage.pushNext(navigation, 'DocMarkupUserSearchPage', { modelVersionId, onSelected: this.mention });
  };

  /**
   * Puts the mentions into the text and the people into the list in one step, then opens the
   * overlay again once the picking pages have moved away.
   */
  private mention = (users: KnownUser[]) => {
    const { draft } = this;
    this.keepDraft(insertText(draft.text, toMentions(users)), [...draft.users, ...users]);
    this.openInputSoon();
  };

  /**
   * Used by the overlay and the editor alike, so both share one attempt. The attempt is read at
   * the moment of sending, as keepDraft replaces it when the text becomes blank.
   */
  private sendComment = async (comment: NewComment) => {
    try {
      return await sendComment(this.target, comment, this.kept.attempt);
    } catch (error) {
      // A refusal may mean that the markup is closed by now. The check isn't awaited; the error is
      // thrown on at once, so that the failure is still reported.
      if (isRefusal(error)) this.readState();
      throw error;
    }
  };

  /** Somebody may have closed the markup since it was opened. */
  private async readState() {
    const { modelVersionId } = this.props.route.params;
    const markup = await getModelMarkupInfo(modelVersionId, this.markup.markupId).catch(() => null);
    // If the markup can't be read, the state stays as it was.
    if (markup) this.setState({ isClosed: markup.closed });
  }

  private send = () => {
    // Text and people are taken together at the press, so later typing doesn't change what this
    // send contains. The receivers are worked out from both.
    const { text: content, users } = this.draft;
    this.props.write({
      send: () => this.sendComment({ content, receiverIds: findMentioned(content, users) }),
      failure: SEND_FAILED,
      onDone: ({ record }) => this.onSent(record),
    });
  };

  private onSent = (comment: MarkupComment) => {
    // Emptying the draft also starts a new attempt, so the next comment isn't taken for a repeat
    // of this one.
    this.keepDraft('');
    this.comments.current?.add(comment);
  };

  private openEditor = () => {
    const { target: modelInfo, onSent } = this;
    const { text: content, users } = this.draft;
    // Lets the editor write into this page's draft and send with its attempt. Without it the
    // editor would keep a draft of its own.
    const draft = { onChange: this.keepDraft, send: this.sendComment };
    const comment = { modelInfo, content, users, draft, onSent };
    storage.pushNext(this.props.navigation, 'DocMarkupEditCommentPage', comment);
  };

  /**
   * Handed to the comments as a function. A press on the picture opens the marked file with the
   * markup's xdata.
   */
  private renderMarkup = () => {
    const { navigation, route } = this.props;
    const { description, xdata } = this.markup;
    return (
      <View style={styles.markup}>
        <AuthorLine of={this.markup} />
        <Text style={styles.description}>{description}</Text>
        <Pressable
          role="button"
          accessibilityLabel="查看位置"
          onPress={() => openMarkedFile(navigation, route.params, xdata)}
        >
          <MarkupPicture modelVersionId={route.params.modelVersionId} markup={this.markup} />
        </Pressable>
      </View>
    );
  };

  render() {
    return (
      <View style={styles.page}>
        <LeaveGuard
          hasInput={this.state.hasDraft && !this.state.isClosed}
          keep={() => this.kept.keepState(this.draft)}
        />
        <MarkupComments
          ref={this.comments}
          place={this.props.route.params}
          markupId={this.markup.markupId}
          renderMarkup={this.renderMarkup}
          onDelete={this.deleteMarkupComment}
        />
        {this.mayComment && (
          <View style={styles.bar}>
            <Pressable role="button" style={styles.box} onPress={this.openInput}>
              <Text style={styles.hint}>评论</Text>
            </Pressable>
          </View>
        )}
      </View>
    );
  }
}

/**
 * The wrapper supplies the write prop that all sending and deleting here relies on.
 */
export const DocMarkupDetailPage = writingPage(DocMarkupDetailView, { title: '批注' });

const styles = StyleSheet.create({
  page: { flex: 1 },
  markup: { padding: AppTheme.pageMargin, backgroundColor: AppTheme.cardColor },
  description: { marginVertical: 8, fontSize: 16, lineHeight: 24, color: AppTheme.textColor },
  bar: {
    paddingVertical: 6,
    paddingHorizontal: AppTheme.pageMargin,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
    backgroundColor: AppTheme.cardColor,
  },
  box: {
    height: AppTheme.touchSize,
    paddingHorizontal: 16,
    justifyContent: 'center',
    borderRadius: AppTheme.touchSize / 2,
    backgroundColor: AppTheme.pageColor,
  },
  hint: { fontSize: 15, color: AppTheme.thirdTextColor },
});
