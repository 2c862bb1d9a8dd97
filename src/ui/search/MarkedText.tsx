import { Fragment } from 'react';
import { Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

/** A text in which every occurrence of the keyword stands out. */
export const MarkedText = ({ text, keyword }: { text: string; keyword?: string }) => {
  const parts = keyword ? text.split(keyword) : [text];
  return parts.map((part, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a part is known by its place.
    <Fragment key={index}>
      {index > 0 && <Text style={{ color: AppTheme.labelTextActionColor }}>{keyword}</Text>}
      {part}
    </Fragment>
  ));
};
