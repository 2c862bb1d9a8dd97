import { Image, type ImageContentFit } from 'expo-image';
import type { PictureProps } from './Picture';

const FITS: Partial<Record<PictureProps['resizeMode'], ImageContentFit>> = {
  cover: 'cover',
  contain: 'contain',
  stretch: 'fill',
};

/** The address of a picture that the phone has kept by this name. */
export const findKeptPicture = async (keptAs: string): Promise<string | null> => {
  const path = await Image.getCachePathAsync(keptAs).catch(() => null);
  return path && `file://${path}`;
};

export const findStoredPicture = (_address: string): null => null;

export const Picture = ({ address, keptAs, resizeMode, label, onLoad, onSize, ...props }: PictureProps) => (
  <Image
    {...props}
    // A file of this phone needs no second copy.
    source={{ uri: address, cacheKey: address.startsWith('http') ? keptAs : undefined }}
    contentFit={FITS[resizeMode]}
    accessibilityLabel={label}
    onLoad={({ source }) => {
      onLoad();
      onSize?.(source);
    }}
  />
);
