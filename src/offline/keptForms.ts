import { storage } from '@/core/storage';

/** What is written there can be kept on the phone. All other forms need the server. */
const FORMS = [
  'NewPage',
  'NewReviewPage',
  'SafetyCreatePage',
  'SafetyNewReviewPage',
  'MeasurementPartialPage',
  'MeasurementBasicInfoPage',
  'MeasurementEditPage',
  'MeasurementRectificationCreatePage',
  'MeasurementReviewCreatePage',
  'InspectionFormRecordPage',
];

/** Whether the user is in such a form, maybe on a page above it on which he chooses something for it. */
export const isInKeptForm = (): boolean =>
  !!storage
    .getRootNavigation()
    ?.getState?.()
    .routes.some(({ name }) => FORMS.includes(name));
