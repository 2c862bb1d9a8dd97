/*
 * Shows the sign-in form and turns the outcome of a sign-in into the next page or a message. Input
 * lands in the component state, `start` checks it and `run` calls the `login` prop. The result is
 * no return value: it arrives as new `status` and `update` props, which `componentDidUpdate` hands
 * to `followLogin`. A token waiting in `storage` goes through `run` as well, but with
 * `loginThird`. The consent itself is kept by `privacyConsent`; `isDisabled` is a copy that
 * `readConsent` refreshes.
 */
import { Component, createRef } from 'react';
import { Keyboard, Pressable, StatusBar, StyleSheet, Text, View } from 'react-native';
import { features } from '@/core/features';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { overlay } from '@/framework/overlay';
import { refuseBlindTap } from '@/framework/refuseBlindTap';
import { Toast } from '@/framework/Toast';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { KeyboardScrollView } from '@/platform/keyboard';
import { orientation } from '@/platform/orientation';
import { FileTask } from '@/services/transfer/FileTask';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { TextInputNormal } from '@/ui/inputs/TextInputNormal';
import { TextInputPassword } from '@/ui/inputs/TextInputPassword';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { BimSwitch } from '@/ui/rows/BimSwitch';
import { ConsentMark } from './ConsentMark';
import { LoginLogo } from './LoginLogo';
import { SIGN_ON_FAILED } from './login';
import type { LoginInState } from './loginIn';
import { openMainPage } from './openMainPage';
import { PrivacyConsentDialog } from './PrivacyConsentDialog';
import { PrivacyPolicyOverlay } from './PrivacyPolicyOverlay';
import { privacyConsent } from './privacyConsent';

const NETWORK_CHECK_MS = 1000;

interface Props extends Pick<LoginInState, 'status' | 'isSuccess' | 'userName' | 'update'> {
  navigation: Navigation;
  login(userName: string, password: string, isInner?: boolean): Promise<void>;
  loginThird(token: string): Promise<void>;
  reset(): void;
}

interface State {
  username: string;
  password: string;
  /** The user has not agreed to the privacy policy. */
  isDisabled: boolean;
  switchValue: boolean;
}

export class LoginView extends Component<Props, State> {
  /**
   * A name in the store wins over the stored one. The switch starts on only if the storage holds
   * exactly the string '1'.
   */
  state: State = {
    username: this.props.userName || storage.getLoginUserName(),
    password: '',
    isDisabled: privacyConsent.isMissing(),
    switchValue: storage.isLoginInner() === '1',
  };
  private passwordField = createRef<TextInputPassword>();
  /**
   * A plain field and not state, because `setState` may take effect later, while a second press
   * must see the flag at once.
   */
  private isBusy = false;
  private networkCheck: ReturnType<typeof setTimeout> | undefined;

  componentDidMount() {
    const { navigation } = this.props;
    // A root navigation that is already set is kept.
    if (!storage.getRootNavigation()) storage.setRootNavigation(navigation);
    orientation.lockToPortrait?.();
    // An expired sign-in can end a page with an open sheet.
    overlay.hideAll();
    FileTask.clearInstance();
    if (storage.isPrivateDisabled()) this.askConsent();
    privacyConsent.followPolicy(this.readConsent);
    // The check waits a second, and the timer is cleared on unmounting, so that it does not fire
    // for a page that was left before.
    this.networkCheck = setTimeout(() => NetWorkUtil.showOverlay(false), NETWORK_CHECK_MS);
    this.signOnFromPortal();
  }

  /**
   * `update` is compared beside `status`, so that a repeated outcome with the same text, such as a
   * second wrong password, can still be followed.
   */
  componentDidUpdate({ status, update }: Props) {
    if (status !== this.props.status || update !== this.props.update) this.followLogin();
  }

  componentWillUnmount() {
    clearTimeout(this.networkCheck);
  }

  private signOnFromPortal() {
    const token = storage.loginTokenThird;
    // Taken out before it is used, so that a login page opened later does not try the same token
    // again.
    storage.loginTokenThird = null;
    if (token) this.run(() => this.props.loginThird(token));
  }

  /**
   * Sorts the outcome by `status` first and `isSuccess` second. While the status is '正在登录' no
   * branch matches and the loading toast stays. A failure with a status other than the two named
   * at the end only hides the toast here.
   */
  private followLogin() {
    const { status, isSuccess, navigation, reset } = this.props;
    // This sign-in leads to the password page and not to the main one. The typed password goes
    // along as the old one, read from the state that this page still holds.
    if (status === '初始登录成功') {
      reset();
      Toast.hide();
      // No tap opens this page, so it must not be taken for a double one and dropped.
      navigation.push('ChangePasswordPage', { oldPassword: this.state.password });
    } else if (status === '登录成功' && isSuccess) {
      reset();
      this.openMain();
    } else if (!isSuccess && status !== '正在登录') {
      Toast.hide();
      if (status === '登录失败') this.showWrongPassword();
      if (status === SIGN_ON_FAILED) this.showFailedSignOn();
    }
  }

  private openMain() {
    const { navigation } = this.props;
    // The toast is left showing when `openMainPage` takes over; only the offline way hides it
    // here.
    if (OfflineStateUtil.isOnLine()) return openMainPage(navigation);
    Toast.hide();
    storage.gotoHomeMain(navigation);
  }

  private showWrongPassword() {
    Keyboard.dismiss();
    ActionModal.alertTip('提示', '账号或密码错误', { text: '知道了' });
  }

  private showFailedSignOn() {
    ActionModal.alertTip(SIGN_ON_FAILED, '请从原系统重新进入，或在此输入账号登录。', { text: '知道了' });
  }

  /**
   * At least two characters for the name and six for the password: 'ab' with 'abc123' passes, 'ab'
   * with 'abc12' does not.
   */
  private canLogin = () => this.state.username.length > 1 && this.state.password.length > 5;

  /** One login at a time, however often the button is pressed: wrong passwords are counted. */
  private async run(signIn: () => Promise<void>) {
    if (this.isBusy || refuseBlindTap()) return;
    // Set before the first `await`, so a second press during the request already returns above.
    this.isBusy = true;
    Keyboard.dismiss();
    // Not hidden in this method: `followLogin` reacts to the outcome, and hides the toast itself
    // after a failure.
    Toast.loading();
    await signIn();
    this.isBusy = false;
  }

  /**
   * Reached from the button, from the return key of the password field and from the consent
   * dialog. It therefore checks the lengths itself and does not rely on the button being disabled.
   */
  private start = () => {
    const { username, password, isDisabled, switchValue } = this.state;
    if (!this.canLogin()) return;
    // The dialog calls `start` again after the user has agreed; by then `readConsent` has
    // refreshed `isDisabled`, and the second pass gets beyond this line.
    if (isDisabled && features.isShowPrivate()) return this.askConsent();
    // The third argument is the reverse of the switch: with the inner login module, switch off
    // gives true and switch on gives false. Without the module it is false whatever the switch
    // says.
    this.run(() =>
      this.props.login(username.trim(), password, features.hasInnerLoginModule() && !switchValue),
    );
  };

  /**
   * Also opened on mounting, when the fields may be incomplete. `start` then returns without a
   * request, and the user finds the form with the consent already given.
   */
  private askConsent = () => PrivacyConsentDialog.show(this.start, this.readConsent);

  /**
   * Reads the stored consent again instead of taking a value, so it serves the dialog, the mark
   * and `followPolicy` alike.
   */
  private readConsent = () => this.setState({ isDisabled: privacyConsent.isMissing() });

  private onChangeUsername = (username: string) => {
    // A line break stands for the return key here. Text that contains one never reaches the state,
    // so the name stays as it was before the key.
    if (username.includes('\n')) this.passwordField.current?.focus();
    else this.setState({ username });
  };

  private onChangePassword = (password: string) => {
    // `start` uses the password already in the state, which lacks the break.
    if (password.includes('\n')) this.start();
    else this.setState({ password });
  };

  private toggleConsent = () => {
    // `isDisabled` means "not agreed", so its present value is just the new consent: true saves an
    // agreement, false takes it back.
    privacyConsent.save(this.state.isDisabled);
    this.readConsent();
  };

  private switchInner = (switchValue: boolean) => {
    // Stored with each flip, not first with a successful sign-in.
    storage.saveLoginInner(switchValue);
    this.setState({ switchValue });
  };

  private openForgot = () => {
    // Trimmed as in `start`, so both pages work with the same name.
    const params = { title: '找回密码', userName: this.state.username.trim() };
    storage.pushNext(this.props.navigation, 'ForgotPage', params);
  };

  private renderFields() {
    const { username, password } = this.state;
    return (
      <View style={styles.fields}>
        <TextInputNormal
          icon="icon_user"
          placeholder="账户名"
          accessibilityLabel="账户名"
          autoComplete="username"
          returnKeyType="next"
          value={username}
          onChangeText={this.onChangeUsername}
        />
        <TextInputPassword
          ref={this.passwordField}
          icon="icon_password"
          placeholder="密码"
          accessibilityLabel="密码"
          returnKeyType="go"
          value={password}
          onChangeText={this.onChangePassword}
        />
      </View>
    );
  }

  private renderInnerSwitch() {
    return (
      <View style={styles.inner}>
        <Text style={styles.innerLabel}>供方参建人员</Text>
        <BimSwitch label="供方参建人员" value={this.state.switchValue} onValueChange={this.switchInner} />
      </View>
    );
  }

  private renderConsent() {
    return (
      <View style={styles.consent}>
        <ConsentMark
          text="登录即代表您已同意"
          size={12}
          isAgreed={!this.state.isDisabled}
          onPress={this.toggleConsent}
        />
        <Pressable role="link" style={styles.policy} onPress={PrivacyPolicyOverlay.show}>
          <Text style={styles.policyName}>{features.getPrivateDisplayName()}</Text>
        </Pressable>
      </View>
    );
  }

  /**
   * The inner switch, the forgotten password link and the consent row depend on `features`. The
   * button is disabled for the lengths only: with the consent missing it must stay pressable,
   * because `start` is what opens the dialog.
   */
  render() {
    return (
      <View style={styles.page}>
        <StatusBar barStyle="dark-content" />
        <KeyboardScrollView bounces={false} contentContainerStyle={styles.content}>
          <LoginLogo />
          <Text style={styles.title}>用户登录</Text>
          {this.renderFields()}
          {features.hasInnerLoginModule() && this.renderInnerSwitch()}
          <ActionButton text="登 录" isDisabled={() => !this.canLogin()} onPress={this.start} />
          {features.hasForgetPwdModule() && (
            <Pressable role="link" style={styles.forgot} onPress={this.openForgot}>
              <Text style={styles.forgotText}>忘记密码</Text>
            </Pressable>
          )}
          {features.isShowPrivate() && this.renderConsent()}
        </KeyboardScrollView>
      </View>
    );
  }
}

/**
 * `content` grows to the full height, which gives the `auto` margin of `consent` the free space
 * that pushes that row to the bottom.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#FFFFFF' },
  content: { flexGrow: 1, paddingHorizontal: 28, paddingTop: 84, paddingBottom: 29 },
  title: { marginTop: 24, fontSize: 26, lineHeight: 36, fontWeight: 'bold', color: AppTheme.textColor },
  fields: { marginTop: 28, marginBottom: 15, gap: 14 },
  inner: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  innerLabel: { fontSize: 14, color: AppTheme.secondTextColor },
  forgot: {
    minHeight: AppTheme.touchSize,
    marginTop: -6,
    alignSelf: 'flex-end',
    justifyContent: 'center',
  },
  forgotText: { fontSize: 14, color: AppTheme.secondTextColor },
  consent: {
    marginTop: 'auto',
    marginHorizontal: -20,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    alignItems: 'center',
  },
  policy: { minHeight: AppTheme.touchSize, justifyContent: 'center' },
  policyName: { fontSize: 12, color: AppTheme.primaryColor },
});
