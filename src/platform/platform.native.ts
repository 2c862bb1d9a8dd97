/*
 * Takes the system from React Native; whatever isn't `ios` counts as `android`.
 */
import { Platform } from 'react-native';
import type { OperatingSystem } from './platform';

export const platform: { os: OperatingSystem } = { os: Platform.OS === 'ios' ? 'ios' : 'android' };
