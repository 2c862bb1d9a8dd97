import {
  type EventArg,
  type NavigationAction,
  NavigationContext,
  type NavigationProp,
  type ParamListBase,
} from '@react-navigation/native';
import { Component } from 'react';
import { Keyboard } from 'react-native';
import { keepInput, keepOnDisk, keepOnDiskSoon, noteShown } from '@/core/keptInputs';
import type { Navigation } from '@/core/Navigation';
import { type NamedInput, openInput } from '@/core/openInput';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { askToLeave } from './askToLeave';
import { isWriting } from './oneWrite';

interface Props {
  /** Something would be lost. */
  hasInput: boolean;
  /** Puts the question in words of its own. */
  ask?(leave: () => void): void;
  /** Answers the input, for the case that its page goes although nobody has left it, as after an expired sign-in. */
  keep?(): NamedInput | undefined;
}

let isFree = false;

/** Closes pages without a question: what was put in is saved, or the user has said that it may go. */
export const withoutAsking = (leave: () => void): void => {
  isFree = true;
  try {
    leave();
  } finally {
    isFree = false;
  }
};

/**
 * Takes a form that is done out of the stack, with so many pages that belong to it, wherever its user is by then:
 * what was opened above it, say by a message, stays.
 */
export const leaveForm = (navigation: Navigation, count = 1): void => {
  // Named with its stack, the action counts from the form's own page and not from the one in front.
  const target = navigation.getState?.().key;
  withoutAsking(() => navigation.dispatch({ type: 'POP', payload: { count }, target }));
};

type Removal = EventArg<'beforeRemove', true, { action: NavigationAction }>;

/** Stands in a form and asks before what was put in goes with it, whichever way its page is left. */
export class LeaveGuard extends Component<Props> {
  static contextType = NavigationContext;
  private stopListening: (() => void) | undefined;
  private close: (() => void) | undefined;
  isLeft = false;

  /** Missing where a test shows the form by itself. */
  private get navigation() {
    return this.context as NavigationProp<ParamListBase> | undefined;
  }

  readInput(): NamedInput | undefined {
    return this.props.keep?.();
  }

  isInFront(): boolean {
    return this.navigation?.isFocused() ?? true;
  }

  componentDidMount() {
    this.stopListening = this.navigation?.addListener('beforeRemove', this.onRemove);
    this.close = openInput.open(this);
    noteShown(this);
    this.enter();
  }

  componentDidUpdate() {
    // A page below may have kept this one from being left.
    if (this.isInFront()) this.isLeft = false;
    this.enter();
  }

  componentWillUnmount() {
    this.stopListening?.();
    this.close?.();
    if (this.props.hasInput && !this.isLeft) keepInput(this);
    if (openInput.delete(this)) keepOnDisk();
    // Nothing was offered while it held input, which its user may have deleted since.
    NetWorkUtil.showOverlay(false);
  }

  private enter() {
    if (this.props.hasInput) {
      openInput.add(this);
      keepOnDiskSoon();
    } else if (openInput.delete(this)) keepOnDisk();
  }

  /** At once: behind another app the page slides out only when its user comes back. */
  private noteLeft() {
    this.isLeft = true;
    if (this.props.hasInput) keepOnDisk();
  }

  private onRemove = (removal: Removal) => {
    // After an expired sign-in nothing may keep the login page from opening.
    if (!storage.isLogin()) return;
    const { hasInput, ask = askToLeave } = this.props;
    if (isFree || !(hasInput || isWriting())) return this.noteLeft();
    this.isLeft = false;
    removal.preventDefault();
    if (isWriting()) return;
    Keyboard.dismiss();
    // The last notice would lie over the question.
    Toast.hide();
    ask(() => {
      // The same removal is not announced a second time.
      this.noteLeft();
      withoutAsking(() => this.navigation?.dispatch(removal.data.action));
    });
  };

  render() {
    return null;
  }
}
