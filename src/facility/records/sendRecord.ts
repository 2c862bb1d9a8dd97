import type { PickedFile } from '@/api/attachment';
import { type EquipmentRecord, equipmentList } from '@/api/equipment';
import type { Id } from '@/core/billTypes';
import { hasContent } from '@/core/hasContent';
import { besideOthers } from '@/core/http';
import { isLocalId } from '@/core/isLocalId';
import { storage } from '@/core/storage';
import { type Attempt, NEWEST, type Sent } from '@/forms/Attempt';
import type { OwnChanges } from '@/forms/OwnChanges';
import {
  equipmentCreateSave,
  equipmentCreateSubmit,
  equipmentDetail,
  equipmentEditSave,
  equipmentEditSubmit,
} from '@/services/equipmentService';
import { requireNetwork } from '@/services/requireNetwork';
import { uploadPhotos } from '../uploadPhotos';
import { OWN_FIELDS, toBody } from './equipmentRecord';

export type Purpose = 'save' | 'submit';

const CREATES = { save: equipmentCreateSave, submit: equipmentCreateSubmit };
const EDITS = { save: equipmentEditSave, submit: equipmentEditSubmit };

/** An id given by a device means that the server does not have the record yet. */
const isNew = ({ id }: EquipmentRecord) => !id || isLocalId(id);

/**
 * Keeps a record as a draft or submits it. The answer is the record as the server has it: an earlier try may have
 * submitted it, or its author on another phone.
 */
export const sendRecord = async (
  record: EquipmentRecord,
  purpose: Purpose,
  attempt: Attempt,
  own: OwnChanges<EquipmentRecord>,
): Promise<Sent<EquipmentRecord>> => {
  await requireNetwork();
  const project = storage.loadProject();
  const files = await uploadPhotos((record.files ?? []) as PickedFile[]);
  const body = toBody({ ...record, files });
  /** What the server need not say. */
  const committed = purpose === 'submit';
  const edit = async (
    id: Id = '',
    overNewest = async (_newest: EquipmentRecord) => body,
  ): Promise<Sent<EquipmentRecord>> => {
    const { data: newest } = await besideOthers(() => equipmentDetail(project, id));
    if (newest.committed)
      return { record: newest, hasOldContent: !hasContent(toBody(newest), body, OWN_FIELDS, true) };
    const content = { ...(await overNewest(newest)), id };
    const { data } = await EDITS[purpose](project, id, content);
    return { record: { ...content, committed, ...data }, hasOldContent: false };
  };
  if (!isNew(record)) return edit(record.id, newest => own.over(body, async () => toBody(newest)));
  let edited: Promise<Sent<EquipmentRecord>> | undefined;
  const sent: EquipmentRecord = { ...body, committed };
  const { record: made, hasOldContent } = await attempt.send(sent, {
    create: ({ committed: _, ...content }, key) => CREATES[purpose](project, content, key),
    // These records go to the server in offline mode too.
    listNewest: () => equipmentList(project, '', NEWEST.page, NEWEST.size),
    own: OWN_FIELDS,
    isAnonymous: true,
    change: ({ id }) => {
      edited = edit(id);
      return edited;
    },
  });
  if (edited) return edited;
  // What was only found and has been changed since was not touched: it may still be a draft.
  if (committed && hasOldContent && made?.id) return edit(made.id);
  return { record: { ...body, committed, creatorId: storage.loadTenant(), ...made }, hasOldContent };
};
