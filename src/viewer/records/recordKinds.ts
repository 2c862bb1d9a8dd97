/*
 * Joins the kinds of records that can lie on models and drawings into one table, looked up by
 * feature. Bill kinds go in as they are, and equipment is described here by hand.
 */
import { type BillKind, billKinds } from '@/bills/kinds';
import type { Id } from '@/core/billTypes';
import type { Answer } from '@/core/http';
import type { BillFeature, RecordFeature } from '@/services/bimPages';
import { getQualityFacilityAcceptanceElements } from '@/services/equipmentService';
import { isEquipmentModify } from '@/services/rights';
import type { RecordDot } from './recordDots';

type Load = (project: Id, fileId: Id) => Promise<Answer<RecordDot[] | null> | null | undefined>;

/** What lies on models and drawings. */
interface RecordKind
  extends Pick<BillKind, 'placedPage' | 'elementPage'>,
    Partial<Pick<BillKind, 'createPage'>> {
  mayCreate(): boolean;
  getOnModel?: Load;
  getOnDrawing?: Load;
  refreshEvent?: string;
}

/**
 * Has neither getOnDrawing nor createPage, so code that reads the table must expect both to be
 * missing.
 */
const equipment: RecordKind = {
  mayCreate: isEquipmentModify,
  placedPage: 'FacilityApplyPage',
  elementPage: 'EquipmentModelElementHistoryList',
  getOnModel: getQualityFacilityAcceptanceElements as Load,
};

/**
 * The key is the feature of the kind's source, not its key in billKinds; of two kinds with one
 * feature, the later would win.
 */
const bills = Object.values(billKinds).map((kind): [BillFeature, RecordKind] => [kind.source.feature, kind]);

export const recordKinds: Record<RecordFeature, RecordKind> = {
  ...(Object.fromEntries(bills) as Record<BillFeature, RecordKind>),
  EQUIPMENT: equipment,
};
