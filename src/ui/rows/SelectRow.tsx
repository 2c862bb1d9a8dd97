/*
 * Shows a title with the chosen value in a list row, and wraps that row so that it can be marked
 * as missing. Without content the placeholder takes the value's place, in a colour of its own.
 */
import type { ReactElement } from 'react';
import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { KLVListRow } from './KLVListRow';
import { REQUIRED, RequiredStarLabel } from './RequiredStarLabel';
import type { Separator } from './SeparatorView';

interface Props {
  title?: string;
  content?: string | ReactElement;
  placeholder?: string;
  placeholderStyle?: StyleProp<TextStyle>;
  topSeparator?: Separator;
  bottomSeparator?: Separator;
  onPress?(): void;
  style?: StyleProp<ViewStyle>;
}

/** A form row that opens a chooser and shows what was chosen. */
export const SelectRow = (props: Props) => {
  const { title = '', content, placeholder = '', placeholderStyle, bottomSeparator = 'full' } = props;
  const row = (
    <KLVListRow.Item
      title={title}
      detail={content || placeholder}
      detailLines={4}
      detailStyle={!content && [{ color: AppTheme.thirdTextColor }, placeholderStyle]}
      topSeparator={props.topSeparator}
      bottomSeparator={bottomSeparator}
      onPress={props.onPress}
    />
  );
  // An empty string counts as no content. Such a row is missing only if its placeholder is exactly
  // `REQUIRED`; with another hint it stays unmarked, however often the form is refused.
  return (
    <View style={props.style}>
      <RequiredStarLabel isMissing={!content && placeholder === REQUIRED} childView={row} />
    </View>
  );
};
