import { StyleSheet, Text, type TextProps, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

export const TITLE = { fontSize: 17, fontWeight: 'bold' } as const;

/** Versions of a drawing differ at the end of their names: 第2版.dwg. */
const END = 8;
const LONG = 2 * END;

interface Props {
  children?: string;
  tintColor?: string;
}

const Part = ({ style, ...props }: TextProps) => (
  <Text
    numberOfLines={1}
    maxFontSizeMultiplier={AppTheme.headerTextScale}
    style={[TITLE, style]}
    {...props}
  />
);

/** The title of a page. A name that doesn't fit loses its middle, which browsers can't do by themselves. */
export const HeaderTitle = ({ children: name = '', tintColor: color }: Props) => {
  const cut = name.length > LONG ? name.length - END : name.length;
  return (
    <View role="heading" aria-level={1} aria-label={name} style={styles.title}>
      <Part style={[styles.start, { color }]}>{name.slice(0, cut)}</Part>
      {cut < name.length && <Part style={[styles.end, { color }]}>{name.slice(cut)}</Part>}
    </View>
  );
};

const styles = StyleSheet.create({
  title: { flexDirection: 'row' },
  start: { flexShrink: 1 },
  end: { flexShrink: 0 },
});
