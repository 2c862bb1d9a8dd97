import { Component } from 'react';
import {
  ActivityIndicator,
  type ImageResizeMode,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { findKeptPicture, findStoredPicture, Picture, type PictureSize } from '@/platform/Picture';
import { Icon, type IconName } from '../icons/icons';
import type { PictureSource } from './pictureSources';

interface Props {
  /** Read once: another picture needs another `key`. */
  sources: PictureSource[];
  style?: StyleProp<ViewStyle>;
  resizeMode?: ImageResizeMode;
  label?: string;
  /** See `Picture`. */
  keptAs?: string;
  canBeEnlarged?: boolean;
  /** Stands for a picture that none of the sources has. */
  missing?: IconName;
  onShown?(address: string): void;
  onSize?(size: PictureSize): void;
}

interface State {
  address: string | null;
  status: 'loading' | 'shown' | 'missing';
  loads: number;
}

/** Tries the sources in turn; a picture that none of them has becomes a quiet mark. */
export class PictureView extends Component<Props, State> {
  state: State = { address: null, status: 'loading', loads: 0 };
  private waiting = [...this.props.sources];
  /** Addresses that have failed. */
  private failed: string[] = [];
  private isGone = false;

  componentDidMount() {
    const { keptAs } = this.props;
    if (keptAs) this.waiting.unshift(() => findKeptPicture(keptAs));
    this.tryNext();
  }

  componentWillUnmount() {
    this.isGone = true;
  }

  private tryNext = async () => {
    const source = this.waiting.shift();
    if (!source) return this.setState({ address: null, status: 'missing' });
    const address = typeof source === 'string' ? source : await source(() => !this.isGone);
    if (this.isGone) return;
    if (address) this.setState(({ loads }) => ({ address, status: 'loading', loads: loads + 1 }));
    else this.tryNext();
  };

  /** A picture gets lost on its way as easily as an answer: each address is tried twice. */
  private onError = () => {
    const { address } = this.state;
    if (!address) return;
    const stored = findStoredPicture(address);
    if (stored || !this.failed.includes(address)) this.waiting.unshift(stored ?? address);
    this.failed.push(address);
    this.tryNext();
  };

  private onLoad = () => {
    this.setState({ status: 'shown' });
    this.props.onShown?.(this.state.address ?? '');
  };

  render() {
    const { style, resizeMode = 'cover', label, keptAs, onSize, missing = 'icon_default_image' } = this.props;
    const { address, status, loads } = this.state;
    return (
      <View style={[styles.box, style]}>
        {address && (
          <Picture
            // The next source may know no other address, and nobody would load that anew.
            key={loads}
            address={address}
            keptAs={keptAs}
            canBeEnlarged={this.props.canBeEnlarged}
            resizeMode={resizeMode}
            style={StyleSheet.absoluteFill}
            label={label}
            onLoad={this.onLoad}
            onSize={onSize}
            onError={this.onError}
          />
        )}
        {status === 'loading' && <ActivityIndicator color={AppTheme.iconColor} />}
        {status === 'missing' && <Icon name={missing} color={AppTheme.iconColor} />}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  box: { justifyContent: 'center', alignItems: 'center', overflow: 'hidden' },
});
