/*
 * Opens the share dialog in a sheet and closes it when the window changes size, as on a turn of
 * the phone.
 */
import { Dimensions } from 'react-native';
import type { Id } from '@/core/types';
import { KLVActionSheet } from '@/ui/overlays/KLVActionSheet';
import { listChannels } from './channels';
import { ShareSettingsDialog } from './ShareSettingsDialog';

export const ShareManager = {
  /** Lets the user send a link to a file to people without an account. */
  share(containerId: Id, fileId: Id, name: string): void {
    // May name the sheet before its declaration because it runs later, once show has returned.
    const close = () => KLVActionSheet.close(sheet);
    const turning = Dimensions.addEventListener('change', close);
    const sheet = KLVActionSheet.show(
      <ShareSettingsDialog
        containerId={containerId}
        fileId={fileId}
        name={name}
        data={listChannels()}
        close={close}
      />,
      { onClosed: () => turning.remove() },
    );
  },
};
