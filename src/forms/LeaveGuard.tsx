import { Component } from 'react';
import { Keyboard } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { askToLeave } from './askToLeave';
import { isWriting } from './oneWrite';
import { takeBack } from './takeBack';

interface Props {
  navigation: Navigation;
  /** Of the page around, whose swipe back must be switched off. */
  routeName: string;
  /** Something would be lost. */
  hasInput: boolean;
  /** Puts the question in words of its own. */
  ask?(leave: () => void): void;
}

/** Stands in a form and asks before what was put in goes with it. */
export class LeaveGuard extends Component<Props> {
  private stopBack: (() => void) | null = null;

  componentDidMount() {
    const { navigation, routeName } = this.props;
    this.stopBack = takeBack(navigation, routeName, this.goBack);
  }

  componentWillUnmount() {
    this.stopBack?.();
  }

  private leave = () => storage.goBack(this.props.navigation);

  private goBack = () => {
    if (isWriting()) return;
    Keyboard.dismiss();
    const { hasInput, ask = askToLeave } = this.props;
    if (hasInput) ask(this.leave);
    else this.leave();
  };

  render() {
    return null;
  }
}
