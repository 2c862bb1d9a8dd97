/*
 * Collects the old password, a new one and its repetition, checks them on the phone and sends the
 * change as one guarded write. The route chooses between two modes: an `oldPassword` parameter,
 * even an empty one, marks an initial password, and its absence means an ordinary change from the
 * settings. A successful send sets `hasChanged`, which `submit` reads to pick the way out and the
 * `beforeRemove` listener reads to keep the session. The flag therefore has to be set before any
 * navigation starts.
 */
import { CaretLeftIcon } from 'phosphor-react-native/src/icons/CaretLeft';
import { Component } from 'react';
import { Keyboard, Pressable, StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { LeaveGuard, leaveForm } from '@/forms/LeaveGuard';
import { isWriting, oneWrite } from '@/forms/oneWrite';
import { AppTheme, readable } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { clearCookies } from '@/platform/cookies';
import { KeyboardScrollView } from '@/platform/keyboard';
import { StatusActionButton } from '@/ui/buttons/StatusActionButton';
import { AnimatedTextInput } from './AnimatedTextInput';
import { PasswordChange } from './changePassword';
import { openMainPage } from './openMainPage';
import { findChangeFault } from './passwordRules';

const RULE = '密码规则：请将新密码设置为6-16位，数字／字母／字符至少含两种组合，不能与旧密码相同';

interface Props {
  navigation: Navigation;
  /**
   * The initial password, as it was typed at the login: nothing where a portal has signed the user in. From the settings
   * there is none at all.
   */
  route: { params?: { oldPassword?: string } };
}

/** Replaces the password. Whoever leaves without replacing an initial one is signed out. */
export class ChangePasswordPage extends Component<Props> {
  static navigationOptions = { headerShown: false };

  state = { oldPassword: this.props.route.params?.oldPassword ?? '', newPassword: '', confirmPassword: '' };
  /**
   * Compares with undefined instead of testing for truth. An empty string still counts as initial,
   * so the page then shows the initial wording together with the field for the old password.
   */
  private isInitial = this.props.route.params?.oldPassword !== undefined;
  /**
   * A plain field and not state: nothing drawn depends on it, and `submit` reads it right after
   * the write, when a setState might not have been applied yet.
   */
  private hasChanged = false;
  private change = new PasswordChange();

  componentDidMount() {
    // The page lives on while it slides out; by its end the next login may already have begun.
    this.props.navigation.addListener('beforeRemove', this.leave);
  }

  /**
   * Signs out only when an initial password was left in place. A finished change, a visit from the
   * settings and a write still under way each keep the session. It is an arrow property so that
   * `this` survives being handed over as a listener.
   */
  private leave = () => {
    if (this.hasChanged || !this.isInitial || isWriting()) return;
    clearCookies();
    storage.logout();
  };

  private goBack = () => storage.pop(this.props.navigation);

  private submit = async () => {
    const { oldPassword, newPassword } = this.state;
    // The old password is tested first, so `findChangeFault` gets the state only when that field
    // is filled. It receives all three fields, which ties their names to what it reads.
    const fault = oldPassword ? findChangeFault(this.state) : '请填写原密码';
    if (fault) return Toast.info(fault);
    Keyboard.dismiss();
    // The callback returns nothing; its outcome travels through `hasChanged`. A failure is shown
    // as a message and leaves the flag false, so the page stays open with the input intact for
    // another try.
    await oneWrite(
      async () => {
        const failure = await this.change.send(oldPassword, newPassword);
        if (failure) Toast.info(failure);
        else this.hasChanged = true;
      },
      { notice: '' },
    );
    if (!this.hasChanged) return;
    // With the flag already true, `leave` does nothing if this navigation removes the page, and
    // the user enters the app still signed in.
    if (this.isInitial) return openMainPage(this.props.navigation);
    Toast.success('修改成功', 1.5);
    leaveForm(this.props.navigation);
  };

  /**
   * The field for the old password is left out when the route brought a non-empty one. State holds
   * that value all the same, and `submit` sends it.
   */
  render() {
    const { oldPassword, newPassword, confirmPassword } = this.state;
    return (
      <View style={styles.page}>
        <LeaveGuard hasInput={false} />
        <KeyboardScrollView contentContainerStyle={styles.content}>
          <Pressable role="button" accessibilityLabel="返回" style={styles.back} onPress={this.goBack}>
            <CaretLeftIcon size={24} color={AppTheme.textColor} />
          </Pressable>
          <Text style={styles.title}>{this.isInitial ? '重置密码' : '修改密码'}</Text>
          {this.isInitial && <Text style={styles.notice}>为了您的账户安全，首次登录建议重置密码</Text>}
          <View style={styles.fields}>
            {!this.props.route.params?.oldPassword && (
              <AnimatedTextInput
                kind="password"
                animateText="原密码"
                value={oldPassword}
                inputProps={{ autoComplete: 'current-password' }}
                onChangeText={text => this.setState({ oldPassword: text })}
              />
            )}
            <AnimatedTextInput
              kind="password"
              animateText="新密码"
              value={newPassword}
              inputProps={{ autoComplete: 'new-password' }}
              onChangeText={text => this.setState({ newPassword: text })}
            />
            <AnimatedTextInput
              kind="password"
              animateText="确认密码"
              value={confirmPassword}
              inputProps={{ autoComplete: 'new-password' }}
              onChangeText={text => this.setState({ confirmPassword: text })}
              onSubmit={this.submit}
            />
          </View>
          <Text style={styles.rule}>{RULE}</Text>
          <StatusActionButton
            text="提交"
            color="#FFFFFF"
            textStyle={styles.buttonText}
            style={styles.button}
            onClick={this.submit}
          />
        </KeyboardScrollView>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#FFFFFF' },
  content: { paddingHorizontal: 28, paddingTop: 44, paddingBottom: 32 },
  back: {
    width: AppTheme.touchSize,
    height: AppTheme.touchSize,
    marginLeft: -12,
    justifyContent: 'center',
    alignItems: 'center',
  },
  title: { marginTop: 20, fontSize: 26, lineHeight: 36, fontWeight: 'bold', color: AppTheme.textColor },
  notice: { marginTop: 8, fontSize: 13, lineHeight: 20, color: readable(AppTheme.todoColor) },
  fields: { marginTop: 16, gap: 8 },
  rule: { marginTop: 12, fontSize: 12, lineHeight: 19, color: AppTheme.thirdTextColor },
  button: {
    height: 46,
    marginTop: 24,
    borderRadius: AppTheme.buttonRadius,
    backgroundColor: AppTheme.primaryColor,
  },
  buttonText: { fontSize: 17 },
});
