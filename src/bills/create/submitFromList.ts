/*
 * Submits a stored bill without opening its form, by reading its detail and sending that back as
 * the body. Input still kept for the bill goes first: the bill is opened through openUnsaved and
 * nothing is sent. submitStored returns a text when the deadline check objects, null when the bill
 * was sent, and throws otherwise; submitFromList turns this into a boolean and a toast.
 */
import type { Id } from '@/core/billTypes';
import { isInputKept } from '@/core/keptInputs';
import { storage } from '@/core/storage';
import { describeFailure } from '@/forms/describeFailure';
import { Toast } from '@/framework/Toast';
import { billKinds } from '../kinds';
import { openUnsaved } from '../openUnsaved';
import type { CreateKind } from './CreateKind';
import { checkDeadline } from './checks';

const submitStored = async (
  { bills }: CreateKind,
  id: Id,
  inspectionType: string,
): Promise<string | null> => {
  const projectId = storage.loadProject();
  const info = (await bills.getDetail(projectId, id, inspectionType))?.inspectionInfo;
  if (!info) throw new Error('单据未缓存');
  // The deadline matters only for a bill that needs rectification; others are sent without this
  // check.
  const fault = info.needRectification ? checkDeadline(info.lastRectificationDate) : null;
  if (fault) return fault;
  const body = { ...info, inspectId: info.id };
  // The type in the bill itself wins over the one passed in, which only fills a gap.
  await bills.editSubmitInspection(projectId, id, info.inspectionType ?? inspectionType, body);
  return null;
};

/** Submits a staged bill as it is. Answers whether that was done; if not, the user has been told why. */
export const submitFromList = async (kind: CreateKind, id: Id, inspectionType: string): Promise<boolean> => {
  if (isInputKept(kind.name, id, {})) {
    openUnsaved(billKinds[kind.name], id, inspectionType);
    return false;
  }
  try {
    const fault = await submitStored(kind, id, inspectionType);
    if (fault) Toast.info(fault, 1);
    return !fault;
  } catch (error) {
    Toast.info(await describeFailure('提交失败', error), 1);
    return false;
  }
};
