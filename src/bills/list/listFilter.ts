/*
 * Turns a state tab into the filter its bills are requested with, and into the number counted for
 * it from a summary. readFilter builds, from the items selected in the pane, the filter that
 * toInventoryFilter later hands back for the filter tab. The isSGDW flag is read from storage at
 * each call and steers tabs, request and count alike, so the three agree for waitForTrack.
 */
import type { InventoryFilter, StateCount } from '@/core/billTypes';
import type { FilterData } from '@/core/features';
import { storage } from '@/core/storage';
import {
  CLASSIFY_STATES_SUMMARY_TRACK,
  CLASSIFY_STATES_SUMMARY_TRACK_SGDW,
  CLASSIFY_STATUS_LIST_NEW,
  withLate,
} from '@/framework/billStates';
import {
  QC_STATE_FILTER,
  QC_STATE_STAGED,
  QC_STATE_STAGED_PRACTICE,
  QC_STATE_WAIT_FOR_TRACK,
  TYPE_CODE_QUALITY_ACCEPTANCE,
  TYPE_CODE_QUALITY_INSPECTION,
} from '@/framework/constants';
import { withIncluded } from '@/offline/bills/billConditions';
import type { StateTab } from './ListKind';

/** A construction unit only rectifies; everybody else follows his own bills and those copied to him. */
const toFollow = (): InventoryFilter =>
  storage.isSGDW()
    ? { qcState: CLASSIFY_STATES_SUMMARY_TRACK_SGDW }
    : {
        sources: ['MINE', 'CC'],
        qcState: CLASSIFY_STATES_SUMMARY_TRACK,
        inspectionTypes: [TYPE_CODE_QUALITY_INSPECTION, TYPE_CODE_QUALITY_ACCEPTANCE],
      };

/** What a state tab asks for; nothing for a filter that has not been chosen. */
export const toInventoryFilter = (
  qcState: string,
  filter?: InventoryFilter | null,
): InventoryFilter | null => {
  // Null and an empty filter differ: on null loadBills returns an empty last page without a
  // request, while the {} of an empty state asks with no restriction on the state.
  switch (qcState) {
    case QC_STATE_WAIT_FOR_TRACK:
      return toFollow();
    case QC_STATE_STAGED:
      return { qcState: [QC_STATE_STAGED], practiceQcStates: [QC_STATE_STAGED] };
    case QC_STATE_FILTER:
      return filter ?? null;
    default:
      return qcState ? { qcState: withLate([qcState]) } : {};
  }
};

/** Who records no bills has no drafts. */
export const listStateTabs = (tabs: readonly StateTab[] = CLASSIFY_STATUS_LIST_NEW): StateTab[] =>
  tabs.filter(({ state }) => !storage.isSGDW() || state !== QC_STATE_STAGED);

const summedStates = (state: string): string[] => {
  // One tab stands for the drafts of both kinds: with 1 staged and 10 practiceStaged it counts 11.
  if (state === QC_STATE_STAGED) return [QC_STATE_STAGED_PRACTICE, ...withIncluded([state])];
  if (state !== QC_STATE_WAIT_FOR_TRACK) return withLate(withIncluded([state]));
  return storage.isSGDW() ? CLASSIFY_STATES_SUMMARY_TRACK_SGDW : CLASSIFY_STATES_SUMMARY_TRACK;
};

export const countState = (state: string, summary: readonly StateCount[]): number => {
  const states = summedStates(state);
  // States missing from the summary add nothing, so without a match the sum is 0.
  const counts = summary.filter(({ qcState }) => states.includes(qcState)).map(({ count }) => count);
  // What this device takes away may be gone on the server, too.
  return Math.max(
    0,
    counts.reduce((total, count) => total + count, 0),
  );
};

const chosen = ({ items }: FilterData['groups'][number]) => items.filter(({ selected }) => selected);

export const readFilter = ({ groups }: Pick<FilterData, 'groups'>): InventoryFilter => {
  // The groups are told apart by position alone: types, states, sources. Another order in the
  // pane's data would fill the wrong fields.
  const [types, states, sources] = groups.map(chosen);
  // One ticked state fills two lists: value for ordinary bills, value2 for practices where it has
  // one. Reviewed thus becomes practiceReviewed, while unrectified stays the same in both.
  return {
    inspectionTypes: types.map(({ value }) => value),
    qcState: states.map(({ value }) => value),
    practiceQcStates: states.map(({ value, value2 }) => value2 ?? value),
    sources: sources.map(({ value }) => value) as InventoryFilter['sources'],
  };
};
