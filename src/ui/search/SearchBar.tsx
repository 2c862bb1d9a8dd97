/*
 * Draws a rounded input with a search icon, a button that clears it, and a cancel button at its
 * side. It keeps no text of its own: typing and clearing both call `onChangeText`, and the owner
 * must pass the new `text` back for the field to show it. Through a ref the owner can also call
 * `focus`.
 */
import { Component, createRef } from 'react';
import { Pressable, StyleSheet, Text, type TextInput, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { IconButton } from '../buttons/IconButton';
import { Icon } from '../icons/icons';
import { PlainInput } from '../inputs/PlainInput';

interface Props {
  text: string;
  placeholder: string;
  onChangeText(text: string): void;
  onSubmit(): void;
  onFocus(): void;
  onCancel(): void;
}

/** The bar at the top of a search page. */
export class SearchBar extends Component<Props> {
  private input = createRef<TextInput>();

  /**
   * Does nothing while the input isn't mounted, as its ref is null then.
   */
  focus(): void {
    this.input.current?.focus();
  }

  /**
   * Empties the text through the owner and goes back to the field, so that typing can go on. If
   * the field had lost the focus, `onFocus` is called here, too.
   */
  private clear = () => {
    this.props.onChangeText('');
    this.focus();
  };

  render() {
    // The clear button goes by the raw text, so a single space is enough to show it.
    const { text, placeholder, onChangeText, onSubmit, onFocus, onCancel } = this.props;
    return (
      <View style={styles.bar}>
        <View style={styles.box}>
          <Icon name="icon_main_search" size={18} color={AppTheme.thirdTextColor} />
          <PlainInput
            ref={this.input}
            style={styles.input}
            value={text}
            placeholder={placeholder}
            accessibilityLabel={placeholder}
            autoCorrect={false}
            autoCapitalize="none"
            returnKeyType="search"
            onChangeText={onChangeText}
            onSubmitEditing={onSubmit}
            onFocus={onFocus}
          />
          {text !== '' && (
            <IconButton icon="icon_login_password_delete" size={18} label="清除" onPress={this.clear} />
          )}
        </View>
        <Pressable role="button" style={styles.cancel} onPress={onCancel}>
          <Text style={styles.cancelText}>取消</Text>
        </Pressable>
      </View>
    );
  }
}

/**
 * The input is stretched to the height of the box, so a tap above or below the text reaches it as
 * well. The white cancel text needs a dark ground, which the bar doesn't paint itself.
 */
const styles = StyleSheet.create({
  bar: { height: 56, paddingLeft: AppTheme.pageMargin, flexDirection: 'row', alignItems: 'center' },
  box: {
    flex: 1,
    height: AppTheme.touchSize,
    paddingLeft: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderRadius: AppTheme.touchSize / 2,
    backgroundColor: AppTheme.cardColor,
  },
  input: {
    flex: 1,
    alignSelf: 'stretch',
    paddingRight: 12,
    fontSize: 15,
  },
  cancel: { height: AppTheme.touchSize, paddingHorizontal: 14, justifyContent: 'center' },
  cancelText: { fontSize: 16, color: '#FFFFFF' },
});
