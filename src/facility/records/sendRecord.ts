import type { EquipmentRecord } from '@/api/equipment';
import { isLocalId } from '@/core/isLocalId';
import { storage } from '@/core/storage';
import { type Attempt, NEWEST, type Sent } from '@/forms/Attempt';
import {
  equipmentCreateSave,
  equipmentCreateSubmit,
  equipmentEditSave,
  equipmentEditSubmit,
  equipmentList,
} from '@/services/equipmentService';
import { requireNetwork } from '@/services/requireNetwork';
import { uploadPhotos } from '../uploadPhotos';
import { toBody } from './equipmentRecord';

export type Purpose = 'save' | 'submit';

const CREATES = { save: equipmentCreateSave, submit: equipmentCreateSubmit };
const EDITS = { save: equipmentEditSave, submit: equipmentEditSubmit };

/** An id given by a device means that the server does not have the record yet. */
const isNew = ({ id }: EquipmentRecord) => !id || isLocalId(id);

/** Keeps a record as a draft or submits it. */
export const sendRecord = async (
  record: EquipmentRecord,
  purpose: Purpose,
  attempt: Attempt,
): Promise<Sent<EquipmentRecord>> => {
  await requireNetwork();
  const project = storage.loadProject();
  const files = await uploadPhotos((record.files ?? []) as Parameters<typeof uploadPhotos>[0]);
  const body = toBody({ ...record, files });
  let isEdited = false;
  const edit = async (id: EquipmentRecord['id'] = '') => {
    await EDITS[purpose](project, id, { ...body, id });
    isEdited = true;
  };
  if (!isNew(record)) {
    await edit(record.id);
    return { record: body, hasOldContent: false };
  }
  const { record: made, hasOldContent } = await attempt.send(body, {
    create: (content, key) => CREATES[purpose](project, content, key),
    listNewest: () => equipmentList(project, '', NEWEST.page, NEWEST.size),
    change: ({ id }) => edit(id),
  });
  const isDraft = made.committed === false && !isEdited && !hasOldContent;
  // An earlier try had only saved it.
  if (purpose === 'submit' && isDraft) await edit(made.id);
  return { record: { ...body, id: made.id, code: made.code }, hasOldContent };
};
