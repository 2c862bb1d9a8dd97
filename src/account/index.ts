/*
 * Gathers the account pages and the two sign-in reducers into one object. Each page stands behind
 * a function, so a caller gets the component itself, unrendered.
 */
import type { Reducer } from 'redux';
import { ChangePasswordPage } from './ChangePasswordPage';
import { ChoosePage } from './ChoosePage';
import { ForgotPage } from './ForgotPage';
import { forgotReducer } from './forgot';
import { GuidePage } from './GuidePage';
import { LoginPage } from './LoginPage';
import { loginInReducer } from './loginIn';

export const accountPackage = {
  pages: {
    ChangePasswordPage: () => ChangePasswordPage,
    ChoosePage: () => ChoosePage,
    ForgotPage: () => ForgotPage,
    GuidePage: () => GuidePage,
    LoginPage: () => LoginPage,
    // A second name for ChoosePage: both keys lead to the same component.
    TenantPage: () => ChoosePage,
  },
  reducers: { forgot: forgotReducer, loginIn: loginInReducer as Reducer },
};
