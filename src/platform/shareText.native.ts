/*
 * Opens the system's share dialog; dismissing it also answers true, a failure rejects.
 */
import { Share } from 'react-native';
import type { ShareText } from './shareText';

export const shareText: ShareText = async (title, message) => {
  await Share.share({ title, message });
  return true;
};
