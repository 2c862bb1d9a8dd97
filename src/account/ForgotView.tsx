/*
 * Leads through the account name, the texted code and the new password, with the current page
 * number held in the store. A step hands its input to `run`, which starts one store request; the
 * answer comes back as changed props. `componentDidUpdate` then shows the next step when `page`
 * differs and the result when `errorCount` differs. Going back and sending are both refused while
 * a request runs or the page is closing.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme, readable } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { hardwareBack } from '@/platform/hardwareBack';
import { KeyboardScrollView } from '@/platform/keyboard';
import { BarItems } from '@/ui/bars/BarItems';
import { ForgotAccountStep } from './ForgotAccountStep';
import { ForgotCodeStep } from './ForgotCodeStep';
import { ForgotPasswordStep } from './ForgotPasswordStep';
import type { ForgotState } from './forgot';

/**
 * Goes with the 1.5 that `close` gives its message, leaving that message time to be read before
 * the page goes.
 */
const CLOSE_DELAY_MS = 1600;
/**
 * Compared as text after `String(statusCode)`, so the number and the string both match.
 */
const ASK_NEW_PICTURE = '601';

export interface ForgotRoute {
  params?: { title?: string; userName?: string; readOnly?: boolean };
}

interface Props {
  navigation: Navigation;
  route: ForgotRoute;
  forgot: ForgotState;
  imageCode(): Promise<void>;
  userCheck(userName: string): Promise<void>;
  phoneCode(userName: string, pictureCode: string, signupKey: string): Promise<void>;
  phoneCodeVerify(userName: string, verifyCode: string): Promise<void>;
  reset(userName: string, verifyCode: string, password: string): Promise<void>;
  gotoPage(page: number): void;
  init(): void;
}

/**
 * The default page serves the navigation options, which know no state. Without a title in the
 * route the result is 密码管理（1/3）.
 */
export const titleOf = ({ params }: ForgotRoute, page = 1) => `${params?.title ?? '密码管理'}（${page}/3）`;

/** A new password in three steps for somebody who cannot sign in. */
export class ForgotView extends Component<Props, { username: string; notice: string }> {
  /**
   * The route's name goes before the one in the store. `??` passes over a missing name but keeps
   * an empty one.
   */
  state = { username: this.props.route.params?.userName ?? this.props.forgot.userName ?? '', notice: '' };
  private isBusy = false;
  /**
   * Also serves as a flag: once the timer is set, `run`, `stepBack` and a second `close` do
   * nothing.
   */
  private closing: ReturnType<typeof setTimeout> | undefined;
  private stopBackButton: (() => void) | null = null;

  componentDidMount() {
    this.stopBackButton = hardwareBack.onBack(() => {
      this.stepBack();
      // Claims the press even when `stepBack` ignores it, so that the phone's button cannot leave
      // the page during a request.
      return true;
    });
    this.showStep();
  }

  componentDidUpdate({ forgot }: Props) {
    const { page, errorCount } = this.props.forgot;
    if (page !== forgot.page) this.showStep();
    // A counter and not the text is compared, so the same message twice in a row is still noticed.
    if (errorCount !== forgot.errorCount) this.showAnswer();
  }

  componentWillUnmount() {
    this.stopBackButton?.();
    // Without this, the timer could still pop a page after this one has gone.
    clearTimeout(this.closing);
    this.props.init();
  }

  /**
   * Runs on mount and at each change of page, so returning to the first step also asks for a new
   * picture.
   */
  private showStep() {
    const { navigation, route, forgot, imageCode } = this.props;
    navigation.setOptions({
      title: titleOf(route, forgot.page),
      headerLeft: () => <BarItems navigation={navigation} needBack={this.stepBack} />,
    });
    imageCode();
  }

  private showAnswer() {
    const { type, status, statusCode, page, tip } = this.props.forgot;
    // A finished reset leaves early, because `close` shows the tip itself and with its own
    // duration.
    if (type === 'FORGOT_RESET') return this.close();
    // Either branch ends the loading message that `run` has put up.
    if (tip) Toast.success(tip, 2);
    else Toast.hide();
    this.setState({ notice: status });
    if (type === 'FORGOT_ERROR' && page === 1 && String(statusCode) === ASK_NEW_PICTURE)
      this.props.imageCode();
  }

  private close() {
    if (this.closing) return;
    Toast.success(this.props.forgot.tip ?? '', 1.5, undefined, true);
    this.closing = setTimeout(() => storage.pop(this.props.navigation), CLOSE_DELAY_MS);
  }

  private stepBack = () => {
    const { forgot, gotoPage, navigation } = this.props;
    if (this.isBusy || this.closing) return;
    this.setState({ notice: '' });
    // From page 3 this goes to 2, then to 1, and from there it leaves. The header's arrow and the
    // phone's button share this path.
    if (forgot.page > 1) gotoPage(forgot.page - 1);
    else storage.pop(navigation);
  };

  /** One request at a time, however often the button is pressed. */
  private async run(request: () => Promise<void>) {
    if (this.isBusy || this.closing) return;
    // A plain field changes at once, so a second tap before the next drawing is already refused.
    this.isBusy = true;
    Keyboard.dismiss();
    this.setState({ notice: '' });
    Toast.loading();
    await request();
    this.isBusy = false;
  }

  private showFault = (notice: string) => this.setState({ notice });

  /** Keyboards put a blank behind what they suggest. */
  private get username() {
    return this.state.username.trim();
  }

  private checkUser = () => {
    const { username } = this;
    // Leaving the field without a new name asks nothing, nor does an empty one.
    if (username && username !== this.props.forgot.userName) this.props.userCheck(username);
  };

  private renderStep() {
    const { forgot, route, imageCode, phoneCode, phoneCodeVerify, reset } = this.props;
    const { username } = this;
    if (forgot.page === 2)
      return (
        <ForgotCodeStep
          username={username}
          verifyCode={forgot.verifyCode}
          onSubmit={code => this.run(() => phoneCodeVerify(username, code))}
          onFault={this.showFault}
        />
      );
    if (forgot.page === 3)
      return (
        <ForgotPasswordStep
          onSubmit={password => this.run(() => reset(username, forgot.verifyCode, password))}
        />
      );
    // Any page other than 2 and 3 ends here. The field gets the untrimmed text, since trimming
    // while somebody types would swallow a blank just entered; the request uses the trimmed name.
    return (
      <ForgotAccountStep
        username={this.state.username}
        isReadOnly={route.params?.readOnly}
        url={forgot.url}
        onChangeUsername={text => this.setState({ username: text })}
        onLeaveUsername={this.checkUser}
        onNewPicture={imageCode}
        onSubmit={code => this.run(() => phoneCode(username, code, forgot.signupKey))}
        onFault={this.showFault}
      />
    );
  }

  render() {
    return (
      <View style={styles.page}>
        <KeyboardScrollView contentContainerStyle={styles.content}>
          <Text role="status" style={styles.notice}>
            {this.state.notice}
          </Text>
          {this.renderStep()}
        </KeyboardScrollView>
      </View>
    );
  }
}

/**
 * The notice keeps the height of one line even when empty, so a short message does not push the
 * fields down.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#FFFFFF' },
  content: { paddingHorizontal: 28, paddingVertical: 16 },
  notice: {
    minHeight: 20,
    marginBottom: 8,
    fontSize: 13,
    lineHeight: 20,
    textAlign: 'center',
    color: readable(AppTheme.todoColor),
  },
});
