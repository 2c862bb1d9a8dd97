import { type BillKind, findKind } from '@/bills/kinds';
import { openBill } from '@/bills/list/openBill';
import { isEditable } from '@/bills/list/rowActions';
import { findNextStep } from '@/bills/nextStep';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { TYPE_NEW_NAME } from '@/framework/constants';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import type { RecordFeature } from '@/services/bimPages';
import { isEquipmentBrowser } from '@/services/rights';
import type { RecordDot } from './recordDots';

interface DotAction {
  text: string;
  open(navigation: Navigation): void;
}

/** As the lists open it: a draft in its form, where it can be finished. */
const openDotBill = async (kind: BillKind, dot: RecordDot): Promise<void> => {
  const { inspectionId: id = '', inspectionType, qcState, inspectionUserId: creatorId } = dot;
  const bill = { id, inspectionType, qcState, creatorId };
  // A draft may have been submitted on this device since, and wait for a network or have been refused.
  const store = platform.os !== 'web' && isEditable(kind, bill) ? kind.source.openStore() : null;
  const known = await store?.queryList(null, 0, 1, [id]).catch(() => null);
  // Offline, the detail says of a draft that it isn't on this device.
  const unknown = OfflineStateUtil.isOnLine() ? bill : { id, inspectionType };
  return openBill(kind, { value: known?.content[0] ?? unknown });
};

const showDetail = (open: DotAction['open']): DotAction[] => [{ text: '查看详情', open }];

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
  const { facilityId, committed } = dot;
  const kind = findKind(({ source }) => source.feature === feature);
  if (!kind) {
    const item = { value: { id: facilityId, committed } };
    const open = () => storage.pushNext(null, 'EquipmentDetailPage', { item });
    return isEquipmentBrowser() ? showDetail(open) : [];
  }
  return [
    // No step of a measurement is taken from here.
    ...(kind.name === 'measurement' ? [] : takeStep(kind, dot)),
    ...(kind.mayBrowse() ? showDetail(() => openDotBill(kind, dot)) : []),
  ];
};
