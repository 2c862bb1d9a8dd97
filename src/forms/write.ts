import type { Dispatch } from 'redux';
import { updateData } from '@/core/updateData';
import { Toast } from '@/framework/Toast';
import { oneWrite } from './oneWrite';
import { parseErrorRespose } from './parseErrorRespose';

interface Change<Result> {
  send(): Promise<Result>;
  /** Shows until the answer is there. */
  notice?: string;
  /** What the user is told when there is no better reason. */
  failure: string;
  onDone(result: Result): void;
}

/** Sends one change; `onDone` tells the user of it. After a failure his form is still there. */
export const write =
  <Result>({ send, notice, failure, onDone }: Change<Result>) =>
  (dispatch: Dispatch): Promise<void> =>
    oneWrite(async () => {
      try {
        const result = await send();
        Toast.hide();
        onDone(result);
      } catch (error) {
        Toast.info(await parseErrorRespose(error, failure), 2);
      }
      // Also after a failure: the server may have done the work and only its answer got lost.
      dispatch(updateData());
    }, notice);

/** As a page gets it from `writingPage`. */
export type Write = <Result>(change: Change<Result>) => void;
