/*
 * Draws a rounded search field with an icon at its end. Each change of text goes to
 * `onChangeText`, and the keyboard's search key calls `onSearch` where one is given. No `value` is
 * passed down, so the input keeps its own text and callers can't set or empty it through props.
 */
import { type StyleProp, StyleSheet, TextInput, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from './icons';

interface Props {
  placeholder?: string;
  /** The search key of the keyboard. */
  onSearch?(): void;
  onChangeText(text: string): void;
  style?: StyleProp<ViewStyle>;
}

/**
 * The placeholder also serves screen readers as the label; when it is empty a fixed word steps in,
 * so the field isn't left unnamed.
 */
export const SearchView = ({ placeholder = '', onSearch, onChangeText, style }: Props) => (
  <View style={[styles.box, style]}>
    <TextInput
      style={styles.input}
      placeholder={placeholder}
      placeholderTextColor={AppTheme.placeholderColor}
      accessibilityLabel={placeholder || '搜索'}
      returnKeyType="search"
      autoCorrect={false}
      autoCapitalize="none"
      onChangeText={onChangeText}
      onSubmitEditing={() => onSearch?.()}
    />
    <Icon name="icon_main_search" size={18} color={AppTheme.thirdTextColor} />
  </View>
);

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
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 0,
    fontSize: 15,
    color: AppTheme.textColor,
    outlineWidth: 0,
  },
});
