/*
 * Shows an icon for a file, replaced by a thumbnail once there is one, and covers it while a
 * conversion runs or after it has failed. Mounting hands the status to follow, which either sets a
 * timer for check or loads the thumbnail. Each answer that check gets goes back to follow, so the
 * questions go on until the status is no longer "converting". Unmounting clears the timer and sets
 * a flag that late answers look at.
 */
import { Component } from 'react';
import { Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { askTwice } from '@/core/askTwice';
import type { Id } from '@/core/types';
import {
  CONVERT_STATUS_CONVERTING,
  CONVERT_STATUS_FAILED,
  CONVERT_STATUS_REFRESH_INTERVAL,
} from '@/framework/constants';
import { getDocFileConversions } from '@/services/documents/docsListService';
import { getThumbnailUrl } from '@/services/documents/docsRootService';
import { Icon } from '@/ui/icons/icons';
import { findFileIcon } from './findFileIcon';

interface Props {
  /** The file's name, or its extension. */
  ext?: string;
  size?: number;
  /** With both of them the icon makes way for a picture of the file. */
  containerId?: Id;
  fileId?: Id;
  versionIndex?: Id;
  /** The server makes files ready for showing, which can take a while. */
  convertStatus?: string;
  /** The file has become ready. */
  onUpdate?(): void;
  style?: StyleProp<ViewStyle>;
}

interface State {
  /**
   * Empty means that there is no picture, and the icon is drawn.
   */
  thumbnail: string;
  /**
   * Starts with the value from the props and then follows the server's answers; a later change of
   * the prop is not taken over.
   */
  convertStatus?: string;
}

export class DocFileIcon extends Component<Props, State> {
  state: State = { thumbnail: '', convertStatus: this.props.convertStatus };
  private nextCheck: ReturnType<typeof setTimeout> | undefined;
  /**
   * Clearing the timer cannot call back a question that is already on its way, so its answer
   * checks this flag before it touches the state.
   */
  private isGone = false;

  componentDidMount() {
    this.follow(this.state.convertStatus);
  }

  componentWillUnmount() {
    this.isGone = true;
    clearTimeout(this.nextCheck);
  }

  /**
   * A missing status counts as ready, since anything but converting or failed leads to the
   * thumbnail. A failure ends the chain: no timer and no picture.
   */
  private follow(convertStatus?: string) {
    if (convertStatus === CONVERT_STATUS_CONVERTING)
      this.nextCheck = setTimeout(this.check, CONVERT_STATUS_REFRESH_INTERVAL);
    else if (convertStatus !== CONVERT_STATUS_FAILED && !this.state.thumbnail) this.loadThumbnail();
  }

  private async loadThumbnail() {
    const { containerId, fileId, versionIndex } = this.props;
    if (!containerId || !fileId) return;
    // The icon does as well.
    const ask = () => getThumbnailUrl(containerId, fileId, 'LARGE', versionIndex);
    // A failed request becomes an empty string, so the icon stays and no rejection is left
    // unhandled.
    const thumbnail = await askTwice(ask).catch(() => '');
    if (thumbnail && !this.isGone) this.setState({ thumbnail });
  }

  /**
   * An arrow function, because setTimeout calls it without its object.
   */
  private check = async () => {
    const { containerId = '', fileId = '', versionIndex, onUpdate } = this.props;
    // A failed request is treated like an empty answer: both wait one more interval.
    const answer = await getDocFileConversions(containerId, fileId, versionIndex).catch(() => undefined);
    if (this.isGone) return;
    // Another icon has asked since, and the server answers only the newest question: its turn comes again.
    if (!answer) return this.follow(CONVERT_STATUS_CONVERTING);
    const { state: convertStatus, thumbnail = '' } = answer;
    // follow runs as the callback, after the state has been applied, because it reads the
    // thumbnail from there. If the answer brought a picture, no second request is made for it.
    this.setState({ convertStatus, thumbnail }, () => this.follow(convertStatus));
    // Reached once per icon, since a status other than converting sets no further timer.
    if (![CONVERT_STATUS_CONVERTING, CONVERT_STATUS_FAILED].includes(convertStatus)) onUpdate?.();
  };

  private renderState(size: number) {
    const { convertStatus } = this.state;
    if (convertStatus === CONVERT_STATUS_CONVERTING)
      return (
        <View style={styles.cover} accessibilityLabel="转换中">
          <Icon name="icon_doc_file_coverting" size={size} />
        </View>
      );
    return (
      convertStatus === CONVERT_STATUS_FAILED && (
        <View style={styles.cover} accessibilityLabel="转换失败">
          <Icon name="icon_doc_file_failed" size={size} />
        </View>
      )
    );
  }

  /**
   * The cover comes after the picture, so it lies on top of it.
   */
  render() {
    const { ext, size = 42, style } = this.props;
    const { thumbnail } = this.state;
    return (
      <View style={[styles.box, style]}>
        {thumbnail ? (
          <Image source={{ uri: thumbnail }} resizeMode="cover" style={styles.thumbnail} />
        ) : (
          <Icon name={findFileIcon(ext)} size={size} />
        )}
        {this.renderState(size)}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  box: { justifyContent: 'center', alignItems: 'center' },
  thumbnail: { ...StyleSheet.absoluteFill, borderRadius: 8 },
  cover: {
    ...StyleSheet.absoluteFill,
    justifyContent: 'center',
    alignItems: 'center',
    borderRadius: 8,
    backgroundColor: 'rgba(255,255,255,0.8)',
  },
});
