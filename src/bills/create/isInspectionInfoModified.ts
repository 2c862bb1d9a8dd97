import type { PickedFile } from '@/api/attachment';
import type { CreateKind } from './CreateKind';
import type { Draft } from './Draft';

const isEmpty = (value: unknown) =>
  value === undefined || value === null || (value as { length?: number }).length === 0;

/** Ids come as numbers from the server and as texts from elsewhere; chosen entries count by their ids. */
const toText = (value: unknown): string =>
  Array.isArray(value) ? value.map(entry => entry?.id ?? entry?.userId ?? entry).join() : String(value);

const isSame = (one: unknown, other: unknown) =>
  isEmpty(one) || isEmpty(other) ? isEmpty(one) && isEmpty(other) : toText(one) === toText(other);

const areSamePhotos = (one: PickedFile[], other: PickedFile[]) =>
  one.length === other.length &&
  one.every(
    (file, index) => isSame(file.objectId, other[index].objectId) && isSame(file.name, other[index].name),
  );

/** What the second step of a stored bill has changed. A new one gets there only with a first step that has changed. */
const hasOtherChoices = ({ inspectionDetail, chosen = {} }: Draft): boolean =>
  !!inspectionDetail && Object.keys(chosen).some(field => !isSame(inspectionDetail[field], chosen[field]));

/** Whether anything would be lost with the first step, with which the second one goes. */
export const isInspectionInfoModified = (kind: CreateKind, draft: Draft, fields: Draft): boolean => {
  const known = draft.inspectionDetail ?? draft.start ?? {};
  return (
    !areSamePhotos(known.files ?? [], draft.files ?? []) ||
    kind.comparedFields.some(field => !isSame(known[field], fields[field])) ||
    hasOtherChoices(draft)
  );
};
