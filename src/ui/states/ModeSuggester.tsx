import { NavigationContext, type NavigationProp, type ParamListBase } from '@react-navigation/native';
import { Component } from 'react';
import { isInKeptForm } from '@/offline/keptForms';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { MODE_EVENT } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';

/** Stands beside whatever could not be loaded: it may be on the phone, and a form may need it. */
export class ModeSuggester extends Component<{ onRetry(): void }> {
  static contextType = NavigationContext;
  private stopListening: (() => void) | undefined;

  componentDidMount() {
    this.stopListening = deviceEvents.on(MODE_EVENT, () => this.props.onRetry());
    const navigation = this.context as NavigationProp<ParamListBase> | undefined;
    // What lies below a form isn't what its user waits for.
    if (isInKeptForm() && (navigation?.isFocused() ?? true)) NetWorkUtil.suggestAgain();
    else NetWorkUtil.showOverlay(false);
  }

  componentWillUnmount() {
    this.stopListening?.();
  }

  render() {
    return null;
  }
}
