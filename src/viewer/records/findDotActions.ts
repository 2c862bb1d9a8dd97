import type { Id } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import {
  CREATE_TYPE_RECTIFY,
  CREATE_TYPE_REVIEW,
  QC_STATE_DELAYED,
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
  TYPE_NEW_NAME,
} from '@/framework/constants';
import { BimFileEntry } from '@/services/BimFileEntry';
import type { RecordFeature } from '@/services/bimPages';
import * as rights from '@/services/rights';
import type { RecordDot } from './recordDots';

interface DotAction {
  text: string;
  open(navigation: Navigation): void;
}

interface BillKind {
  mayBrowse(): boolean;
  mayRectify(): boolean;
  mayReview(): boolean;
  detailPage: string;
  openStep(navigation: Navigation, id: Id, createType: number, inspectionType: string): void;
}

const QUALITY: BillKind = {
  mayBrowse: rights.isQualityBrowser,
  mayRectify: rights.isCreateRectify,
  mayReview: rights.isCreateReview,
  detailPage: 'QualityDetailPage',
  openStep: BimFileEntry.showNewReviewPage,
};

const SAFETY: BillKind = {
  mayBrowse: rights.isSafetyBrowser,
  mayRectify: rights.isSafetyCreateRectify,
  mayReview: rights.isSafetyCreateReview,
  detailPage: 'SafetyDetailPage',
  openStep: BimFileEntry.showNewSafetyReviewPage,
};

const showDetail = (page: string, value: object): DotAction[] => [
  { text: '查看详情', open: () => storage.pushNext(null, page, { item: { value } }) },
];

const findStep = (kind: BillKind, dot: RecordDot): number | undefined => {
  const { responsibleUserId, inspectionUserId } = dot;
  switch (dot.qcState) {
    case QC_STATE_UNRECTIFIED:
    case QC_STATE_DELAYED: {
      const isAsked = rights.isMe(responsibleUserId) || rights.isRectificationAssignment(dot);
      return kind.mayRectify() && isAsked ? CREATE_TYPE_RECTIFY : undefined;
    }
    case QC_STATE_UNREVIEWED:
      return kind.mayReview() && (rights.isMe(inspectionUserId) || rights.isCc(dot))
        ? CREATE_TYPE_REVIEW
        : undefined;
    default:
      return undefined;
  }
};

const billActions =
  (kind: BillKind) =>
  (dot: RecordDot): DotAction[] => {
    const { inspectionId: id = '', inspectionType = '' } = dot;
    const step = findStep(kind, dot);
    return [
      ...(step === undefined
        ? []
        : [
            {
              text: TYPE_NEW_NAME[step],
              open: (navigation: Navigation) => kind.openStep(navigation, id, step, inspectionType),
            },
          ]),
      ...(kind.mayBrowse() ? showDetail(kind.detailPage, { id, inspectionType }) : []),
    ];
  };

const ACTIONS: Record<RecordFeature, (dot: RecordDot) => DotAction[]> = {
  QUALITY: billActions(QUALITY),
  SECURITY: billActions(SAFETY),
  MEASUREMENT: ({ inspectionId: id, inspectionType }) =>
    rights.isMeasurementBrowser() ? showDetail('MeasurementDetailPage', { id, inspectionType }) : [],
  EQUIPMENT: ({ facilityId: id, committed }) =>
    rights.isEquipmentBrowser() ? showDetail('EquipmentDetailPage', { id, committed }) : [],
};

/** What the user may do with a record that he has tapped on a model or drawing. */
export const findDotActions = (feature: RecordFeature, dot: RecordDot): DotAction[] => ACTIONS[feature](dot);
