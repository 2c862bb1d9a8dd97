import { storage } from '@/core/storage';

/**
 * What is written there can be kept on a phone that has the record. Other forms need the server, or data that it may
 * lack.
 */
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

/** A message leads there from any page, also from a form. Comments need the server. */
const COMMENTS = 'DocMarkupDetailPage';

/** Whether the user is in such a form, maybe on a page above it on which he chooses something for it. */
export const isInKeptForm = (): boolean => {
  const routes = storage.getRootNavigation()?.getState?.().routes ?? [];
  const form = routes.findLast(({ name }) => name === COMMENTS || FORMS.includes(name));
  return !!form && form.name !== COMMENTS;
};
