/*
 * A full page for writing a comment or an answer, with the send button in the header. It works in
 * two ways: given a draft by the page below, it reports each change to that page and sends through
 * it; without one, it keeps the text itself and sends directly. Text and picked people live in the
 * state, and each change of the text updates both the draft and the header button. After sending,
 * the caller gets the new comment and the page is left.
 */
import { Component, createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { MarkupComment } from '@/api/markups';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import type { Sent } from '@/forms/Attempt';
import { KeptForm } from '@/forms/KeptForm';
import { LeaveGuard, leaveForm } from '@/forms/LeaveGuard';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { AboveKeyboard } from '@/platform/keyboard';
import { BarItems } from '@/ui/bars/BarItems';
import { CommentTools } from './CommentTools';
import { MentionTextInput } from './MentionTextInput';
import { findMentioned, type KnownUser, toMentions } from './mentions';
import { type MarkupCommentTarget, type NewComment, SEND_FAILED, sendComment } from './sendComment';

interface Params {
  /**
   * Also names the markup to which a kept text belongs.
   */
  modelInfo: MarkupCommentTarget;
  content?: string;
  /** Those whom the text may mention already. */
  users?: KnownUser[];
  /** The comment that is answered. */
  markupCommentId?: Id | null;
  /** They are told whatever the text says. */
  atUsers?: { userId: Id }[];
  /** Others can be mentioned too. */
  needAt?: boolean;
  /** The page below that keeps the comment until it is sent, and knows of earlier tries. */
  draft?: {
    /**
     * Gets text and people together, so that mentions can still be matched after returning to the
     * page below.
     */
    onChange(text: string, users: KnownUser[]): void;
    send(comment: NewComment): Promise<Sent<MarkupComment>>;
  };
  onSent?(comment: MarkupComment): void;
}

interface State {
  text: string;
  users: KnownUser[];
}

/** A page for a longer comment, or for an answer to one. */
class DocMarkupEditCommentView extends Component<WritingPageProps<Params>, State> {
  /**
   * Kept by answered comment and by markup. Without the markup's id, two markups would share a
   * text whenever the comment id is null.
   */
  private kept = new KeptForm<State>(
    'DocMarkupEditCommentPage',
    this.props.route.params.markupCommentId,
    this.props.route.params.modelInfo.markupId,
  );
  /**
   * A kept text goes before the one from the route. This reads the field above, so the order of
   * the two matters.
   */
  state: State = this.kept.state ?? {
    text: this.props.route.params.content ?? '',
    users: this.props.route.params.users ?? [],
  };
  private input = createRef<MentionTextInput>();

  componentDidUpdate(_props: unknown, { text }: State) {
    const { text: changed, users } = this.state;
    // Picking people alone ends here. Inserting their names then changes the text, and that update
    // hands over the people as well.
    if (changed === text) return;
    this.props.route.params.draft?.onChange(changed, users);
    this.showSend();
  }

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions({
      headerLeft: () => (
        <BarItems>
          <BarItems.LeftBarItem text="取消" onPress={() => storage.goBack(navigation)} />
        </BarItems>
      ),
    });
    // The first button has to be set here, because componentDidUpdate doesn't run on mounting.
    this.showSend();
  }

  private get isBlank(): boolean {
    // Decides both whether sending is possible and whether there is something to keep.
    return this.state.text.trim() === '';
  }

  /**
   * The header isn't part of render, so its button has to be set again for its disabled state to
   * follow the text.
   */
  private showSend() {
    const { isBlank } = this;
    this.props.navigation.setOptions({
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem text="发送" disabled={isBlank} onPress={this.send} />
        </BarItems>
      ),
    });
  }

  private send = () => {
    const { navigation, route, write } = this.props;
    const { modelInfo, markupCommentId, atUsers = [], draft, onSent } = route.params;
    const { text: content, users } = this.state;
    // Somebody both mentioned and in atUsers is told once: mentioned 5 and 7 with atUsers 7 gives
    // 5 and 7.
    const receiverIds = [
      ...new Set([...findMentioned(content, users), ...atUsers.map(({ userId }) => userId)]),
    ];
    const comment = { content, receiverIds, markupCommentId };
    write({
      // The draft's send returns a promise, never null, so the direct way is taken only without a
      // draft. Thus a comment isn't sent twice.
      send: () => draft?.send(comment) ?? sendComment(modelInfo, comment, this.kept.attempt),
      failure: SEND_FAILED,
      onDone({ record }) {
        // Called before leaving, so the page below has cleared its draft and added the comment by
        // the time it is seen again.
        onSent?.(record);
        leaveForm(navigation);
      },
    });
  };

  private change = (text: string) => this.setState({ text });

  private chooseUsers = () => {
    const { navigation, route } = this.props;
    const { modelVersionId } = route.params.modelInfo;
    storage.pushNext(navigation, 'DocMarkupUserSearchPage', { modelVersionId, onSelected: this.mention });
  };

  private mention = (picked: KnownUser[]) => {
    // Appends to the latest state, so people picked earlier stay known and their mentions can
    // still be matched.
    this.setState(({ users }) => ({ users: [...users, ...picked] }));
    // The input puts the names into the text and reports the result through onChangeText, like
    // typing.
    this.input.current?.insert(toMentions(picked));
  };

  render() {
    const { needAt = true, draft } = this.props.route.params;
    const { text, users } = this.state;
    // With a draft, the page below has the text already, so leaving this one needs no guard.
    return (
      <AboveKeyboard style={styles.page}>
        <LeaveGuard hasInput={!draft && !this.isBlank} keep={() => this.kept.keepState(this.state)} />
        <View style={styles.text}>
          <MentionTextInput ref={this.input} text={text} users={users} onChangeText={this.change} />
        </View>
        {needAt && (
          <View style={styles.bar}>
            <CommentTools text={text} onMention={this.chooseUsers} />
          </View>
        )}
      </AboveKeyboard>
    );
  }
}

/**
 * Supplies the write prop used for sending, and the title.
 */
export const DocMarkupEditCommentPage = writingPage(DocMarkupEditCommentView, { title: '写评论' });

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.cardColor },
  text: { flex: 1, padding: 16 },
  bar: {
    paddingHorizontal: 16,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
});
