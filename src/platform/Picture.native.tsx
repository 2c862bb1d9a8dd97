import { Image, type ImageContentFit } from 'expo-image';
import { Dimensions, View, type ViewStyle } from 'react-native';
import type { PictureProps } from './Picture';
import { LONGEST_SIDE } from './photoSize';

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

/**
 * The library keeps as many pixels as a view has. This one is laid out as large as our photos, and drawn as small as the
 * screen. A picture from elsewhere could have more pixels than fit into the memory.
 */
const withAllPixels = (): ViewStyle => {
  const { width, height, scale } = Dimensions.get('window');
  const growth = Math.max(LONGEST_SIDE / (Math.min(width, height) * scale), 1);
  const edge = `${50 * (1 - growth)}%` as const;
  return { top: edge, bottom: edge, left: edge, right: edge, transform: [{ scale: 1 / growth }] };
};

export const Picture = (given: PictureProps) => {
  const { address, keptAs, resizeMode, label, canBeEnlarged, onLoad, onSize, ...props } = given;
  const image = (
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
  // iPhones count the pixels of an image after its own transforms.
  return canBeEnlarged ? <View style={[props.style, withAllPixels()]}>{image}</View> : image;
};
