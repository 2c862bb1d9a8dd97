/*
 * Draws a button in one of several named looks. A look gives ground, pressed ground and label, and
 * perhaps a shadow or border; the text for deletion picks its own look. The caller's style is laid
 * over the look last, and a background in it decides the label's colour too.
 */
import { Pressable, type StyleProp, StyleSheet, Text, type ViewStyle } from 'react-native';
import { AppTheme, readable, wordsOn } from '@/framework/AppTheme';
import { BILL_TYPE_ITEM_DELETE } from '@/framework/billStates';

type ButtonType = 'light' | 'gray' | 'white' | 'outline' | 'quiet';

interface Props {
  text: string;
  onClick(): void;
  type?: ButtonType;
  style?: StyleProp<ViewStyle>;
}

interface Look {
  ground: string;
  pressed: string;
  label: string;
  shadow?: string;
  border?: string;
}

const LOOKS: Record<ButtonType, Look> = {
  light: {
    ground: AppTheme.btnPrimaryColor,
    pressed: AppTheme.btnPressedColor,
    label: '#FFFFFF',
    shadow: '0px 4px 12px rgba(31,111,235,0.24)',
  },
  gray: { ground: '#CBCBCB', pressed: '#CBCBCB', label: '#3A4450' },
  white: {
    ground: '#FFFFFF',
    pressed: '#FFFFFF',
    label: '#000000',
    shadow: '0px 2px 10px rgba(17,24,33,0.16)',
  },
  outline: {
    ground: '#FFFFFF',
    pressed: AppTheme.pageColor,
    label: AppTheme.primaryColor,
    border: AppTheme.primaryColor,
  },
  quiet: {
    ground: '#FFFFFF',
    pressed: AppTheme.pageColor,
    label: '#000000',
    border: AppTheme.iconColor,
  },
};

/** Never the button that catches the eye. */
const DELETION: Look = { ...LOOKS.quiet, label: readable(AppTheme.todoColor) };

/** The wide button of overlays and of pages that are no forms. */
export const ButtonView = ({ text, onClick, type = 'light', style }: Props) => {
  // The text decides before the type. A type that is not in the table, should one get past the
  // type check, falls back to light.
  const look = text === BILL_TYPE_ITEM_DELETE ? DELETION : (LOOKS[type] ?? LOOKS.light);
  // Flattened because style may be a nested array, from which backgroundColor can't be read
  // directly.
  const ground = StyleSheet.flatten(style)?.backgroundColor;
  // The look's label may not show on another ground, white on a pale one for instance, so wordsOn
  // chooses the colour there. As style comes last, the caller's ground also stays while pressed.
  const color = ground ? wordsOn(ground) : look.label;
  return (
    <Pressable
      role="button"
      onPress={() => onClick()}
      style={({ pressed }) => [
        styles.box,
        { backgroundColor: pressed ? look.pressed : look.ground, boxShadow: look.shadow },
        look.border && { borderWidth: 1, borderColor: look.border },
        style,
      ]}
    >
      {/* Some phones cut the last character of a centred text that no blank follows. */}
      <Text style={[styles.label, { color }]}>{`${text} `}</Text>
    </Pressable>
  );
};

const styles = StyleSheet.create({
  box: {
    minHeight: 46,
    paddingHorizontal: 24,
    borderRadius: AppTheme.buttonRadius,
    justifyContent: 'center',
    alignItems: 'center',
  },
  label: { fontSize: 16, textAlign: 'center' },
});
