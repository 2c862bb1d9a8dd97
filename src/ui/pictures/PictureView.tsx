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
  /** Stands for a picture that none of the sources has. */
  missing?: IconName;
  onShown?(address: string): void;
  onSize?(size: PictureSize): void;
}

interface State {
  address: string | null;
  status: 'loading' | 'shown' | 'missing';
}

/** Tries the sources in turn; a picture that none of them has becomes a quiet mark. */
export class PictureView extends Component<Props, State> {
  state: State = { address: null, status: 'loading' };
  private waiting = [...this.props.sources];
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
    if (address) this.setState({ address, status: 'loading' });
    else this.tryNext();
  };

  private onError = () => {
    const stored = findStoredPicture(this.state.address ?? '');
    if (stored) this.waiting.unshift(stored);
    this.tryNext();
  };

  private onLoad = () => {
    this.setState({ status: 'shown' });
    this.props.onShown?.(this.state.address ?? '');
  };

  render() {
    const { style, resizeMode = 'cover', label, keptAs, onSize, missing = 'icon_default_image' } = this.props;
    const { address, status } = this.state;
    return (
      <View style={[styles.box, style]}>
        {address && (
          <Picture
            address={address}
            keptAs={keptAs}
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
