import type { RequestError } from '@/core/http';
import type { Id } from '@/core/types';
import { parseErrorRespose } from '@/forms/parseErrorRespose';
import { Toast } from '@/framework/Toast';
import type { DocBatchResult, DocFileItem } from '@/services/documents/docsListService';

export interface BatchTexts {
  busy: string;
  done: string;
  refused: string;
  failed: string;
}

/** Nobody knows what the server has done when its answer does not arrive. */
export const NO_ANSWER = '网络异常，请查看结果';

/** What was done: all of it, a part, or nothing that is known of. */
export type BatchEnd = 'done' | 'partly' | 'failed';

/** One request for all files; the server does what it can and names the rest. The user is told how it ended. */
export const runBatch = async (
  items: DocFileItem[],
  { busy, done, refused, failed }: BatchTexts,
  send: (fileIds: Id[]) => Promise<DocBatchResult>,
): Promise<BatchEnd> => {
  Toast.loading(busy);
  try {
    const { failure } = await send(items.map(({ fileId }) => fileId));
    if (failure.length === 0) {
      Toast.success(done, 1.5);
      return 'done';
    }
    const left = failure.map(({ fileId }) => String(fileId));
    const names = items.filter(({ fileId }) => left.includes(String(fileId))).map(({ name }) => name);
    const reasons = new Set(failure.flatMap(({ message = '' }) => message || []));
    Toast.info([`${refused}：${names.join(',')}`, ...reasons].join('\n'), 5);
    return left.length < items.length ? 'partly' : 'failed';
  } catch (error) {
    const { OffNetWork } = error as RequestError;
    Toast.fail(await parseErrorRespose(error, OffNetWork ? NO_ANSWER : failed), 3);
    return 'failed';
  }
};
