import { Component } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { getBimFileUrlThumbnail } from '@/api/attachment';
import type { IconName } from '@/ui/icons/icons';
import { PictureView } from '@/ui/pictures/PictureView';

interface Props {
  objectId?: string | null;
  /** Stands for a picture that is not there. */
  missing?: IconName;
  style?: StyleProp<ViewStyle>;
}

const WAITS_MS = [0, 1010, 2010, 3010];

/** A picture known by its id alone. The server needs a moment until a new one can be had, so it is asked again. */
export class OnlineImageView extends Component<Props> {
  private isGone = false;

  componentWillUnmount() {
    this.isGone = true;
  }

  private lookUp = (objectId: string, wait: number) => async () => {
    if (wait > 0) await new Promise(resolve => setTimeout(resolve, wait));
    const isWanted = !this.isGone && this.props.objectId === objectId;
    return isWanted ? getBimFileUrlThumbnail(objectId) : null;
  };

  render() {
    const { objectId, ...look } = this.props;
    const sources = objectId ? WAITS_MS.map(wait => this.lookUp(objectId, wait)) : [];
    return <PictureView key={objectId} sources={sources} {...look} />;
  }
}
