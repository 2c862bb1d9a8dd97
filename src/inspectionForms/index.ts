/*
 * Gathers the pages of this module into one object under their route names.
 */
import { InspectionFormDetailPage } from './InspectionFormDetailPage';
import { InspectionFormModulePage } from './InspectionFormModulePage';
import { InspectionFormNewPage } from './InspectionFormNewPage';
import { InspectionFormPage } from './InspectionFormPage';
import { InspectionFormRecordHistoryPage } from './InspectionFormRecordHistoryPage';
import { InspectionFormRecordPage } from './InspectionFormRecordPage';
import { InspectionFormUserSelectorPage } from './InspectionFormUserSelectorPage';

/**
 * The keys are the names that pushNext is given, such as 'InspectionFormNewPage' in SegmentForms,
 * so a page and its callers must be renamed together. Each value is a function that returns the
 * component, not the component itself.
 */
export const inspectionFormPackage = {
  pages: {
    InspectionFormDetailPage: () => InspectionFormDetailPage,
    InspectionFormModulePage: () => InspectionFormModulePage,
    InspectionFormNewPage: () => InspectionFormNewPage,
    InspectionFormPage: () => InspectionFormPage,
    InspectionFormRecordHistoryPage: () => InspectionFormRecordHistoryPage,
    InspectionFormRecordPage: () => InspectionFormRecordPage,
    InspectionFormUserSelectorPage: () => InspectionFormUserSelectorPage,
  },
};
