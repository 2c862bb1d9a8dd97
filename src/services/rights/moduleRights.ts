/*
 * Builds the yes-or-no questions that decide which pages and actions a user is offered. There are
 * two kinds: checkRight ties a target from rightCodes.ts to a predicate over the rights on it, and
 * hasModule asks whether a module is among those stored for the current scope. The checks are
 * built once at import, but the answers follow what storage holds when they are called, so they
 * have to be called and not merely tested for truth. Until the menus of a scope are loaded, its
 * modules count as absent.
 */
import { features } from '@/core/features';
import { storage } from '@/core/storage';
import { DOC_MODULE_CODE_MAPPING } from '@/framework/constants';
import { checkRight } from './checkRight';
import {
  type DOMVALE_MODULE_CODE,
  Domvale_AntiEpidemic_DisinfectionSterilization,
  Domvale_AntiEpidemic_Supplies_InStock,
  Domvale_AntiEpidemic_Supplies_OutStock,
  Domvale_AntiEpidemic_TemperatureCheck,
  Domvale_AntiEpidemic_Visitor_Person,
  Domvale_AntiEpidemic_Visitor_Vehicle,
  Domvale_Document,
  Domvale_Model_Document,
  Domvale_Model_Drawing,
  Domvale_Project_Build_Node,
  Domvale_Project_Internal_Node,
  Domvale_Statistics,
  InspectionForm_Check,
  isHasBrowse,
  isHasBrowseAll,
  isHasBrowsePublish,
  isHasDeleteAll,
  isHasDeleteSelf,
  isHasModifyAll,
  isHasModifyGrant,
  isHasModifySelf,
  Quality_Facility,
} from './rightCodes';
import { getModuleInfoByCode } from './storedMenus';

/**
 * Creating asks for ModifySelf and changing for ModifyGrant. These are separate codes, so being
 * able to add equipment does not by itself allow editing it.
 */
export const isEquipmentCreate = checkRight(Quality_Facility, isHasModifySelf);
export const isEquipmentDelete = checkRight(Quality_Facility, isHasDeleteSelf);
export const isEquipmentModify = checkRight(Quality_Facility, isHasModifyGrant);
export const isEquipmentBrowser = checkRight(Quality_Facility, isHasBrowse);

/**
 * The target depends on the argument, so the check is built and run within the call. A code
 * without an entry in the mapping, or an entry without a webCode, gives false before any right is
 * looked at.
 */
export const isDocBrowser = (moduleCode: string): boolean => {
  const target = DOC_MODULE_CODE_MAPPING[moduleCode]?.webCode;
  return !!target && checkRight(target, isHasBrowse)();
};
/**
 * BrowsePublish alone is not enough here: with just that code this answers false while
 * isDocModelBrowser answers true.
 */
export const isDocProjectBrowser = checkRight(Domvale_Document, isHasBrowse);
/** Who may only see published documents still sees models and drawings. */
const isHasAnyBrowse = (rights: Parameters<typeof isHasBrowse>[0]) =>
  isHasBrowse(rights) || isHasBrowsePublish(rights);
export const isDocModelBrowser = checkRight(Domvale_Model_Document, isHasAnyBrowse);
export const isDocDrawingBrowser = checkRight(Domvale_Model_Drawing, isHasAnyBrowse);

/**
 * Asks for BrowseAll itself, so somebody with BrowseUnit, who would pass isHasBrowse, is turned
 * away.
 */
export const isStatisticsBrowser = checkRight(Domvale_Statistics, isHasBrowseAll);

/** Recording checks needs no switch of the build, only adding and deleting forms does. */
export const isInspectionFormRecord = checkRight(InspectionForm_Check, isHasModifyAll);

/**
 * Puts the switch of the build in front of a check. The switch is read at every call, and when it
 * is off the && ends there with false, whatever rights are stored.
 */
const checkForms = (check: () => boolean) => (): boolean => features.hasInpsectionFormsModule() && check();
export const isInspectionFormCreate = checkForms(checkRight(InspectionForm_Check, isHasModifyAll));
/**
 * The same function under another name: a change to what isInspectionFormCreate asks for also
 * changes who may add and submit checks.
 */
export const isInspectionFormCheckCreate = isInspectionFormCreate;
export const isInspectionFormCheckSubmit = isInspectionFormCreate;
export const isInspectionFormCheckDelete = checkForms(checkRight(InspectionForm_Check, isHasDeleteAll));
/**
 * Browsing goes through checkForms too, so even BrowseAll does not help while the module is
 * switched off.
 */
export const isInspectionFormBrowser = checkForms(checkRight(InspectionForm_Check, isHasBrowse));

export const isDisinfectionSterilizationCreate = checkRight(
  Domvale_AntiEpidemic_DisinfectionSterilization,
  isHasModifySelf,
);
export const isDisinfectionSterilizationBrowser = checkRight(
  Domvale_AntiEpidemic_DisinfectionSterilization,
  isHasBrowse,
);
export const isSuppliesInStockCreate = checkRight(Domvale_AntiEpidemic_Supplies_InStock, isHasModifySelf);
export const isSuppliesInStockBrowser = checkRight(Domvale_AntiEpidemic_Supplies_InStock, isHasBrowse);
export const isSuppliesOutStockCreate = checkRight(Domvale_AntiEpidemic_Supplies_OutStock, isHasModifySelf);
export const isSuppliesOutStockBrowser = checkRight(Domvale_AntiEpidemic_Supplies_OutStock, isHasBrowse);
export const isTemperatureCheckCreate = checkRight(Domvale_AntiEpidemic_TemperatureCheck, isHasModifySelf);
export const isTemperatureCheckBrowser = checkRight(Domvale_AntiEpidemic_TemperatureCheck, isHasBrowse);
export const isVisitorPersonCreate = checkRight(Domvale_AntiEpidemic_Visitor_Person, isHasModifySelf);
export const isVisitorPersonBrowser = checkRight(Domvale_AntiEpidemic_Visitor_Person, isHasBrowse);
export const isVisitorVehicleCreate = checkRight(Domvale_AntiEpidemic_Visitor_Vehicle, isHasModifySelf);
export const isVisitorVehicleBrowser = checkRight(Domvale_AntiEpidemic_Visitor_Vehicle, isHasBrowse);

/** Plan nodes belong to the enterprise portal, whatever project is current. */
const { enterprise } = storage;
/**
 * Rights stored under a project do not count for nodes; they must have been loaded for the
 * enterprise scope.
 */
export const isInternalNodeBrowser = checkRight(Domvale_Project_Internal_Node, isHasBrowse, enterprise);
export const isInternalNodeModifyAll = checkRight(Domvale_Project_Internal_Node, isHasModifyAll, enterprise);
export const isBuildNodeBrowser = checkRight(Domvale_Project_Build_Node, isHasBrowse, enterprise);
export const isBuildNodeModifyAll = checkRight(Domvale_Project_Build_Node, isHasModifyAll, enterprise);

/**
 * A module that the scope lacks comes back as an empty record, whose code is undefined and so
 * gives false. This says nothing about rights: a module can be shown while its browse check still
 * answers false.
 */
const hasModule = (code: keyof typeof DOMVALE_MODULE_CODE) => (): boolean => !!getModuleInfoByCode(code).code;
export const isQualityShow = hasModule('Domvale_Integration_Quality_Manage_For_Mobile');
export const isEquipmentShow = hasModule('Domvale_Integration_Quality_Facility_For_Mobile');
export const isSafetyShow = hasModule('Domvale_Integration_Safety_Manage_For_Mobile');
export const isStatisticsShow = hasModule('Domvale_Integration_Dashboard_For_Mobile');
export const isMeasurementShow = hasModule('Domvale_Integration_Measurement_Manage_For_Mobile');
export const isInspectionFormShow = hasModule('Domvale_Integration_InspectionForm_Manage_For_Mobile');
