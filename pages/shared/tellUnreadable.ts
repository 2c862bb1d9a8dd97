import { bringSender } from './bringSender';
import type { Notice } from './Notice';

bringSender();

/** No further try would help: the app offers the file to other programs. */
export const tellUnreadable = (notice: Notice, reason = '此文件无法预览'): void => {
  notice.showText(reason);
  window.callMessage?.('loadError', reason);
};
