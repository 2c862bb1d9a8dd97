/*
 * Draws one of three inputs with a name above it and an error below. The text belongs to the
 * parent and comes back through value, while the focus is kept here. After each update the two
 * together decide whether the name fades in or out.
 */
import { Component, createRef, type RefObject } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';
import { AppTheme, readable } from '@/framework/AppTheme';
import { TextInputImage } from '@/ui/inputs/TextInputImage';
import { type InputProps, TextInputNormal } from '@/ui/inputs/TextInputNormal';
import { TextInputPassword } from '@/ui/inputs/TextInputPassword';

interface Props {
  /** Names the field: above it while it has the focus or a text, else inside, unless a placeholder is given. */
  animateText: string;
  placeholder?: string;
  value: string;
  onChangeText(text: string): void;
  onInputFocus?(): void;
  onInputBlur?(): void;
  /** The return key. */
  onSubmit?(): void;
  /**
   * Text if not given. Only a picture field uses imageUrl and onImageClick.
   */
  kind?: 'text' | 'password' | 'picture';
  imageUrl?: string | null;
  onImageClick?(): void;
  errorText?: string;
  inputProps?: InputProps;
}

/** A field of the password pages; its name rises out of it when it is used. */
export class AnimatedTextInput extends Component<Props, { hasFocus: boolean }> {
  state = { hasFocus: false };
  /**
   * Typed by the one method needed of all three inputs, hence the casts in renderField.
   */
  private field = createRef<{ focus(): void }>();
  /**
   * A field that starts with a text shows its name at once, without movement.
   */
  private label = new Animated.Value(this.props.value ? 1 : 0);

  componentDidUpdate() {
    const toValue = this.state.hasFocus || this.props.value ? 1 : 0;
    // The native driver can move only opacity and transforms, not layout, so the hidden name keeps
    // its space. A new start takes over from a running one where that stands.
    Animated.timing(this.label, { toValue, duration: 150, useNativeDriver: true }).start();
  }

  focus() {
    this.field.current?.focus();
  }

  private onFocus = () => {
    this.setState({ hasFocus: true });
    this.props.onInputFocus?.();
  };

  private onBlur = () => {
    this.setState({ hasFocus: false });
    this.props.onInputBlur?.();
  };

  /**
   * A line break is taken for the return key and the text holding it is not passed on: after
   * 'abc\n' the value stays 'abc'.
   */
  private onChangeText = (text: string) => {
    if (text.includes('\n')) this.props.onSubmit?.();
    else this.props.onChangeText(text);
  };

  private renderField() {
    const {
      animateText,
      placeholder = animateText,
      value,
      kind = 'text',
      inputProps,
      errorText,
    } = this.props;
    const { imageUrl, onImageClick } = this.props;
    // What follows inputProps wins over it, so a style or onFocus given there has no effect. The
    // placeholder goes while the field has the focus, as the name then stands above.
    const props = {
      ...inputProps,
      accessibilityLabel: animateText,
      placeholder: this.state.hasFocus ? '' : placeholder,
      value,
      style: errorText ? styles.wrong : undefined,
      onChangeText: this.onChangeText,
      onFocus: this.onFocus,
      onBlur: this.onBlur,
    };
    if (kind === 'password')
      return <TextInputPassword {...props} ref={this.field as RefObject<TextInputPassword>} />;
    if (kind === 'text') return <TextInputNormal {...props} ref={this.field as RefObject<TextInputNormal>} />;
    const ref = this.field as RefObject<TextInputImage>;
    return <TextInputImage {...props} imageUrl={imageUrl} onImageClick={onImageClick} ref={ref} />;
  }

  render() {
    const { animateText, errorText } = this.props;
    // At 0 the name is invisible and 14 lower; halfway it is 7 lower at half opacity.
    const translateY = this.label.interpolate({ inputRange: [0, 1], outputRange: [14, 0] });
    return (
      <View>
        <Animated.Text
          aria-hidden
          style={[styles.label, { opacity: this.label, transform: [{ translateY }] }]}
        >
          {animateText}
        </Animated.Text>
        {this.renderField()}
        {!!errorText && <Text style={styles.error}>{errorText}</Text>}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  label: { fontSize: 13, lineHeight: 20, marginBottom: 4, color: AppTheme.thirdTextColor },
  wrong: { borderColor: AppTheme.todoColor },
  error: { marginTop: 6, fontSize: 13, lineHeight: 18, color: readable(AppTheme.todoColor) },
});
