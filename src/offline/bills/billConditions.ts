import type { Id, InventoryFilter } from '@/core/billTypes';
import {
  QC_STATE_PRACTICE_REVIEWED,
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_REVIEW_EDIT_SAVE,
  QC_STATE_REVIEW_NEW_SAVE,
  QC_STATE_REVIEWED,
  QC_STATE_STAGED,
  QC_STATE_UNREVIEWED,
  TYPE_CODE_QUALITY_PRACTICE,
} from '@/framework/constants';

/** A condition over the columns of a bill table, with the value of each "?" in it. */
export interface Condition {
  sql: string;
  args: unknown[];
}

const join = (conditions: (Condition | null)[], word: 'AND' | 'OR'): Condition | null => {
  const given = conditions.filter(condition => condition !== null);
  if (given.length === 0) return null;
  return {
    sql: `(${given.map(({ sql }) => sql).join(` ${word} `)})`,
    args: given.flatMap(({ args }) => args),
  };
};

const among = (column: string, values: unknown[] | undefined): Condition | null =>
  values?.length ? { sql: `${column} IN (${values.map(() => '?').join(', ')})`, args: values } : null;

/** The column holds one id, or several with blanks between them. */
const hasCheckpoint = (id: Id | undefined): Condition | null =>
  id && String(id) !== '0'
    ? { sql: `instr(' ' || qualityCheckpointId || ' ', ?) > 0`, args: [` ${id} `] }
    : null;

/**
 * A bill that was saved here is still a draft, and a review that was only begun has still to be done. For a closed
 * practice filters have a code that no bill has.
 */
const INCLUDED: Record<string, string[] | undefined> = {
  [QC_STATE_STAGED]: [QC_STATE_Q_NEW_SAVE, QC_STATE_Q_EDIT_SAVE],
  [QC_STATE_UNREVIEWED]: [QC_STATE_REVIEW_NEW_SAVE, QC_STATE_REVIEW_EDIT_SAVE],
  [QC_STATE_PRACTICE_REVIEWED]: [QC_STATE_REVIEWED],
};

/** The states of the bills that a filter for these finds on this device. */
export const withIncluded = (states: string[] = []): string[] =>
  states.flatMap(state => [state, ...(INCLUDED[state] ?? [])]);

const amongStates = (states: string[] | undefined) => among('qcState', withIncluded(states));

/** Practice bills have a list of states of their own; without one they follow that of the others. */
const inStates = ({ qcState, practiceQcStates }: InventoryFilter): Condition | null => {
  const others = amongStates(qcState);
  const practice = amongStates(practiceQcStates);
  if (!practice) return others;
  const isPractice = `inspectionType = '${TYPE_CODE_QUALITY_PRACTICE}'`;
  return join(
    [
      join([{ sql: isPractice, args: [] }, practice], 'AND'),
      join([{ sql: `NOT ${isPractice}`, args: [] }, others], 'AND'),
    ],
    'OR',
  );
};

/** Bills whose rectification was handed to the user pass, whatever the sources. */
const fromSources = (sources: InventoryFilter['sources'], userId: Id): Condition | null => {
  if (!sources?.length) return null;
  const isMine: Condition = { sql: 'creatorId = ?', args: [userId] };
  const isCc: Condition = { sql: `isCc = 'true'`, args: [] };
  const isOther: Condition = { sql: `NOT (creatorId = ? OR isCc = 'true')`, args: [userId] };
  return join(
    [
      sources.includes('MINE') ? isMine : null,
      sources.includes('CC') ? isCc : null,
      sources.includes('OTHER') ? isOther : null,
      { sql: `isRectificationAssignment = 'true'`, args: [] },
    ],
    'OR',
  );
};

/** Dates, units and degrees narrow no list on the device. */
const KNOWN_HERE: (keyof InventoryFilter)[] = [
  'checkpointId',
  'qualityCheckpointId',
  'inspectionTypes',
  'qcState',
  'practiceQcStates',
  'sources',
];

/** Whether this device can tell which bills belong to a list; a check point has a name beside its id. */
export const isKnownHere = ({
  checkpointName,
  qualityCheckpointName,
  ...filter
}: InventoryFilter): boolean => {
  const isGiven = (field: string) => {
    const value = filter[field as keyof typeof filter];
    return Array.isArray(value) ? value.length > 0 : !!value && value !== '0';
  };
  const given = Object.keys(filter).filter(isGiven);
  const hasPlace = given.some(field => /checkpointId/i.test(field));
  return (
    (hasPlace || !(checkpointName ?? qualityCheckpointName)) &&
    given.every(field => KNOWN_HERE.includes(field as keyof InventoryFilter))
  );
};

/** `ids`: only of these bills. */
export const billConditions = (filter: InventoryFilter, userId: Id, ids?: Id[]): Condition | null =>
  join(
    [
      ids ? { sql: `key IN (${ids.map(() => '?').join(', ')})`, args: ids.map(String) } : null,
      hasCheckpoint(filter.checkpointId ?? filter.qualityCheckpointId),
      among('inspectionType', filter.inspectionTypes),
      inStates(filter),
      fromSources(filter.sources, userId),
    ],
    'AND',
  );
