import { type BillKind, findKind } from '@/bills/kinds';
import { findNextStep } from '@/bills/nextStep';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { TYPE_NEW_NAME } from '@/framework/constants';
import type { RecordFeature } from '@/services/bimPages';
import { isEquipmentBrowser } from '@/services/rights';
import type { RecordDot } from './recordDots';

interface DotAction {
  text: string;
  open(navigation: Navigation): void;
}

const showDetail = (page: string, value: object): DotAction[] => [
  { text: '查看详情', open: () => storage.pushNext(null, page, { item: { value } }) },
];

const takeStep = (kind: BillKind, dot: RecordDot): DotAction[] => {
  const { inspectionId: id = '', inspectionType = '', inspectionUserId: creatorId } = dot;
  const step = findNextStep(kind, { ...dot, creatorId });
  if (step === undefined) return [];
  return [
    { text: TYPE_NEW_NAME[step], open: navigation => kind.openStep(navigation, id, step, inspectionType) },
  ];
};

/** What the user may do with a record that he has tapped on a model or drawing. */
export const findDotActions = (feature: RecordFeature, dot: RecordDot): DotAction[] => {
  const { inspectionId, inspectionType, facilityId, committed } = dot;
  const kind = findKind(({ source }) => source.feature === feature);
  if (!kind)
    return isEquipmentBrowser() ? showDetail('EquipmentDetailPage', { id: facilityId, committed }) : [];
  return [
    // Measurements are only looked at from here.
    ...(kind.name === 'measurement' ? [] : takeStep(kind, dot)),
    ...(kind.mayBrowse() ? showDetail(kind.detailPage, { id: inspectionId, inspectionType }) : []),
  ];
};
