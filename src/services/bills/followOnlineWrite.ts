import type { Id, InspectionDetail } from '@/core/billTypes';
import { platform } from '@/platform/platform';
import type { BillSource, ServiceCalls } from './BillSource';
import { keepPictures, keepText } from './keepCopy';
import { takeTurns } from './takeTurns';

export interface BillReference {
  projectId: Id;
  id: Id;
  type?: string;
}

/** Practice bills have no steps, and a call of their own. */
export const readOnline = async (
  calls: ServiceCalls,
  { projectId, id, type }: BillReference,
): Promise<InspectionDetail | null> => {
  if (type !== 'practice' || !calls.getPracticeDetail) return (await calls.getDetail(projectId, id)).data;
  const { data } = await calls.getPracticeDetail(projectId, id);
  return { inspectionInfo: data, progressInfos: [] };
};

const updateByIdExist = async (source: BillSource, bill: BillReference): Promise<void> => {
  const store = source.openStore();
  if (!(await store.exist(bill.id))) return;
  // In turns, or the answer that was asked first could come last.
  const copy = await takeTurns(`${store.kind.type}:${bill.id}`, async () => {
    const detail = await readOnline(source.calls, bill);
    return detail && keepText(store, detail, source.readStaged?.(detail));
  });
  if (copy) await keepPictures(copy);
};

/**
 * Keeps this device in line with what was just written on the server. Nobody waits for the second look at the
 * server, and a copy that stays behind is no reason to report the write as failed.
 */
export const followOnlineWrite = async (
  source: BillSource,
  bill: BillReference,
  isDeleted = false,
): Promise<void> => {
  if (platform.os === 'web') return;
  try {
    const store = source.openStore();
    if (isDeleted) await store.delete(bill.id);
    else updateByIdExist(source, bill).catch(() => undefined);
  } catch {
    // The next download repairs it.
  }
};
