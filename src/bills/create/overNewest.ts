import type { BillBody, BillFile, Id } from '@/core/billTypes';
import { OwnChanges } from '@/forms/OwnChanges';
import { writtenFieldsOf } from '@/offline/bills/billChanges';
import { findUpload } from '@/offline/bills/findUpload';
import { ownFieldsOf } from '@/services/bills/findSent';
import { toFile } from '@/services/photos';
import type { CreateKind } from './CreateKind';
import type { Draft } from './Draft';
import { parseMarker } from './fieldParts';

/** By the stored bill with which a form began, or went on after it was saved. */
const changes = new WeakMap<Draft, OwnChanges<BillBody>>();

/** By the stored bill with which a form began: what it held when it came back after its page had gone. */
const inputs = new WeakMap<Draft, Draft>();

/** Perhaps that was sent: what the server has of it is no colleague's change. */
export const noteInput = (begin: Draft, input: Draft): void => void inputs.set(begin, input);

export const hasComeBack = (begin: Draft): boolean => inputs.has(begin);

/**
 * The author may have gone on with his draft on another phone since this form was opened. What the form has changed
 * itself is laid over that; `bill` is the whole form, as the server takes it.
 */
export const overNewest = async (
  kind: CreateKind,
  projectId: Id,
  begin: Draft,
  bill: BillBody,
): Promise<BillBody> => {
  for (const photo of begin.files ?? []) Object.assign(photo, await findUpload(photo));
  // Whoever has sent a photo, this page or the replay, has told more or less of it.
  const photos = [...(bill.files ?? []), ...(begin.files ?? [])].filter(({ objectId }) => objectId);
  const toSent = (file: BillFile) => {
    const { objectId, randomKey } = file;
    const known = photos.find(
      photo => photo.objectId === objectId || (randomKey && photo.randomKey === randomKey),
    );
    // One that still waits on this device is known by its path.
    return known || objectId ? toFile(known ?? file) : file;
  };
  const toContent = (stored: Draft): BillBody => {
    const fields: Draft = { ...stored, ...kind.toBody({ ...stored, ...parseMarker(stored) }) };
    const content = Object.fromEntries(Object.keys(bill).map(field => [field, fields[field]]));
    return { ...writtenFieldsOf(stored), ...content, files: (stored.files ?? []).map(toSent) };
  };
  const own =
    changes.get(begin) ??
    new OwnChanges(toContent(begin), toContent(inputs.get(begin) ?? begin), ownFieldsOf(bill));
  changes.set(begin, own);
  const { id = '', inspectionType } = begin;
  return own.over(bill, async () => {
    const newest = (await kind.bills.getDetail(projectId, id, inspectionType))?.inspectionInfo;
    if (!newest) throw new Error('单据不存在或已被删除');
    return toContent(newest as Draft);
  });
};
