import type { ReactElement } from 'react';
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import { View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { KLVListRow } from './KLVListRow';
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
  return (
    <View style={props.style}>
      <KLVListRow.Item
        title={title}
        detail={content || placeholder}
        detailStyle={!content && [{ color: AppTheme.placeholderColor }, placeholderStyle]}
        topSeparator={props.topSeparator}
        bottomSeparator={bottomSeparator}
        onPress={props.onPress}
      />
    </View>
  );
};
