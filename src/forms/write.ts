import type { Dispatch } from 'redux';
import type { RequestError } from '@/core/http';
import { updateData } from '@/core/updateData';
import { Toast } from '@/framework/Toast';
import { OLD_CONTENT } from '@/services/replay/describeRefusal';
import type { Sent } from './Attempt';
import { withoutAsking } from './LeaveGuard';
import { type Manner, oneWrite } from './oneWrite';
import { parseErrorRespose } from './parseErrorRespose';

interface Change<Result> extends Manner {
  send(): Promise<Result>;
  /** What the user is told when there is no better reason. */
  failure: string;
  /** Instead of that, where the network alone is at fault. */
  noNetwork?: string;
  onDone(result: Result): void;
}

const hasOldContent = (result: unknown) => !!(result as Sent<unknown> | undefined)?.hasOldContent;

/** Sends one change; `onDone` tells the user of it. After a failure his form is still there. */
export const write =
  <Result>({ send, failure, noNetwork = failure, onDone, ...manner }: Change<Result>) =>
  (dispatch: Dispatch): Promise<void> =>
    oneWrite(async () => {
      try {
        const result = await send();
        Toast.hide();
        withoutAsking(() => onDone(result));
        if (hasOldContent(result)) Toast.info(OLD_CONTENT, 3);
      } catch (error) {
        const { OffNetWork } = error as RequestError;
        Toast.fail(await parseErrorRespose(error, OffNetWork ? noNetwork : failure), 2);
      }
      // Also after a failure: the server may have done the work and only its answer got lost.
      dispatch(updateData());
    }, manner);

/** As a page gets it from `writingPage`. */
export type Write = <Result>(change: Change<Result>) => void;
