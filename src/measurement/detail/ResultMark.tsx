import { StateMark } from '@/bills/StateMark';
import type { Judgement } from '@/core/measurementTypes';
import { toMeasurementQualifiedColor, toMeasurementQualifiedName } from '@/framework/billStates';

/** Whether a measured item or a whole bill has passed. */
export const ResultMark = ({ isOk }: { isOk?: Judgement }) => (
  <StateMark text={toMeasurementQualifiedName(isOk)} color={toMeasurementQualifiedColor(isOk)} />
);
