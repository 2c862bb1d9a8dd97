/*
 * Takes the new password twice and hands it to the parent once both entries agree and the rule is
 * met. Each fault appears under the field it concerns, and that field gets the focus. Typing in
 * either field clears both messages.
 */
import { Component, createRef } from 'react';
import { Text, View } from 'react-native';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { AnimatedTextInput } from './AnimatedTextInput';
import { isResetPassword } from './passwordRules';
import { stepStyles } from './stepStyles';

interface State {
  password: string;
  password1: string;
  passwordError: string;
  confirmError: string;
}

/**
 * Spread into state wherever messages are cleared, so that the two are reset together.
 */
const NO_ERRORS = { passwordError: '', confirmError: '' };

export class ForgotPasswordStep extends Component<{ onSubmit(password: string): void }, State> {
  state: State = { password: '', password1: '', ...NO_ERRORS };
  private passwordField = createRef<AnimatedTextInput>();
  private confirmField = createRef<AnimatedTextInput>();

  private submit = () => {
    const { password, password1 } = this.state;
    // Comes before the checks: the updates apply in order, so an old message goes and at most one
    // new one remains.
    this.setState(NO_ERRORS);
    // Equality is tested before the rule, so the rule is applied to a value both fields share. The
    // button is disabled only while both are empty; 'abc123' with an empty confirmation gets this
    // far and is told that the two differ.
    if (password !== password1) {
      this.setState({ confirmError: '两次密码输入不一致！' });
      this.confirmField.current?.focus();
    } else if (!isResetPassword(password)) {
      this.setState({ passwordError: '密码不符合规则！' });
      this.passwordField.current?.focus();
    } else this.props.onSubmit(password);
  };

  render() {
    const { password, password1, passwordError, confirmError } = this.state;
    // `as const` keeps the literal type instead of widening it to string.
    const inputProps = { autoComplete: 'new-password' } as const;
    return (
      <View>
        <View style={stepStyles.fields}>
          <AnimatedTextInput
            ref={this.passwordField}
            kind="password"
            animateText="密码"
            placeholder="请输入用户密码"
            value={password}
            errorText={passwordError}
            inputProps={inputProps}
            onChangeText={text => this.setState({ password: text, ...NO_ERRORS })}
            onSubmit={() => this.confirmField.current?.focus()}
          />
          <AnimatedTextInput
            ref={this.confirmField}
            kind="password"
            animateText="确认"
            placeholder="确认密码"
            value={password1}
            errorText={confirmError}
            inputProps={inputProps}
            onChangeText={text => this.setState({ password1: text, ...NO_ERRORS })}
            onSubmit={this.submit}
          />
        </View>
        <Text style={stepStyles.rule}>备注：请将新密码设置为6-20位，至少含数字／字母／字符两种组合。</Text>
        <ActionButton text="完  成" isDisabled={() => !password && !password1} onPress={this.submit} />
      </View>
    );
  }
}
