/*
 * Answers whether the current user may create, submit, delete, rectify, review or browse quality,
 * safety and measurement bills. Most of the checks are functions that checkRight or anyOf builds
 * once while the module loads, but the stored rights are read at each call, so an answer follows
 * rights that change later. Deleting goes through one shared rule that also looks at the state of
 * the bill. Two small helpers ask for no rights and just read a mark on the bill itself.
 */
import { features } from '@/core/features';
import {
  QC_STATE_STAGED,
  TYPE_CODE_QUALITY_ACCEPTANCE,
  TYPE_CODE_QUALITY_INSPECTION,
  TYPE_CODE_QUALITY_PRACTICE,
} from '@/framework/constants';
import { anyOf, checkRight } from './checkRight';
import {
  isHasBrowse,
  isHasDeleteAll,
  isHasDeleteSelf,
  isHasModifyAll,
  isHasModifyGrant,
  isHasModifySelf,
  Measurement_Check,
  Measurement_Qualify,
  Measurement_Rectification,
  Measurement_Review,
  Quality_Accept,
  Quality_Check,
  Quality_Practice,
  Quality_Rectification,
  Quality_Risk,
  Safety_Accept,
  Safety_Check,
  Safety_Practice,
  Safety_Rectification,
  Safety_Review,
} from './rightCodes';

/**
 * Both marks are unknown because just their truthiness counts: 1 or the text "0" is a yes, while
 * 0, null, a missing mark or a missing bill is a no.
 */
interface BillRelation {
  isCc?: unknown;
  isRectificationAssignment?: unknown;
}

export const isCc = (bill?: BillRelation | null): boolean => !!bill?.isCc;
export const isRectificationAssignment = (bill?: BillRelation | null): boolean =>
  !!bill?.isRectificationAssignment;

/** A draft may also be deleted by who may only delete his own. */
const mayDelete = (target: string | undefined, qcState?: string): boolean =>
  !!target &&
  (checkRight(target, isHasDeleteAll)() ||
    (qcState === QC_STATE_STAGED && checkRight(target, isHasDeleteSelf)()));

/**
 * Leads from the type of a bill to the target whose rights decide on deleting it. An unlisted type
 * yields undefined, although the index type promises a string, and mayDelete answers that with
 * false.
 */
const QUALITY_TARGETS: Record<string, string> = {
  [TYPE_CODE_QUALITY_INSPECTION]: Quality_Check,
  [TYPE_CODE_QUALITY_ACCEPTANCE]: Quality_Accept,
  [TYPE_CODE_QUALITY_PRACTICE]: Quality_Practice,
};

export const isQualityCheckCreate = checkRight(Quality_Check, isHasModifySelf);
/**
 * The same function under a second name, so saving and submitting hang on one right and can't
 * differ.
 */
export const isQualityCheckSubmit = isQualityCheckCreate;
export const isQualityAcceptCreate = checkRight(Quality_Accept, isHasModifySelf);
export const isQualityPracticeCreate = checkRight(Quality_Practice, isHasModifySelf);
/**
 * The checks are asked from left to right up to the first yes. They are handed over while the
 * module loads, so they must be declared above this line.
 */
export const isQualityCreate = anyOf(isQualityCheckCreate, isQualityAcceptCreate, isQualityPracticeCreate);
export const isQualityCheckDeleteAll = checkRight(Quality_Check, isHasDeleteAll);
export const isQualityCheckDeleteSelf = checkRight(Quality_Check, isHasDeleteSelf);
export const isQualityAcceptDeleteAll = checkRight(Quality_Accept, isHasDeleteAll);
export const isQualityAcceptDeleteSelf = checkRight(Quality_Accept, isHasDeleteSelf);
export const isQualityPracticeDeleteAll = checkRight(Quality_Practice, isHasDeleteAll);
export const isQualityPracticeDeleteSelf = checkRight(Quality_Practice, isHasDeleteSelf);
/**
 * With the right to delete all, the state doesn't matter. With isHasDeleteSelf alone, just a
 * QC_STATE_STAGED bill passes, and leaving out qcState gives false.
 */
export const isQualityDelete = (inspectionType: string, qcState?: string): boolean =>
  mayDelete(QUALITY_TARGETS[inspectionType], qcState);
/**
 * Rectifying asks for isHasModifyGrant, where creating and reviewing ask for isHasModifySelf.
 */
export const isCreateRectify = checkRight(Quality_Rectification, isHasModifyGrant);
export const isCreateReview = checkRight(Quality_Risk, isHasModifySelf);
export const isQualityCheckBrowser = checkRight(Quality_Check, isHasBrowse);
export const isQualityAcceptBrowser = checkRight(Quality_Accept, isHasBrowse);
export const isQualityPracticeBrowser = checkRight(Quality_Practice, isHasBrowse);
export const isQualityBrowser = anyOf(
  isQualityCheckBrowser,
  isQualityAcceptBrowser,
  isQualityPracticeBrowser,
);

/**
 * Has the same type codes as the quality table, so a code alone doesn't tell which target is
 * meant: the caller decides by the delete function it picks.
 */
const SAFETY_TARGETS: Record<string, string> = {
  [TYPE_CODE_QUALITY_INSPECTION]: Safety_Check,
  [TYPE_CODE_QUALITY_ACCEPTANCE]: Safety_Accept,
  [TYPE_CODE_QUALITY_PRACTICE]: Safety_Practice,
};

export const hasAcceptInspectionType = (): boolean => features.hasAcceptInspectionType();
export const isSafetyCheckCreate = checkRight(Safety_Check, isHasModifySelf);
export const isSafetyCheckSubmit = isSafetyCheckCreate;
/**
 * The feature is asked first and at each call; while it is off, the stored right isn't read.
 * isSafetyCreate builds on this check, so there too acceptance counts only with the feature on.
 */
export const isSafetyAcceptCreate = (): boolean =>
  hasAcceptInspectionType() && checkRight(Safety_Accept, isHasModifySelf)();
export const isSafetyPracticeCreate = checkRight(Safety_Practice, isHasModifySelf);
export const isSafetyCreate = anyOf(isSafetyCheckCreate, isSafetyAcceptCreate, isSafetyPracticeCreate);
export const isSafetyCheckDeleteAll = checkRight(Safety_Check, isHasDeleteAll);
export const isSafetyCheckDeleteSelf = checkRight(Safety_Check, isHasDeleteSelf);
export const isSafetyAcceptDeleteAll = checkRight(Safety_Accept, isHasDeleteAll);
export const isSafetyAcceptDeleteSelf = checkRight(Safety_Accept, isHasDeleteSelf);
export const isSafetyPracticeDeleteAll = checkRight(Safety_Practice, isHasDeleteAll);
export const isSafetyPracticeDeleteSelf = checkRight(Safety_Practice, isHasDeleteSelf);
export const isSafetyDelete = (inspectionType: string, qcState?: string): boolean =>
  mayDelete(SAFETY_TARGETS[inspectionType], qcState);
export const isSafetyCreateRectify = checkRight(Safety_Rectification, isHasModifyGrant);
export const isSafetyCreateReview = checkRight(Safety_Review, isHasModifySelf);
export const isSafetyCheckBrowser = checkRight(Safety_Check, isHasBrowse);
export const isSafetyAcceptBrowser = checkRight(Safety_Accept, isHasBrowse);
export const isSafetyPracticeBrowser = checkRight(Safety_Practice, isHasBrowse);
export const isSafetyBrowser = anyOf(isSafetyCheckBrowser, isSafetyAcceptBrowser, isSafetyPracticeBrowser);

export const isMeasurementCreate = checkRight(Measurement_Check, isHasModifySelf);
export const isMeasurementCheckCreate = isMeasurementCreate;
export const isMeasurementCheckSubmit = isMeasurementCreate;
/**
 * Measurements have a single target, so no type is needed; the rule for staged bills is the same
 * as above.
 */
export const isMeasurementCheckDelete = (qcState?: string): boolean => mayDelete(Measurement_Check, qcState);
export const isMeasurementCreateRectify = checkRight(Measurement_Rectification, isHasModifyGrant);
export const isMeasurementCreateReview = checkRight(Measurement_Review, isHasModifySelf);
export const isMeasurementBrowser = checkRight(Measurement_Check, isHasBrowse);
export const isMeasurementCheckBrowser = isMeasurementBrowser;
/**
 * Rights on Measurement_Check don't help here: this has its own target and asks for
 * isHasModifyAll.
 */
export const isMeasurementSetQualified = checkRight(Measurement_Qualify, isHasModifyAll);
