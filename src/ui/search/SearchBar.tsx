import { Component, createRef } from 'react';
import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '../icons';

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

  focus(): void {
    this.input.current?.focus();
  }

  private clear = () => {
    this.props.onChangeText('');
    this.focus();
  };

  render() {
    const { text, placeholder, onChangeText, onSubmit, onFocus, onCancel } = this.props;
    return (
      <View style={styles.bar}>
        <View style={styles.box}>
          <Icon name="icon_main_search" size={18} color={AppTheme.thirdTextColor} />
          <TextInput
            ref={this.input}
            style={styles.input}
            value={text}
            placeholder={placeholder}
            placeholderTextColor={AppTheme.placeholderColor}
            accessibilityLabel={placeholder}
            autoCorrect={false}
            autoCapitalize="none"
            returnKeyType="search"
            onChangeText={onChangeText}
            onSubmitEditing={onSubmit}
            onFocus={onFocus}
          />
          {text !== '' && (
            <Pressable role="button" accessibilityLabel="清除" style={styles.clear} onPress={this.clear}>
              <Icon name="icon_login_password_delete" size={18} />
            </Pressable>
          )}
        </View>
        <Pressable role="button" style={styles.cancel} onPress={onCancel}>
          <Text style={styles.cancelText}>取消</Text>
        </Pressable>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  bar: { height: 56, paddingLeft: AppTheme.pageMargin, flexDirection: 'row', alignItems: 'center' },
  box: {
    flex: 1,
    height: 38,
    paddingLeft: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderRadius: 19,
    backgroundColor: AppTheme.cardColor,
  },
  input: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 0,
    fontSize: 15,
    color: AppTheme.textColor,
    outlineWidth: 0,
  },
  clear: { width: AppTheme.touchSize, alignSelf: 'stretch', justifyContent: 'center', alignItems: 'center' },
  cancel: { height: AppTheme.touchSize, paddingHorizontal: 14, justifyContent: 'center' },
  cancelText: { fontSize: 16, color: '#FFFFFF' },
});
