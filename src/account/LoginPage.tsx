/*
 * Binds the login view to the `loginIn` slice of the store and to three sign-in actions, and hangs
 * the navigation options on the connected component.
 */
import { connect } from 'react-redux';
import { LoginView } from './LoginView';
import { login, loginThird, reset } from './login';
import type { LoginInState } from './loginIn';

const mapState = ({ loginIn }: { loginIn: LoginInState }) => ({
  status: loginIn.status,
  isSuccess: loginIn.isSuccess,
  userName: loginIn.userName,
  update: loginIn.update,
});

export const LoginPage = Object.assign(connect(mapState, { login, loginThird, reset })(LoginView), {
  navigationOptions: { title: '用户登录', headerShown: false },
});
