import { Image, type ImageResizeMode, type ImageStyle, type StyleProp } from 'react-native';

export interface PictureProps {
  address: string;
  /** By this name the phone keeps it: the address of a stored picture changes from time to time. */
  keptAs?: string;
  resizeMode: ImageResizeMode;
  label?: string;
  style?: StyleProp<ImageStyle>;
  onLoad(): void;
  onError(): void;
}

/** A browser keeps pictures in its own way, and by their addresses. */
export const findKeptPicture = async (_keptAs: string): Promise<string | null> => null;

export const Picture = ({ address, keptAs: _keptAs, label, ...props }: PictureProps) => (
  <Image {...(props as object)} source={{ uri: address }} accessibilityLabel={label} />
);
