/*
 * Takes the code sent by text message and hands it to the parent, which does the verifying. A code
 * that is too short is reported through `onFault` without a request.
 */
import { Component } from 'react';
import { Text, View } from 'react-native';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { AnimatedTextInput } from './AnimatedTextInput';
import { stepStyles } from './stepStyles';

interface Props {
  username: string;
  verifyCode: string;
  onSubmit(verifyCode: string): void;
  onFault(text: string): void;
}

/** A phone number as an account name is nobody else's business. */
const mask = (name: string) => (name.length < 7 ? name : `${name.slice(0, 3)}****${name.slice(-4)}`);

/** The code that the account's phone has received. */
export class ForgotCodeStep extends Component<Props, { verifyCode: string }> {
  /**
   * Copied once, when the step mounts. A later change of the prop does not reach the field.
   */
  state = { verifyCode: this.props.verifyCode };

  private submit = () => {
    const { verifyCode } = this.state;
    // Four characters are the least: '123' brings the fault text, '1234' is submitted.
    if (verifyCode.length > 3) this.props.onSubmit(verifyCode);
    else this.props.onFault('请输入有效的验证码');
  };

  render() {
    const { verifyCode } = this.state;
    // From seven characters on, the name shows its first three and last four: 'constructor'
    // becomes 'con****ctor', while 'abcdef' stays whole.
    return (
      <View>
        <Text style={stepStyles.notice}>{`请输入 ${mask(this.props.username)} 收到的短信验证码`}</Text>
        <View style={stepStyles.fields}>
          <AnimatedTextInput
            animateText="手机验证码"
            placeholder="请输入手机验证码"
            value={verifyCode}
            inputProps={{ autoComplete: 'one-time-code', inputMode: 'numeric', returnKeyType: 'next' }}
            onChangeText={text => this.setState({ verifyCode: text })}
            onSubmit={this.submit}
          />
        </View>
        <ActionButton text="下一步" isDisabled={() => !verifyCode} onPress={this.submit} />
      </View>
    );
  }
}
