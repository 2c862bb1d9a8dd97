import type { MeasurementItemRecord } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { resultOf, UNMEASURED } from './measurementRecords';

/** Opens the page on which a bill is concluded; with `edit` only who has to rectify it is set there. */
export const openResult = (
  navigation: Navigation,
  records: MeasurementItemRecord[],
  params: { work: string; edit?: boolean },
): void => {
  if (resultOf(records) === null) return Toast.info(UNMEASURED);
  storage.pushNext(navigation, 'MeasurementResultPage', params);
};
