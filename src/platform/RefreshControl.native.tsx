import { RefreshControl as NativeRefreshControl } from 'react-native';
import type { RefreshControlProps } from './RefreshControl';

/** Pulling a list down loads it anew. */
export const RefreshControl = ({ color, ...props }: RefreshControlProps) => (
  <NativeRefreshControl {...props} tintColor={color} colors={color ? [color] : undefined} />
);
