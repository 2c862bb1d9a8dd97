import { StyleSheet, Text, type TextProps, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

/** Versions of a drawing differ at the end of their names: 第2版.dwg. */
const END = 8;
/** Of large letters no more fit between two buttons. */
const LONG = 12;

interface Props {
  /** Often the name of a record, as a server has it: some have none, and some are numbers. */
  children?: string | number | null;
  tintColor?: string;
}

const Part = ({ style, ...props }: TextProps) => (
  <Text
    numberOfLines={1}
    maxFontSizeMultiplier={AppTheme.headerTextScale}
    style={[styles.text, style]}
    {...props}
  />
);

/** The title of a page. A name that doesn't fit loses its middle, which browsers can't do by themselves. */
export const HeaderTitle = ({ children, tintColor: color }: Props) => {
  const name = String(children ?? '');
  // Browsers leave out a common blank where the two parts meet.
  const text = name.replaceAll(' ', '\u00a0');
  const cut = name.length > LONG ? name.length - END : name.length;
  return (
    <View role="heading" aria-level={1} aria-label={name} style={styles.title}>
      <Part style={[styles.start, { color }]}>{text.slice(0, cut)}</Part>
      {cut < name.length && <Part style={[styles.end, { color }]}>{text.slice(cut)}</Part>}
    </View>
  );
};

const styles = StyleSheet.create({
  title: { flexDirection: 'row' },
  text: { fontSize: 17, fontWeight: 'bold' },
  start: { flexShrink: 1 },
  end: { flexShrink: 0 },
});
