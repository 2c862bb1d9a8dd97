/*
 * Gathers the pages of the inspection forms under `pages`, keyed by their component names through
 * shorthand properties, so renaming a component here also changes the key under which it is found.
 */
import { InspectionFormDetailPage } from './InspectionFormDetailPage';
import { InspectionFormModulePage } from './InspectionFormModulePage';
import { InspectionFormNewPage } from './InspectionFormNewPage';
import { InspectionFormPage } from './InspectionFormPage';
import { InspectionFormRecordHistoryPage } from './InspectionFormRecordHistoryPage';
import { InspectionFormRecordPage } from './InspectionFormRecordPage';

export const inspectionFormPackage = {
  pages: {
    InspectionFormDetailPage,
    InspectionFormModulePage,
    InspectionFormNewPage,
    InspectionFormPage,
    InspectionFormRecordHistoryPage,
    InspectionFormRecordPage,
  },
};
