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

export const facilityPackage = {
  pages: {
    EquipmentDetailPage,
    EquipmentListPage,
    EquipmentMainPage,
    EquipmentModulePage,
    EquipmentSearchPage,
    FacilityAcceptancePage,
    FacilityAddPage,
    FacilityApplyPage,
    FacilityDetailPage,
    FacilityNameListPage,
    FacilityReportPage,
    FacilityTestPage,
    FacilityTypePage,
  },
  views: { EquipmentListItem },
};
