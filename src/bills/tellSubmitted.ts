import { Toast } from '@/framework/Toast';
import { OLD_CONTENT } from '@/services/replay/describeRefusal';
import { describeSuccess } from './describeSuccess';

/** Tells what became of a bill, or of a step of it, that was handed in. */
export const tellSubmitted = (hasOldContent?: boolean): void => {
  if (hasOldContent) Toast.info(OLD_CONTENT, 3);
  else Toast.info(describeSuccess('提交成功'), 1);
};
