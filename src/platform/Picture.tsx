import { Image, type ImageResizeMode, type ImageStyle, type StyleProp } from 'react-native';
import { files, readBlob } from './files';

export interface PictureSize {
  width: number;
  height: number;
}

export interface PictureProps {
  address: string;
  /** By this name the phone keeps it: the address of a stored picture changes from time to time. */
  keptAs?: string;
  resizeMode: ImageResizeMode;
  label?: string;
  /** Phones otherwise keep only as many of its pixels as the view has. */
  canBeEnlarged?: boolean;
  style?: StyleProp<ImageStyle>;
  onLoad(): void;
  /** Told of a picture that is shown. */
  onSize?(size: PictureSize): void;
  onError(): void;
}

/** A browser keeps pictures in its own way, and by their addresses. */
export const findKeptPicture = async (_keptAs: string): Promise<string | null> => null;

/** For a stored file at whose address nobody answers: the web build has no service worker. */
export const findStoredPicture = (address: string): (() => Promise<string | null>) | null => {
  const root = files.address('');
  if (!address.startsWith(`${root}/`)) return null;
  return () => readBlob(decodeURIComponent(address.slice(root.length))).then(URL.createObjectURL, () => null);
};

export const Picture = ({ address, keptAs: _keptAs, label, onLoad, onSize, ...props }: PictureProps) => (
  <Image
    {...(props as object)}
    source={{ uri: address }}
    accessibilityLabel={label}
    onLoad={() => {
      onLoad();
      if (onSize) Image.getSize(address, (width, height) => onSize({ width, height }));
    }}
  />
);
