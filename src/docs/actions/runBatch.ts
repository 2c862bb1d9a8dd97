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

/** In the server's words, where it has any. Without its answer nobody knows what it has done. */
export const describeActionFailure = async (error: unknown, failed: string): Promise<string> => {
  const { OffNetWork, isAway } = error as RequestError;
  if (isAway) return '服务器暂时无法访问，请查看结果';
  return parseErrorRespose(error, OffNetWork ? '网络异常，请查看结果' : failed);
};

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
    Toast.fail(await describeActionFailure(error, failed), 3);
    return 'failed';
  }
};
