/*
 * Describes the three kinds of bills in one shape, so that lists, menus and pages can work with a
 * bill without asking which kind it is. Each entry joins the data source and service of a kind
 * with its rights, its routes and the functions that open a step. Rights are held as functions and
 * asked at the time of the call. Callers take an entry from `billKinds` by name, or search with
 * `findKind`. Optional members differ between the kinds and have to be checked before use.
 */
import type { BillName, Id } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import {
  CREATE_TYPE_REVIEW,
  TYPE_CODE_QUALITY_ACCEPTANCE,
  TYPE_CODE_QUALITY_INSPECTION,
  TYPE_CODE_QUALITY_PRACTICE,
} from '@/framework/constants';
import { MEASUREMENT_BILLS, QUALITY_BILLS, SAFETY_BILLS, type StoredKind } from '@/offline/bills/StoredKind';
import { BimFileEntry } from '@/services/BimFileEntry';
import type { BillService } from '@/services/bills/billService';
import { billSources, type KindSource } from '@/services/bills/sources';
import { getMeasurementInventoryDrawingPositions, measurementBills } from '@/services/measurementService';
import { getBluePrintDots, getElements, qualityBills } from '@/services/qualityService';
import * as rights from '@/services/rights';
import { getSafetyBluePrintDots, getSafetyElements, safetyBills } from '@/services/safetyService';
import type { IconName } from '@/ui/icons/icons';

/** `createType` is `CREATE_TYPE_RECTIFY` or `CREATE_TYPE_REVIEW`. */
type OpenStep = (navigation: Navigation | null, id: Id, createType: number, inspectionType: string) => void;

/** What all features may know of a kind of bills. */
export interface BillKind {
  /**
   * Equals the key in `billKinds`, and is what `forgetPastInput` compares with the kind of a kept
   * form.
   */
  name: BillName;
  source: KindSource;
  bills: BillService;
  /** What a bill is called by in lists. */
  getTitle: StoredKind['getTitle'];
  moduleCode: string;
  /** In the menu of what can be created. */
  menu: { text: string; icon: IconName };

  /**
   * The rights are functions because the answer can change while the app runs; a result kept from
   * an earlier call may be out of date.
   */
  mayBrowse(): boolean;
  /** Without a type: a bill of any. */
  mayCreate(inspectionType?: string): boolean;
  /**
   * Quality and safety hand both arguments to their right as they are, while measurement passes on
   * just the state.
   */
  mayDelete(inspectionType: string, qcState?: string): boolean;
  mayRectify(): boolean;
  mayReview(): boolean;

  createPage: RouteName;
  /** Where a bill begins whose place on a model or drawing is known. */
  placedPage: RouteName;
  editPage: RouteName;
  /**
   * Shows one bill; the steps that follow it are opened through `openStep`.
   */
  detailPage: RouteName;
  /** Lists the bills at one element of a model. */
  elementPage?: RouteName;
  /**
   * The navigation may be null, so an implementation has to pass it on without using it directly.
   */
  openStep: OpenStep;
  /** With what this device has of a step that could not be sent. */
  openUnsentStep: OpenStep;

  /**
   * Missing for measurement, which has no `elementPage` either: its bills are looked up on
   * drawings alone.
   */
  getOnModel?: typeof getElements;
  getOnDrawing: typeof getBluePrintDots;
  /** Tells open models and drawings that bills have changed. */
  refreshEvent: string;
}

const { DOMVALE_MODULE_CODE: MODULES } = rights;

/**
 * Picks the right that belongs to an inspection type. Without a type, or with an empty one, the
 * general right decides. A type that is not in the table yields undefined, which becomes false, so
 * a new type cannot be created until it is entered here.
 */
const byType =
  (mayCreateAny: () => boolean, mayCreate: Record<string, (() => boolean) | undefined>) =>
  (inspectionType?: string): boolean =>
    inspectionType ? !!mayCreate[inspectionType]?.() : mayCreateAny();

/**
 * Creating, placing and editing share `NewPage`, so that page has to tell from its parameters
 * which of them is meant.
 */
const quality: BillKind = {
  name: 'quality',
  source: billSources.quality,
  bills: qualityBills,
  getTitle: QUALITY_BILLS.getTitle,
  moduleCode: MODULES.Domvale_Integration_Quality_Manage_For_Mobile.code,
  menu: { text: '质检单', icon: 'icon_create_quality' },

  mayBrowse: rights.isQualityBrowser,
  mayCreate: byType(rights.isQualityCreate, {
    [TYPE_CODE_QUALITY_INSPECTION]: rights.isQualityCheckCreate,
    [TYPE_CODE_QUALITY_ACCEPTANCE]: rights.isQualityAcceptCreate,
    [TYPE_CODE_QUALITY_PRACTICE]: rights.isQualityPracticeCreate,
  }),
  mayDelete: rights.isQualityDelete,
  mayRectify: rights.isCreateRectify,
  mayReview: rights.isCreateReview,

  createPage: 'NewPage',
  placedPage: 'NewPage',
  editPage: 'NewPage',
  detailPage: 'QualityDetailPage',
  elementPage: 'ModelElementHistoryList',
  openStep: BimFileEntry.showNewReviewPage,
  openUnsentStep: BimFileEntry.toNewReviewPage,

  getOnModel: getElements,
  getOnDrawing: getBluePrintDots,
  refreshEvent: 'quality_refreshElements',
};

/**
 * Has the same members as `quality`, and its creation rights are keyed by the same three type
 * codes. A type added to one table does not appear in the other by itself.
 */
const safety: BillKind = {
  name: 'safety',
  source: billSources.safety,
  bills: safetyBills,
  getTitle: SAFETY_BILLS.getTitle,
  moduleCode: MODULES.Domvale_Integration_Safety_Manage_For_Mobile.code,
  menu: { text: '安全隐患单', icon: 'icon_security_new_create' },

  mayBrowse: rights.isSafetyBrowser,
  mayCreate: byType(rights.isSafetyCreate, {
    [TYPE_CODE_QUALITY_INSPECTION]: rights.isSafetyCheckCreate,
    [TYPE_CODE_QUALITY_ACCEPTANCE]: rights.isSafetyAcceptCreate,
    [TYPE_CODE_QUALITY_PRACTICE]: rights.isSafetyPracticeCreate,
  }),
  mayDelete: rights.isSafetyDelete,
  mayRectify: rights.isSafetyCreateRectify,
  mayReview: rights.isSafetyCreateReview,

  createPage: 'SafetyCreatePage',
  placedPage: 'SafetyCreatePage',
  editPage: 'SafetyCreatePage',
  detailPage: 'SafetyDetailPage',
  elementPage: 'SafetyModelElementHistoryList',
  openStep: BimFileEntry.showNewSafetyReviewPage,
  openUnsentStep: BimFileEntry.toNewSafetyReviewPage,

  getOnModel: getSafetyElements,
  getOnDrawing: getSafetyBluePrintDots,
  refreshEvent: 'safety_refreshElements',
};

/**
 * Makes an opener for measurement steps. The review page takes the id wrapped as `item.value.id`,
 * the rectification page takes it flat as `qualityCheckListId`; `more` is added to the latter. The
 * inspection type is not used.
 */
const openMeasurementStep =
  (more?: object): OpenStep =>
  (navigation, id, createType) => {
    // A review measures the failed items again.
    if (createType === CREATE_TYPE_REVIEW)
      storage.pushNext(navigation, 'MeasurementReviewCreatePage', { item: { value: { id } } });
    else {
      // `more` is spread last, so a key it shares with the others would win. `openUnsentStep` adds
      // `fromFail: true` this way.
      const params = { qualityCheckListId: id, createType, ...more };
      storage.pushNext(navigation, 'MeasurementRectificationCreatePage', params);
    }
  };

/**
 * The one kind whose three ways into a form lead to different pages: a fresh bill, one with a
 * known place, and one being edited.
 */
const measurement: BillKind = {
  name: 'measurement',
  source: billSources.measurement,
  bills: measurementBills,
  getTitle: MEASUREMENT_BILLS.getTitle,
  moduleCode: MODULES.Domvale_Integration_Measurement_Manage_For_Mobile.code,
  menu: { text: '实测实量单', icon: 'icon_measurement' },

  mayBrowse: rights.isMeasurementBrowser,
  mayCreate: rights.isMeasurementCreate,
  // The type is dropped on purpose: the right expects the state as its first argument, so passing
  // the function directly would hand it the type instead.
  mayDelete: (_type, qcState) => rights.isMeasurementCheckDelete(qcState),
  mayRectify: rights.isMeasurementCreateRectify,
  mayReview: rights.isMeasurementCreateReview,

  createPage: 'MeasurementPartialPage',
  placedPage: 'MeasurementBasicInfoPage',
  editPage: 'MeasurementEditPage',
  detailPage: 'MeasurementDetailPage',
  openStep: openMeasurementStep(),
  openUnsentStep: openMeasurementStep({ fromFail: true }),

  getOnDrawing: getMeasurementInventoryDrawingPositions,
  refreshEvent: 'measurement_refreshElements',
};

/**
 * The `Record` type makes the compiler ask for an entry whenever `BillName` gains a name.
 * `findKind` goes through the entries in this order and returns the first match.
 */
export const billKinds: Record<BillName, BillKind> = { quality, safety, measurement };

/** Nothing for what is no bill. */
export const findKind = (isWanted: (kind: BillKind) => boolean): BillKind | undefined =>
  Object.values(billKinds).find(isWanted);
