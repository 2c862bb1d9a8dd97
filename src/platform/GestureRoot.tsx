import { View } from 'react-native';

/** Browsers hear gestures everywhere; the library that phones need for them is large. */
export const GestureRoot = View;
