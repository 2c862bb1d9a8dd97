import type { PickedFile } from '@/api/attachment';
import type { CreateKind } from './CreateKind';
import type { Draft } from './Draft';

const isEmpty = (value: unknown) =>
  value === undefined || value === null || (value as { length?: number }).length === 0;

/** Ids come as numbers from the server and as texts from elsewhere; chosen entries count by their ids. */
const toText = (value: unknown): string =>
  Array.isArray(value) ? value.map(entry => entry?.id ?? entry).join() : String(value);

const isSame = (one: unknown, other: unknown) =>
  isEmpty(one) || isEmpty(other) ? isEmpty(one) && isEmpty(other) : toText(one) === toText(other);

const areSamePhotos = (one: PickedFile[], other: PickedFile[]) =>
  one.length === other.length &&
  one.every(
    (file, index) => isSame(file.objectId, other[index].objectId) && isSame(file.name, other[index].name),
  );

/** Whether the first step holds anything that would be lost. */
export const isInspectionInfoModified = (kind: CreateKind, draft: Draft, fields: Draft): boolean => {
  const known = draft.inspectionDetail ?? draft.start ?? {};
  return (
    !areSamePhotos(known.files ?? [], draft.files ?? []) ||
    kind.comparedFields.some(field => !isSame(known[field], fields[field]))
  );
};
