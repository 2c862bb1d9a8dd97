import { PixelRatio, type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

/** Versions of a drawing differ at the end of their names: 第2版.dwg. */
const END = 8;
/** Of large letters no more fit between two buttons. */
const LONG = 12;
/** Rows have room for it beside the end: .docx alone tells no files apart. */
const EXTENSION = /\.\w{1,4}$/;

interface Props {
  /** As a server has it: some records have none, and some are numbers. */
  name?: string | number | null;
  style?: StyleProp<TextStyle>;
  /** Names the page, whose header doesn't grow with the letters. */
  isTitle?: boolean;
}

/** A name on one line. One that doesn't fit loses its middle, which browsers can't do by themselves. */
export const NameLine = ({ name: given, style, isTitle }: Props) => {
  const name = String(given ?? '');
  // Browsers leave out a common blank where the two parts meet.
  const text = name.replaceAll(' ', '\u00a0');
  const extension = EXTENSION.exec(name)?.[0] ?? '';
  // Large letters fill a row sooner. Where the end alone is too long, neither it nor the beginning would be seen.
  const end = isTitle ? END : Math.round(END / PixelRatio.getFontScale()) + extension.length;
  const cut = name.length > LONG ? name.length - end : name.length;
  const look = { numberOfLines: 1, maxFontSizeMultiplier: isTitle ? AppTheme.headerTextScale : undefined };
  return (
    <View aria-label={name} style={styles.line} {...(isTitle && { role: 'heading', 'aria-level': 1 })}>
      <Text {...look} style={[style, styles.start]}>
        {text.slice(0, cut)}
      </Text>
      {cut < name.length && (
        <Text {...look} style={[style, styles.end]}>
          {text.slice(cut)}
        </Text>
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  line: { flexDirection: 'row' },
  start: { flexShrink: 1 },
  end: { flexShrink: 0, maxWidth: '100%' },
});
