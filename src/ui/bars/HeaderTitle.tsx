import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

/** Versions of a drawing differ at the end of their names: 第2版.dwg. */
const END = 8;
/** Of large letters no more fit between two buttons. */
const LONG = 12;

interface Props {
  /** Often the name of a record. Some records have none, and some are numbers. */
  children?: string | number | null;
  tintColor?: string;
}

/** The title of a page, on one line. One that doesn't fit loses its middle, which browsers can't do by themselves. */
export const HeaderTitle = ({ children, tintColor: color }: Props) => {
  const name = String(children ?? '');
  // Browsers leave out a common blank where the two parts meet.
  const text = name.replaceAll(' ', '\u00a0');
  const cut = name.length > LONG ? name.length - END : name.length;
  // The header doesn't grow with the letters.
  const look = { numberOfLines: 1, maxFontSizeMultiplier: AppTheme.headerTextScale };
  return (
    <View role="heading" aria-level={1} aria-label={name} style={styles.line}>
      <Text {...look} style={[styles.text, styles.start, { color }]}>
        {text.slice(0, cut)}
      </Text>
      {cut < name.length && (
        <Text {...look} style={[styles.text, styles.end, { color }]}>
          {text.slice(cut)}
        </Text>
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  // Letters and Chinese signs differ in height.
  line: { flexDirection: 'row', alignItems: 'baseline' },
  text: { fontSize: 17, fontWeight: 'bold' },
  start: { flexShrink: 1 },
  end: { flexShrink: 0, maxWidth: '100%' },
});
