/*
 * Draws a form row with a text input as its detail. The text has two possible sources: the owner's
 * `value` if there is one, otherwise the component's own state, which starts from `content`. Each
 * change is stored in the state and reported to the owner, and the same resolved text feeds the
 * input and the check for a missing entry.
 */
import { Component } from 'react';
import {
  type KeyboardTypeOptions,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
} from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { platform } from '@/platform/platform';
import { PlainInput } from '../inputs/PlainInput';
import { KLVListRow } from './KLVListRow';
import { REQUIRED, RequiredStarLabel } from './RequiredStarLabel';
import type { Separator } from './SeparatorView';

interface Props {
  title?: string;
  /** The text at first; later changes do not touch what the user typed. */
  content?: string;
  /** The text from now on: the owner keeps it. */
  value?: string;
  placeholder?: string;
  placeholderColor?: string;
  keyboardType?: KeyboardTypeOptions;
  maxLength?: number;
  /** See `PlainInput`. */
  format?(typed: string): string;
  editable?: boolean;
  autoFocus?: boolean;
  /** Stands after the text: a unit. */
  extraText?: string;
  contentStyle?: StyleProp<TextStyle>;
  onChangeText?(text: string): void;
  /** The user has gone on to something else. */
  onEndEditing?(): void;
  topSeparator?: Separator;
  bottomSeparator?: Separator;
}

export class InputListRow extends Component<Props, { text: string }> {
  /**
   * Taken over once, on mounting. A form that loads its data later must pass `value`, or mount the
   * row only when `content` is there.
   */
  state = { text: this.props.content ?? '' };

  /**
   * The state follows the typing even where `value` is given, though it isn't shown then. An owner
   * who passes `value` must store the reported text, or the row goes on rendering the old one.
   */
  private onChangeText = (text: string) => {
    this.setState({ text });
    this.props.onChangeText?.(text);
  };

  /**
   * Only null and undefined fall back to the state. An empty string is a real value, so an owner
   * can clear the field with ''.
   */
  private get text(): string {
    return this.props.value ?? this.state.text;
  }

  /**
   * In browsers the caller's `keyboardType` is set aside for one fixed type. The length limit is
   * 255 unless another is given. `onEndEditing` hangs on the blur, so it is called even if nothing
   * was typed.
   */
  private renderInput() {
    const { title, placeholder, placeholderColor, keyboardType, maxLength = 255, editable } = this.props;
    return (
      <View style={styles.row}>
        <PlainInput
          value={this.text}
          accessibilityLabel={title}
          placeholder={placeholder}
          placeholderTextColor={placeholderColor ?? AppTheme.placeholderColor}
          autoCorrect={false}
          autoCapitalize="none"
          keyboardType={platform.os === 'web' ? 'numbers-and-punctuation' : keyboardType}
          maxLength={maxLength}
          format={this.props.format}
          editable={editable}
          autoFocus={this.props.autoFocus}
          style={[styles.input, this.props.contentStyle]}
          onChangeText={this.onChangeText}
          onBlur={this.props.onEndEditing}
        />
        {!!this.props.extraText && <Text style={styles.extra}>{this.props.extraText}</Text>}
      </View>
    );
  }

  /**
   * The row gets no `onPress`, so `KLVListRow.Item` puts the input in a plain View and not in a
   * button. Whether an entry is required is read from the beginning of the placeholder: changing
   * that wording also turns off the mark. A typed '0' counts as filled in, being a string that
   * isn't empty.
   */
  render() {
    const { title = '', placeholder, topSeparator, bottomSeparator = 'full' } = this.props;
    const row = (
      <KLVListRow.Item
        hideArrow
        title={title}
        detail={this.renderInput()}
        topSeparator={topSeparator}
        bottomSeparator={bottomSeparator}
      />
    );
    // Some placeholders go on with how long the text may be.
    return <RequiredStarLabel isMissing={!this.text && placeholder?.startsWith(REQUIRED)} childView={row} />;
  }
}

const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  input: {
    flex: 1,
    minHeight: AppTheme.touchSize,
    textAlign: 'right',
  },
  extra: { fontSize: 16, color: AppTheme.secondTextColor },
});
