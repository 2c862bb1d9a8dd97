import { Component } from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { AppTheme, readable, tint, wordsOn } from '@/framework/AppTheme';

interface Props {
  text: string;
  color: string;
  /** Without it the button is a badge. */
  onClick?(): void;
  disabled?: boolean;
  noShadow?: boolean;
  textStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
}

interface NativeProps {
  style?: StyleProp<ViewStyle>;
}

const DEFAULT_RADIUS = 15;

const radiusFor = (height: ViewStyle['height']) => {
  if (height === undefined || height === null) return DEFAULT_RADIUS;
  return typeof height === 'number' ? height / 2 : 0;
};

const castShadow = (color: unknown) =>
  /^#\w{6}$/.test(String(color)) && { boxShadow: `0px 2px 6px ${tint(String(color), 0.25)}` };

/** Rounds the button by its height and lets it cast a shadow of its own colour. */
const completeStyle = (style: StyleProp<ViewStyle>, noShadow?: boolean): ViewStyle | undefined => {
  const flat = StyleSheet.flatten(style);
  if (!flat) return undefined;
  const { height, backgroundColor, borderColor } = flat;
  return {
    borderRadius: radiusFor(height),
    ...(!noShadow && castShadow(backgroundColor)),
    ...(borderColor && { borderWidth: StyleSheet.hairlineWidth }),
    ...flat,
    // Large letters need more room.
    ...(typeof height === 'number' && { height: undefined, minHeight: height }),
  };
};

/** Not to the sides: there the next button may stand. */
const touchMargin = (height: unknown) => {
  const margin = Math.max(0, (AppTheme.touchSize - (typeof height === 'number' ? height : 32)) / 2);
  return { top: margin, bottom: margin };
};

/** The small round button of forms and list rows, in the caller's colours. */
export class StatusActionButton extends Component<Props, NativeProps> {
  state: NativeProps = {};

  /** Changes the look without the page having to draw the button again. */
  setNativeProps({ style }: NativeProps) {
    this.setState({ style });
  }

  render() {
    const { text, color, onClick, disabled, noShadow, textStyle, style } = this.props;
    const hasShadow = !noShadow || !onClick;
    const ground = StyleSheet.flatten([style, this.state.style]).backgroundColor;
    const box = [
      styles.box,
      hasShadow && styles.shadow,
      completeStyle([style, this.state.style], !hasShadow),
    ];
    const label = (
      <Text
        style={[
          styles.label,
          onClick && textStyle,
          { color: color === '#FFFFFF' ? wordsOn(ground) : readable(color) },
        ]}
      >
        {text}
      </Text>
    );
    return (
      <Pressable
        role={onClick && 'button'}
        disabled={disabled || !onClick}
        hitSlop={touchMargin(StyleSheet.flatten(style)?.height)}
        style={({ pressed }) => [...box, pressed && styles.pressed]}
        onPress={() => onClick?.()}
      >
        {/* Browsers know no `hitSlop`. */}
        {onClick && <View style={styles.touch} />}
        {label}
      </Pressable>
    );
  }
}

const styles = StyleSheet.create({
  box: {
    minHeight: 28,
    paddingHorizontal: 14,
    flexDirection: 'row',
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: AppTheme.cardColor,
    borderRadius: DEFAULT_RADIUS,
  },
  touch: {
    position: 'absolute',
    left: 0,
    right: 0,
    top: '50%',
    height: AppTheme.touchSize,
    marginTop: -AppTheme.touchSize / 2,
    zIndex: -1,
  },
  shadow: { boxShadow: '0px 1px 4px rgba(17,24,33,0.12)' },
  label: { fontSize: 14, textAlign: 'center' },
  pressed: { opacity: 0.5 },
});
