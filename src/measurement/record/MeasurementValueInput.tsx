import { Component, createRef } from 'react';
import { type StyleProp, StyleSheet, Text, type TextInput, View, type ViewStyle } from 'react-native';
import type { Judgement } from '@/core/measurementTypes';
import { AppTheme, readable, tint } from '@/framework/AppTheme';
import { toMeasurementQualifiedColor } from '@/framework/billStates';
import { PlainInput } from '@/ui/inputs/PlainInput';
import { toNumberText } from '@/ui/inputs/toNumberText';

interface Props {
  title: string;
  text: string;
  isOk: Judgement;
  /** The keys of the page write into this field. */
  isActive: boolean;
  style?: StyleProp<ViewStyle>;
  onChangeText(text: string): void;
  onFocus(): void;
  onSubmit(): void;
}

/** A measured value, in the colour of its result. The page has keys of its own, so no keyboard opens. */
export class MeasurementValueInput extends Component<Props> {
  private input = createRef<TextInput>();

  componentDidMount() {
    if (this.props.isActive) this.focus();
  }

  componentDidUpdate(previous: Props) {
    if (this.props.isActive && !previous.isActive) this.focus();
  }

  /** With a keyboard, too, the first digit replaces what stood there. Phones have no `select`. */
  private focus() {
    const input = this.input.current as (TextInput & { select?(): void }) | null;
    input?.focus();
    input?.select?.();
  }

  render() {
    const { title, text, isOk, isActive, style, onChangeText, onFocus, onSubmit } = this.props;
    const color = isOk === null ? AppTheme.textColor : readable(toMeasurementQualifiedColor(isOk));
    return (
      <View
        style={[
          styles.box,
          isOk === false && { borderColor: color, backgroundColor: tint(color) },
          isActive && styles.active,
          style,
        ]}
      >
        <Text numberOfLines={1} maxFontSizeMultiplier={AppTheme.headerTextScale} style={styles.title}>
          {title}
        </Text>
        <PlainInput
          ref={this.input}
          value={text}
          accessibilityLabel={title}
          inputMode="none"
          showSoftInputOnFocus={false}
          submitBehavior="submit"
          style={[styles.input, { color }, isOk === false && styles.failed]}
          onChangeText={typed => onChangeText(toNumberText(typed))}
          onFocus={onFocus}
          onSubmitEditing={onSubmit}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  box: {
    minHeight: 64,
    borderWidth: 1.5,
    borderColor: AppTheme.lineColor,
    borderRadius: AppTheme.buttonRadius,
    overflow: 'hidden',
    backgroundColor: AppTheme.cardColor,
  },
  active: { borderColor: AppTheme.primaryColor },
  title: {
    position: 'absolute',
    top: 5,
    left: 6,
    right: 6,
    fontSize: 12,
    lineHeight: 16,
    color: AppTheme.thirdTextColor,
  },
  // Fills the box, so that a finger finds the field wherever it touches it.
  input: {
    flex: 1,
    paddingTop: 22,
    paddingBottom: 0,
    paddingHorizontal: 6,
    fontSize: 22,
    fontWeight: '600',
  },
  failed: { textDecorationLine: 'underline' },
});
