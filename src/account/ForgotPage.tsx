/*
 * Connects `ForgotView` to the `forgot` part of the store and its actions, and attaches the
 * navigation options, whose title starts at page 1 until the view sets its own.
 */
import { connect } from 'react-redux';
import { type ForgotRoute, ForgotView, titleOf } from './ForgotView';
import {
  type ForgotState,
  gotoPage,
  imageCode,
  init,
  phoneCode,
  phoneCodeVerify,
  reset,
  userCheck,
} from './forgot';

const mapState = ({ forgot }: { forgot: ForgotState }) => ({ forgot });
const actions = { gotoPage, imageCode, init, phoneCode, phoneCodeVerify, reset, userCheck };

export const ForgotPage = Object.assign(connect(mapState, actions)(ForgotView), {
  navigationOptions: ({ route }: { route: ForgotRoute }) => ({
    title: titleOf(route),
    gestureEnabled: false,
  }),
});
