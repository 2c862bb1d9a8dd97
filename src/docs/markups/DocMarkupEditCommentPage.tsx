import { Component, createRef } from 'react';
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native';
import type { MarkupComment } from '@/api/markups';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { BarItems } from '@/ui/bars/BarItems';
import { CommentTools } from './CommentTools';
import { MentionTextInput } from './MentionTextInput';
import { findMentioned, type KnownUser, toMentions } from './mentions';
import { type MarkupCommentTarget, SEND_FAILED, sendComment } from './sendComment';

interface Params {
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
  onSent?(comment: MarkupComment): void;
}

interface State {
  text: string;
  users: KnownUser[];
}

/** A page for a longer comment, or for an answer to one. */
class DocMarkupEditCommentView extends Component<WritingPageProps<Params>, State> {
  state: State = {
    text: this.props.route.params.content ?? '',
    users: this.props.route.params.users ?? [],
  };
  private input = createRef<MentionTextInput>();

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions({
      headerLeft: () => (
        <BarItems>
          <BarItems.LeftBarItem text="取消" onPress={() => storage.goBack(navigation)} />
        </BarItems>
      ),
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem text="发送" onPress={this.send} />
        </BarItems>
      ),
    });
  }

  private send = () => {
    const { navigation, route, write } = this.props;
    const { modelInfo, markupCommentId, atUsers = [], onSent } = route.params;
    const { text: content, users } = this.state;
    if (content.trim() === '') return;
    const receiverIds = [
      ...new Set([...findMentioned(content, users), ...atUsers.map(({ userId }) => userId)]),
    ];
    write({
      send: () => sendComment(modelInfo, { content, receiverIds, markupCommentId }),
      failure: SEND_FAILED,
      onDone(comment) {
        onSent?.(comment);
        storage.goBack(navigation);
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
    this.setState(({ users }) => ({ users: [...users, ...picked] }));
    this.input.current?.insert(toMentions(picked));
  };

  render() {
    const { needAt = true } = this.props.route.params;
    const { text, users } = this.state;
    return (
      <KeyboardAvoidingView behavior="padding" style={styles.page}>
        <View style={styles.text}>
          <MentionTextInput ref={this.input} text={text} users={users} onChangeText={this.change} />
        </View>
        {needAt && (
          <View style={styles.bar}>
            <CommentTools text={text} onMention={this.chooseUsers} />
          </View>
        )}
      </KeyboardAvoidingView>
    );
  }
}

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
