import { NavigationContext, type NavigationProp, type ParamListBase } from '@react-navigation/native';
import { Component } from 'react';
import { isInKeptForm } from '@/offline/keptForms';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { MODE_EVENT, OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';

interface Props {
  onRetry(): void;
  /** Whether it is on the phone, where its page can tell. */
  isKept?(): Promise<boolean>;
}

/** Stands beside whatever could not be loaded: it may be on the phone, and a form may need it. */
export class ModeSuggester extends Component<Props> {
  static contextType = NavigationContext;
  private stopListening: (() => void) | undefined;

  async componentDidMount() {
    this.stopListening = deviceEvents.on(MODE_EVENT, () => this.props.onRetry());
    const navigation = this.context as NavigationProp<ParamListBase> | undefined;
    // What lies below a form isn't what its user waits for.
    const isNeeded = isInKeptForm() && (navigation?.isFocused() ?? true);
    const { isKept = async () => true } = this.props;
    // In offline mode it has just been looked for on the phone.
    if (isNeeded && (!OfflineStateUtil.isOnLine() || (await isKept()))) NetWorkUtil.suggestAgain();
    else NetWorkUtil.showOverlay(false);
  }

  componentWillUnmount() {
    this.stopListening?.();
  }

  render() {
    return null;
  }
}
