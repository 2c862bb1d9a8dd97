import type { PickedFile } from '@/api/attachment';
import { toChosen } from './buildSubmitParams';
import type { CreateKind } from './CreateKind';
import type { Draft } from './Draft';
import { startChoices } from './startChoices';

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

/** Names follow from their ids, and servers have them in other words. */
const isName = (field: string) => /(Name|Title)$/.test(field);

/** What the second step of a stored bill has changed. A new one gets there only with a first step that has changed. */
const hasOtherChoices = (draft: Draft): boolean => {
  const { inspectionDetail: stored, chosen, inspectionCompanies, constructionCompanies } = draft;
  if (!stored || !chosen) return false;
  const bill = { ...stored, inspectionDetail: stored, inspectionCompanies, constructionCompanies };
  const shown = toChosen(bill, { ...startChoices(bill), notificationUsers: stored.notificationUsers ?? [] });
  return Object.keys(chosen).some(field => !isName(field) && !isSame(shown[field], chosen[field]));
};

/** Whether anything would be lost with the first step, with which the second one goes. */
export const isInspectionInfoModified = (kind: CreateKind, draft: Draft, fields: Draft): boolean => {
  const { inspectionDetail: stored = {}, start = stored } = draft;
  return (
    !areSamePhotos(stored.files ?? [], draft.files ?? []) ||
    kind.comparedFields.some(field => !isSame(start[field], fields[field])) ||
    hasOtherChoices(draft)
  );
};
