/*
 * Defines the vocabulary of rights: the codes for what may be done, the targets on which it may be
 * done, and the predicates that look for the codes in a rights list. A predicate knows no target;
 * moduleRights.ts joins the two through checkRight, while projectRights.ts applies predicates
 * straight to lists kept in storage. The strings are matched against what the server sends, so a
 * constant may be renamed freely but its value may not.
 */
import type { AuthorityList } from '@/core/storage';

/**
 * One of the codes is enough, as some() stops at the first match. A null or undefined list yields
 * undefined for each code and therefore false, which lets callers pass storage.partnerRights while
 * it is null.
 */
const holds =
  (...codes: string[]) =>
  (rights?: AuthorityList | null): boolean =>
    codes.some(code => rights?.contains(code));

export const isHasModifyAll = holds('ModifyAll');
export const isHasModifyGrant = holds('ModifyGrant');
export const isHasModifySelf = holds('ModifySelf');
export const isHasDeleteAll = holds('DeleteAll');
export const isHasDeleteSelf = holds('DeleteSelf');
export const isHasBrowseAll = holds('BrowseAll');
/**
 * Any reach of browsing counts, from the whole down to one's own. BrowsePublish is left out on
 * purpose of the wider check in moduleRights.ts, which adds it for models and drawings: a list of
 * just BrowseUnit passes here but fails isHasBrowseAll.
 */
export const isHasBrowse = holds('BrowseAll', 'BrowseUnit', 'BrowseGrant', 'BrowseSelf');
export const isHasBrowsePublish = holds('BrowsePublish');

/** This application's name on the server. */
export const appCode = 'Domvale';

/** What the server grants rights on. */
export const Quality_Check = 'Domvale_Integration_Quality_Check';
export const Quality_Accept = 'Domvale_Integration_Quality_Accept';
export const Quality_Practice = 'Domvale_Integration_Quality_Practice';
export const Quality_Risk = 'Domvale_Integration_Quality_Risk';
export const Quality_Facility = 'Domvale_Integration_Quality_Facility';
export const Quality_Rectification = 'Domvale_Integration_Quality_Rectification';
export const Domvale_Model_Document = 'Domvale_Model_Document';
export const Domvale_Model_Drawing = 'Domvale_Model_Drawing';
export const Domvale_Document = 'Domvale_Document';
export const Safety_Check = 'Domvale_Integration_Safety_Check';
export const Safety_Accept = 'Domvale_Integration_Safety_Accept';
export const Safety_Review = 'Domvale_Integration_Safety_Review';
export const Safety_Rectification = 'Domvale_Integration_Safety_Rectification';
export const Safety_Practice = 'Domvale_Integration_Safety_Practice';
/**
 * Rights are filed under the value, not the constant's name, so a test or loader has to use the
 * Dashboard string. It is also distinct from the module code ending in _For_Mobile, which decides
 * whether the module is shown.
 */
export const Domvale_Statistics = 'Domvale_Integration_Dashboard';
export const Measurement_Check = 'Domvale_Integration_Measurement_Check';
export const Measurement_Review = 'Domvale_Integration_Measurement_Review';
export const Measurement_Rectification = 'Domvale_Integration_Measurement_Rectification';
export const Measurement_Qualify = 'Domvale_Integration_Measurement_Qualify';
export const InspectionForm_Check = 'Domvale_Integration_InspectionForm_Check';
/**
 * Asked for directly by loadProjectAuthority, for a tenant rather than as part of a module.
 */
export const Domvale_Project_List = 'Domvale_Project_List';
export const Domvale_MasterData_Partner = 'Domvale_MasterData_Partner';
export const Domvale_AntiEpidemic_TemperatureCheck = 'Domvale_AntiEpidemic_TemperatureCheck';
export const Domvale_AntiEpidemic_DisinfectionSterilization =
  'Domvale_AntiEpidemic_DisinfectionSterilization';
export const Domvale_AntiEpidemic_Supplies_InStock = 'Domvale_AntiEpidemic_Supplies_InStock';
export const Domvale_AntiEpidemic_Supplies_OutStock = 'Domvale_AntiEpidemic_Supplies_OutStock';
export const Domvale_AntiEpidemic_Visitor_Person = 'Domvale_AntiEpidemic_Visitor_Person';
export const Domvale_AntiEpidemic_Visitor_Vehicle = 'Domvale_AntiEpidemic_Visitor_Vehicle';
export const Supplies_Check = 'Domvale_Integration_Supplies_Check';
export const Domvale_Project_Internal_Node = 'Domvale_Project_Internal_Node';
export const Domvale_Project_Build_Node = 'Domvale_Project_Build_Node';

/**
 * The keys form the type that hasModule accepts, so asking for a module that is not listed here
 * fails to compile. Each key repeats its code, and the two must stay equal because hasModule looks
 * the module up by the key.
 */
export const DOMVALE_MODULE_CODE = {
  Domvale_Integration_Quality_Manage_For_Mobile: {
    code: 'Domvale_Integration_Quality_Manage_For_Mobile',
    name: '质量检查',
  },
  Domvale_Integration_Safety_Manage_For_Mobile: {
    code: 'Domvale_Integration_Safety_Manage_For_Mobile',
    name: '安全隐患',
  },
  Domvale_Integration_Quality_Facility_For_Mobile: {
    code: 'Domvale_Integration_Quality_Facility_For_Mobile',
    name: '材设进场',
  },
  Domvale_Integration_Measurement_Manage_For_Mobile: {
    code: 'Domvale_Integration_Measurement_Manage_For_Mobile',
    name: '实测实量',
  },
  Domvale_Integration_Dashboard_For_Mobile: {
    code: 'Domvale_Integration_Dashboard_For_Mobile',
    name: '看版',
  },
  Domvale_Integration_InspectionForm_Manage_For_Mobile: {
    code: 'Domvale_Integration_InspectionForm_Manage_For_Mobile',
    name: '停止点见证点',
  },
} as const;
