import { Toast } from '@/framework/Toast';
import { deviceEvents } from '@/platform/deviceEvents';

const REFUSED = 'form_refused';

/** Says why a form can't be sent yet; the one on the screen marks its rows that are still missing. */
export const refuse = (fault: string): void => {
  Toast.info(fault);
  deviceEvents.emit(REFUSED);
};

export const onRefused = (listener: () => void) => deviceEvents.on(REFUSED, listener);
