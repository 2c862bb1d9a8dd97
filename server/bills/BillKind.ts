import type { Fields } from '../records';
import type { Bill, BillState } from './Bill';

/** Targets of the rights by which a kind of bill is written, rectified and reviewed. */
interface BillTargets {
  inspection: string;
  acceptance: string;
  practice: string;
  rectification: string;
  review: string;
}

/** What differs between the bills of quality, safety and measurement. */
export interface BillKind {
  /** Begins the paths, and in them every word for a kind of bill or step. */
  name: 'quality' | 'safety' | 'measurement';
  codePrefix: string;
  targets: BillTargets;
  /** The field without which a bill cannot be submitted. */
  mainField: string;
  /** Whether rectifications and reviews can be kept for later. */
  hasStepDrafts: boolean;
  /** What a submitted bill waits for, where the kind has rules of its own. */
  stateAfterCommit?(body: Fields): BillState;
  /** Whether the bill belongs to the check point or the hazard item that a query names. */
  isAtCheckpoint(bill: Bill, query: URLSearchParams): boolean;
  /** The defects of a bill, and the parameter that asks for some of them. */
  defects: { parameter: string; of(bill: Bill): string | null | undefined };
}

const targetsOf = (feature: string, review: string): BillTargets => {
  const target = (word: string) => `Domvale_Integration_${feature}_${word}`;
  return {
    inspection: target('Check'),
    acceptance: target('Accept'),
    practice: target('Practice'),
    rectification: target('Rectification'),
    review: target(review),
  };
};

const has = (query: URLSearchParams, name: string) => !['', '0', null].includes(query.get(name));

export const QUALITY: BillKind = {
  name: 'quality',
  hasStepDrafts: false,
  codePrefix: 'ZJ',
  mainField: 'description',
  targets: targetsOf('Quality', 'Risk'),
  isAtCheckpoint: (bill, query) => {
    if (has(query, 'qualityCheckpointId'))
      return String(bill.qualityCheckpointId) === query.get('qualityCheckpointId');
    const name = query.get('qualityCheckpointName');
    return !name || bill.qualityCheckpointName === name;
  },
  defects: { parameter: 'flawLevels', of: bill => bill.flawLevel },
};

export const SAFETY: BillKind = {
  name: 'safety',
  hasStepDrafts: true,
  codePrefix: 'AQ',
  mainField: 'description',
  targets: targetsOf('Safety', 'Review'),
  isAtCheckpoint: (bill, query) => {
    const id = has(query, 'safetyCheckpointId') ? query.get('safetyCheckpointId') : null;
    const name = query.get('safetyCheckpointName');
    if (!id && !name) return true;
    return (bill.lurkingPerilItems ?? []).some(
      item => (!id || String(item.id) === id) && (!name || item.name === name),
    );
  },
  defects: { parameter: 'lurkingPerilTypes', of: bill => bill.lurkingPerilTypeCode },
};

const MEASUREMENT_CHECK = 'Domvale_Integration_Measurement_Check';

export const MEASUREMENT: BillKind = {
  name: 'measurement',
  hasStepDrafts: true,
  codePrefix: 'SC',
  mainField: 'isOk',
  targets: {
    ...targetsOf('Measurement', 'Review'),
    acceptance: MEASUREMENT_CHECK,
    practice: MEASUREMENT_CHECK,
  },
  stateAfterCommit: ({ needRectification, isOk }) => {
    if (needRectification) return 'unrectified';
    return isOk ? 'qualified' : 'unqualified';
  },
  isAtCheckpoint: () => true,
  defects: { parameter: 'partialId', of: bill => bill.partialId },
};
