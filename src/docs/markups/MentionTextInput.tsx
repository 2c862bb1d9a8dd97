import { Component } from 'react';
import { AppTheme } from '@/framework/AppTheme';
import { ColoredTextInput } from '@/platform/ColoredTextInput';
import { insertText, type KnownUser, LONGEST_COMMENT, splitMentions } from './mentions';

interface Props {
  text: string;
  /** Their names count as mentions. */
  users: KnownUser[];
  onChangeText(text: string): void;
}

interface Selection {
  start: number;
  end: number;
}

const cursorAt = (place: number): Selection => ({ start: place, end: place });

/** The text of a comment, in which mentions stand out. */
export class MentionTextInput extends Component<Props, { selection?: Selection }> {
  /** Browsers would begin before a text that is there already. */
  state: { selection?: Selection } = { selection: cursorAt(this.props.text.length) };
  private cursor?: number;

  /** At the cursor, which then stands behind it. */
  insert(added: string): void {
    const { text, onChangeText } = this.props;
    const place = this.cursor ?? text.length;
    const end = Math.min(place + added.length, LONGEST_COMMENT);
    onChangeText(insertText(text, added, place));
    this.setState({ selection: cursorAt(end) });
  }

  private onSelectionChange = ({ nativeEvent }: { nativeEvent: { selection: Selection } }) => {
    this.cursor = nativeEvent.selection.end;
    // From here on the user moves the cursor.
    if (this.state.selection) this.setState({ selection: undefined });
  };

  render() {
    const { text, users, onChangeText } = this.props;
    const runs = splitMentions(text, users).map(run => ({
      text: run.text,
      color: run.isMention ? AppTheme.labelTextActionColor : undefined,
    }));
    return (
      <ColoredTextInput
        autoFocus
        multiline
        runs={runs}
        style={style}
        maxLength={LONGEST_COMMENT}
        placeholder="写评论"
        accessibilityLabel="写评论"
        placeholderTextColor={AppTheme.placeholderColor}
        selection={this.state.selection}
        onChangeText={onChangeText}
        onSelectionChange={this.onSelectionChange}
      />
    );
  }
}

const style = {
  padding: 0,
  fontSize: 16,
  lineHeight: 24,
  textAlignVertical: 'top',
  color: AppTheme.textColor,
} as const;
