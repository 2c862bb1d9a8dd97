import type { BillWrites, WrittenBill } from '@/core/billTypes';
import type { Answer } from '@/core/http';

export const EDITS = {
  createSaveInspection: 'editSaveInspection',
  createSubmitInspection: 'editSubmitInspection',
} as const;

export type Create = keyof typeof EDITS;

/**
 * Makes a bill after an earlier try whose answer got lost, and which may have carried something else. Under the
 * old key the server makes a draft, or names the bill that it made then; in both cases the change follows as an
 * edit. `onNamed` is told the bill in between: from then on it can only be changed.
 */
export const sendOpenCreate = async (
  writes: BillWrites,
  create: Create,
  [projectId, type, bill, repeatKey]: Parameters<BillWrites[Create]>,
  onNamed: (named: WrittenBill) => void | Promise<void>,
): Promise<Answer<WrittenBill>> => {
  const answer = await writes.createSaveInspection(projectId, type, bill, repeatKey);
  const { id, code } = answer.data;
  await onNamed(answer.data);
  await writes[EDITS[create]](projectId, id, type, { ...bill, id, inspectId: id, code });
  return answer;
};
