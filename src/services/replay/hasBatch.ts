import { hasContent } from '@/core/hasContent';
import {
  CHECK_FIELDS,
  type InspectionForm,
  type InspectionFormBatch,
  type ProcedureRecord,
} from '@/core/inspectionFormTypes';
import { isSameId } from '@/core/isSameId';

type Form = Pick<InspectionForm, 'procedures'>;

const recordsOf = ({ procedures }: Form): ProcedureRecord[] =>
  (procedures ?? []).flatMap(({ records }) => records ?? []);

/** The list without the first member that fits, or nothing when there is none. */
const without = <Item>(items: Item[], isMeant: (item: Item) => boolean): Item[] | undefined => {
  const index = items.findIndex(isMeant);
  return index < 0 ? undefined : items.filter((_, at) => at !== index);
};

/**
 * Whether the server's form has all checks of a batch, beside those that it had before as `known` tells. With
 * `isWhole` it must have no others. A batch without checks can be found only by the form that it has made.
 */
export const hasBatch = (
  form: Form,
  { id, records }: InspectionFormBatch,
  known: Form | null,
  isWhole = false,
): boolean => {
  if (id && records.length === 0) return false;
  const isSame = (one: object) => (other: ProcedureRecord) => hasContent(other, one, CHECK_FIELDS);
  let left = recordsOf(form);
  for (const earlier of recordsOf(known ?? {})) {
    if (earlier.id !== undefined) left = without(left, other => isSameId(other.id, earlier.id)) ?? left;
    else if (earlier.isSent) left = without(left, isSame(earlier)) ?? left;
  }
  for (const record of records) {
    const rest = without(left, isSame(record));
    if (!rest) return false;
    left = rest;
  }
  return !isWhole || left.length === 0;
};
