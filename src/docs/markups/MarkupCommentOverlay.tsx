/*
 * Puts a small comment editor into an action sheet, with tools for mentions, a button for the full
 * screen and one for sending. Each change of the text goes both to the editor's own state, which
 * draws it, and to the owner, who still has it once the sheet is gone. Sending, mentioning and
 * full screen all close the sheet first and then call the owner back. The callbacks carry no text,
 * so the owner must have stored what it was told last.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { refuseBlindTap } from '@/framework/refuseBlindTap';
import { Icon } from '@/ui/icons/icons';
import { KLVActionSheet } from '@/ui/overlays/KLVActionSheet';
import { CommentTools } from './CommentTools';
import { MentionTextInput } from './MentionTextInput';
import type { KnownUser } from './mentions';

interface Props {
  content: string;
  users: KnownUser[];
  onChangeText(text: string): void;
  onSend(): void;
  onMention(): void;
  onFullScreen(): void;
}

/** A comment is written at the lower edge of the markup. Its owner keeps the text. */
class MarkupCommentInputView extends Component<Props, { text: string }> {
  /**
   * Taken from the props once, when the sheet opens. After that the editor's own state is what is
   * shown.
   */
  state = { text: this.props.content };

  private change = (text: string) => {
    this.setState({ text });
    this.props.onChangeText(text);
  };

  /** A thumb that hasn't seen the button would close the input, and send nothing. */
  private send = () => {
    // A refused tap leaves the sheet open and the text as it is. The second pair of brackets is
    // needed because leave only builds the handler.
    if (!refuseBlindTap()) this.leave(this.props.onSend)();
  };

  /** Whatever comes next needs the whole screen. */
  private leave = (next?: () => void) => () => {
    // Closing comes before the next step, so that whatever the step opens isn't closed along with
    // this sheet.
    MarkupCommentOverlay.close();
    next?.();
  };

  render() {
    const { users, onMention, onFullScreen } = this.props;
    const { text } = this.state;
    // Blanks and line breaks alone count as nothing: the button turns pale, and a tap on it closes
    // the sheet without sending.
    const isBlank = text.trim() === '';
    return (
      <View style={styles.panel}>
        <View style={styles.box}>
          <MentionTextInput text={text} users={users} onChangeText={this.change} />
          <CommentTools text={text} onMention={this.leave(onMention)} />
        </View>
        <View style={styles.side}>
          <Pressable
            role="button"
            accessibilityLabel="全屏编辑"
            style={styles.button}
            onPress={this.leave(onFullScreen)}
          >
            <Icon name="icon_doc_full_screen" size={20} />
          </Pressable>
          <Pressable role="button" style={styles.button} onPress={isBlank ? this.leave() : this.send}>
            <Text style={[styles.send, isBlank && styles.off]}>发送</Text>
          </Pressable>
        </View>
      </View>
    );
  }
}

export const MarkupCommentOverlay = {
  show(props: Props): void {
    // The props are those of the moment of showing. An owner that learns of more users has to show
    // the sheet again.
    KLVActionSheet.show(<MarkupCommentInputView {...props} />);
  },
  close: (): void => KLVActionSheet.close(),
};

const styles = StyleSheet.create({
  panel: { padding: AppTheme.pageMargin, paddingRight: 4, flexDirection: 'row' },
  box: {
    flex: 1,
    height: 150,
    paddingTop: 10,
    paddingHorizontal: 12,
    borderRadius: AppTheme.buttonRadius,
    backgroundColor: AppTheme.pageColor,
  },
  button: {
    minWidth: AppTheme.touchSize,
    height: AppTheme.touchSize,
    justifyContent: 'center',
    alignItems: 'center',
  },
  side: { width: 60, justifyContent: 'space-between', alignItems: 'center' },
  send: { fontSize: 16, fontWeight: '600', color: AppTheme.labelTextActionColor },
  off: { color: AppTheme.placeholderColor },
});
