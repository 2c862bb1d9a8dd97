/*
 * Adds a button to a `TextInputNormal` that switches between masked and readable text. The state
 * here is the masking alone; the text stays with the owner. An owner can replace `autoComplete`,
 * which stands before the spread, but not `secureTextEntry` or `end`, which stand after it.
 */
import { Component, createRef } from 'react';
import { StyleSheet } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { IconButton } from '../buttons/IconButton';
import { type InputProps, TextInputNormal } from './TextInputNormal';

/** Masks its text until the user asks to see it. */
export class TextInputPassword extends Component<InputProps, { isShown: boolean }> {
  /**
   * A new mount starts masked again, whatever was shown before.
   */
  state = { isShown: false };
  private field = createRef<TextInputNormal>();

  focus() {
    this.field.current?.focus();
  }

  /**
   * Works from the latest state, so two quick taps end where they began.
   */
  private flip = () => this.setState(({ isShown }) => ({ isShown: !isShown }));

  render() {
    const { isShown } = this.state;
    return (
      <TextInputNormal
        autoComplete="current-password"
        {...this.props}
        ref={this.field}
        secureTextEntry={!isShown}
        end={
          <IconButton
            icon={isShown ? 'icon_password_shown' : 'icon_password_hidden'}
            size={20}
            color={AppTheme.thirdTextColor}
            label={isShown ? '隐藏密码' : '显示密码'}
            style={styles.eye}
            onPress={this.flip}
          />
        }
      />
    );
  }
}

const styles = StyleSheet.create({
  eye: {
    width: AppTheme.touchSize + 4,
    height: AppTheme.touchSize,
    justifyContent: 'center',
    alignItems: 'center',
  },
});
