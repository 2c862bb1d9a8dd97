import type { Write } from '@/forms/write';
import { requireNetwork } from '@/services/requireNetwork';

/** Sends what was done at a step of a plan. */
export const sendChange = <Result>(
  write: Write,
  send: () => Promise<Result>,
  onDone: (result: Result) => void,
): void =>
  write({
    notice: '提交中',
    failure: '提交失败',
    send: async () => {
      await requireNetwork();
      return send();
    },
    onDone,
  });
