/*
 * Offers a search field that keeps its own text and reports each change. Typing and the clear
 * button both go through `change`, so the field and its owner get the same text. The owner can't
 * set the text through props; to start afresh it has to mount the field anew, for example with
 * another `key`.
 */
import { Component, createRef } from 'react';
import { type StyleProp, StyleSheet, type TextInput, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { IconButton } from '../buttons/IconButton';
import { Icon } from '../icons/icons';
import { PlainInput } from '../inputs/PlainInput';

interface Props {
  placeholder?: string;
  maxLength?: number;
  /** The search key of the keyboard. */
  onSearch?(): void;
  /**
   * `onSearch` carries no text, so an owner that searches on the keyboard's key must remember the
   * last text it got here.
   */
  onChangeText(text: string): void;
  style?: StyleProp<ViewStyle>;
}

export class SearchView extends Component<Props, { text: string }> {
  /**
   * The empty start isn't reported; the owner has to assume it until the first change.
   */
  state = { text: '' };
  private input = createRef<TextInput>();

  private change = (text: string) => {
    this.setState({ text });
    this.props.onChangeText(text);
  };

  private clear = () => {
    // Takes the same way as typing: setting the state alone would leave the owner with the old
    // text.
    this.change('');
    // The clear button gives way to the plain icon once the text is empty, so the focus goes back
    // to the field.
    this.input.current?.focus();
  };

  render() {
    const { placeholder = '', maxLength, onSearch, style } = this.props;
    const { text } = this.state;
    return (
      <View style={[styles.box, style]}>
        <PlainInput
          ref={this.input}
          style={styles.input}
          value={text}
          maxLength={maxLength}
          placeholder={placeholder}
          accessibilityLabel={placeholder || '搜索'}
          returnKeyType="search"
          autoCorrect={false}
          autoCapitalize="none"
          onChangeText={this.change}
          onSubmitEditing={() => onSearch?.()}
        />
        {text === '' ? (
          <Icon name="icon_main_search" size={18} color={AppTheme.thirdTextColor} />
        ) : (
          <IconButton
            icon="icon_login_password_delete"
            size={18}
            label="清除"
            style={styles.clear}
            onPress={this.clear}
          />
        )}
      </View>
    );
  }
}

/**
 * The clear button's margin of -13 moves it into the box's right padding of 16, which leaves 3 to
 * the edge.
 */
const styles = StyleSheet.create({
  box: {
    height: AppTheme.touchSize,
    marginHorizontal: AppTheme.pageMargin,
    marginVertical: 8,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderRadius: AppTheme.touchSize / 2,
    borderWidth: 1,
    borderColor: AppTheme.lineColor,
    backgroundColor: AppTheme.cardColor,
  },
  input: {
    flex: 1,
    alignSelf: 'stretch',
    fontSize: 15,
  },
  clear: { marginRight: -13 },
});
