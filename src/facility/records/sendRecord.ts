import type { EquipmentRecord } from '@/api/equipment';
import { OLD_CONTENT } from '@/bills/create/writes';
import { storage } from '@/core/storage';
import { isRefused } from '@/forms/describeFailure';
import {
  equipmentCreateSave,
  equipmentCreateSubmit,
  equipmentEditSave,
  equipmentEditSubmit,
} from '@/services/equipmentService';
import { requireNetwork } from '@/services/requireNetwork';
import { uploadPhotos } from '../uploadPhotos';
import { toBody } from './equipmentRecord';

export type Purpose = 'save' | 'submit';

/** A create that may have reached the server although no answer came. */
export interface OpenRecord {
  repeatKey: string;
  content?: string;
}

interface Sent {
  record: EquipmentRecord;
  /** What the user has to know. */
  notice?: string;
}

const CREATES = { save: equipmentCreateSave, submit: equipmentCreateSubmit };
const EDITS = { save: equipmentEditSave, submit: equipmentEditSubmit };

/** An id given by a device means that the server does not have the record yet. */
const isNew = ({ id }: EquipmentRecord) => !id || String(id).startsWith('_');

const create = async (body: EquipmentRecord, purpose: Purpose, open: OpenRecord): Promise<Sent> => {
  const project = storage.loadProject();
  const content = JSON.stringify([purpose, body]);
  const earlier = open.content;
  open.content = content;
  if (!earlier || earlier === content) {
    const { data } = await CREATES[purpose](project, body, open.repeatKey);
    return { record: { ...body, id: data.id, code: data.code } };
  }
  // Under the old key the server makes a draft, or names the record that it made then; the change follows.
  const { data } = await equipmentCreateSave(project, body, open.repeatKey);
  const record = { ...body, id: data.id, code: data.code };
  if (data.committed) return { record: { ...record, committed: true }, notice: OLD_CONTENT };
  await EDITS[purpose](project, data.id ?? '', record);
  return { record };
};

/** Keeps a record as a draft or submits it; one record, however often its answer gets lost. */
export const sendRecord = async (
  record: EquipmentRecord,
  purpose: Purpose,
  open: OpenRecord,
): Promise<Sent> => {
  await requireNetwork();
  const files = await uploadPhotos((record.files ?? []) as Parameters<typeof uploadPhotos>[0]);
  const body = toBody({ ...record, files });
  if (!isNew(record)) {
    await EDITS[purpose](storage.loadProject(), record.id ?? '', body);
    return { record: body };
  }
  try {
    return await create(body, purpose, open);
  } catch (error) {
    if (isRefused(error)) open.content = undefined;
    throw error;
  }
};
