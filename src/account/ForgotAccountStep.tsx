/*
 * Asks for the account name and the characters in a picture, then passes the picture code up. The
 * name belongs to the parent, which gets each change and the moment the field is left, while the
 * picture code lives here until it is submitted. Both the button and the keyboard's submit key
 * lead to `submit`.
 */
import { Component, createRef } from 'react';
import { View } from 'react-native';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { AnimatedTextInput } from './AnimatedTextInput';
import { stepStyles } from './stepStyles';

interface Props {
  username: string;
  isReadOnly?: boolean;
  /** The address of the picture to read. */
  url: string | null;
  onChangeUsername(username: string): void;
  onLeaveUsername(): void;
  onNewPicture(): void;
  onSubmit(pictureCode: string): void;
  onFault(text: string): void;
}

/** Whose password was forgotten, and that a person asks. */
export class ForgotAccountStep extends Component<Props, { pictureCode: string }> {
  state = { pictureCode: '' };
  private codeField = createRef<AnimatedTextInput>();

  /**
   * `url` is the previous address. Replacing a picture clears the code typed for it, but the first
   * one arriving, from null to an address, leaves the input alone. The setState causes no loop,
   * since the next update sees equal addresses.
   */
  componentDidUpdate({ url }: Props) {
    if (url && url !== this.props.url) this.setState({ pictureCode: '' });
  }

  private submit = () => {
    const { pictureCode } = this.state;
    // The button is enabled as soon as both fields hold something, and the keyboard does not ask
    // the button, so the real test is here: 'abc' is refused, 'abcd' goes through.
    if (this.props.username && pictureCode.length > 3) this.props.onSubmit(pictureCode);
    else this.props.onFault('请输入有效信息后重试');
  };

  render() {
    const { username, isReadOnly, url, onChangeUsername, onLeaveUsername, onNewPicture } = this.props;
    const { pictureCode } = this.state;
    return (
      <View>
        <View style={stepStyles.fields}>
          <AnimatedTextInput
            animateText="账户名"
            placeholder="请输入账户名称"
            value={username}
            inputProps={{ readOnly: isReadOnly, autoComplete: 'username', returnKeyType: 'next' }}
            onChangeText={onChangeUsername}
            onInputBlur={onLeaveUsername}
            onSubmit={() => this.codeField.current?.focus()}
          />
          <AnimatedTextInput
            ref={this.codeField}
            kind="picture"
            animateText="图片验证码"
            value={pictureCode}
            imageUrl={url}
            inputProps={{ autoComplete: 'off', returnKeyType: 'next' }}
            onImageClick={onNewPicture}
            onChangeText={text => this.setState({ pictureCode: text })}
            onSubmit={this.submit}
          />
        </View>
        <ActionButton text="下一步" isDisabled={() => !username || !pictureCode} onPress={this.submit} />
      </View>
    );
  }
}
