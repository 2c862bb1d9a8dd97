import type { BillFile } from '@/core/billTypes';

/** What other phones can do something with; paths and addresses are good only on this one. */
const SERVER_FIELDS = [
  'digest',
  'extension',
  'index',
  'lastModified',
  'length',
  'name',
  'objectId',
  'uploadTime',
];

export const toServerFile = (file: BillFile): BillFile =>
  Object.fromEntries(
    SERVER_FIELDS.flatMap(field => (field in file ? [[field, file[field as keyof BillFile]]] : [])),
  );
