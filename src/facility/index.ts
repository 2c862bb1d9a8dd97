/*
 * Gathers the pages of the facility module and one list item into a single object, from which they
 * can be looked up by name. Each entry is a function that returns the component, not the component
 * itself.
 */
import { EquipmentListPage } from './acceptance/EquipmentListPage';
import { FacilityAcceptancePage } from './acceptance/FacilityAcceptancePage';
import { FacilityDetailPage } from './acceptance/FacilityDetailPage';
import { FacilityReportPage } from './acceptance/FacilityReportPage';
import { FacilityTestPage } from './acceptance/FacilityTestPage';
import { FacilityAddPage } from './application/FacilityAddPage';
import { FacilityApplyPage } from './application/FacilityApplyPage';
import { FacilityNameListPage } from './application/FacilityNameListPage';
import { FacilityTypePage } from './application/FacilityTypePage';
import { EquipmentDetailPage } from './records/EquipmentDetailPage';
import { EquipmentListItem } from './records/EquipmentListItem';
import { EquipmentMainPage } from './records/EquipmentMainPage';
import { EquipmentModulePage } from './records/EquipmentModulePage';
import { EquipmentSearchPage } from './records/EquipmentSearchPage';

/**
 * The keys are the names under which pages are opened: FacilityNameListPage, for one, pushes
 * 'FacilityAddPage' as a plain string. Whoever renames a key has to change such strings as well.
 */
export const facilityPackage = {
  pages: {
    // Can be opened without params, and then begins a new record.
    EquipmentDetailPage: () => EquipmentDetailPage,
    EquipmentListPage: () => EquipmentListPage,
    EquipmentMainPage: () => EquipmentMainPage,
    EquipmentModulePage: () => EquipmentModulePage,
    EquipmentSearchPage: () => EquipmentSearchPage,
    FacilityAcceptancePage: () => FacilityAcceptancePage,
    FacilityAddPage: () => FacilityAddPage,
    FacilityApplyPage: () => FacilityApplyPage,
    FacilityDetailPage: () => FacilityDetailPage,
    // Needs a callback in its params, which it calls with the chosen name.
    FacilityNameListPage: () => FacilityNameListPage,
    FacilityReportPage: () => FacilityReportPage,
    FacilityTestPage: () => FacilityTestPage,
    // Needs a callback too, but calls it with a category.
    FacilityTypePage: () => FacilityTypePage,
  },
  views: { EquipmentListItem: () => EquipmentListItem },
};
