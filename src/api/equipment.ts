import type { BillFile, Id } from '@/core/billTypes';
import { requestJSON } from '@/core/http';
import { toQuery } from '@/core/toQuery';
import { QC_STATE_EDIT, QC_STATE_NOT_STANDARD, QC_STATE_STANDARD } from '@/framework/constants';
import type { InspectionCompany } from './billCalls';
import { requestList, requestPage } from './requestList';
import { repeatable, sendDeletion, sendJSON } from './sendJSON';

/** The arrival of a batch of material or equipment on the site. */
export interface EquipmentRecord {
  id?: Id;
  code?: string;
  acceptanceCompanyId?: Id;
  acceptanceCompanyName?: string;
  batchCode?: string;
  approachDate?: number;
  facilityCode?: string;
  facilityName?: string;
  elementId?: Id;
  elementName?: string;
  strovaFileId?: Id;
  qualified?: boolean;
  /** A draft until then. */
  committed?: boolean;
  creatorId?: Id;
  files?: BillFile[] | null;
  updateTime?: number;
  [field: string]: unknown;
}

const path = (projectId: Id, rest: Id = '') =>
  `/quality/${projectId}/facilityAcceptance${rest && `/${rest}`}`;

const NEWEST_FIRST = 'updateTime,desc';

/** The server knows no states of these records, only whether one was submitted and whether it passed. */
const FILTERS: Record<string, { syncKey: string; committed?: boolean; qualified?: boolean }> = {
  [QC_STATE_EDIT]: { syncKey: 'equipmentListCommitted', committed: false },
  [QC_STATE_STANDARD]: { syncKey: 'equipmentListQualified', committed: true, qualified: true },
  [QC_STATE_NOT_STANDARD]: { syncKey: 'equipmentListQualified', committed: true, qualified: false },
};

export const equipmentList = (
  projectId: Id,
  qcState: string,
  page: number,
  size: number,
  sort = NEWEST_FIRST,
) => {
  const { syncKey, ...filter } = FILTERS[qcState] ?? { syncKey: 'equipmentList' };
  return requestPage<EquipmentRecord>(path(projectId) + toQuery({ page, size, sort, ...filter }), {
    syncKey,
  });
};

export const equipmentListByDate = (
  projectId: Id,
  qcState: string,
  page: number,
  size: number,
  startDate: string,
  endDate: string,
) => {
  const isEdit = qcState === QC_STATE_EDIT;
  const committed = isEdit ? false : undefined;
  return requestPage<EquipmentRecord>(
    path(projectId) + toQuery({ page, size, sort: NEWEST_FIRST, committed, startDate, endDate }),
    { syncKey: isEdit ? 'equipmentListCommittedByDate' : 'equipmentListByDate' },
  );
};

export const equipmentListNum = (projectId: Id) =>
  requestJSON<Record<string, number>>(path(projectId, 'state/summary'), { syncKey: 'equipmentListNum' });

export const searchEquipmentData = (projectId: Id, keywords: string, page: number, size: number) =>
  requestPage<EquipmentRecord>(
    `${path(projectId, 'fuzzyMatchResults')}?keywords=${encodeURIComponent(keywords)}&page=${page}&size=${size}`,
  );

export const equipmentAcceptanceCompanies = (projectId: Id) =>
  requestList<InspectionCompany>(path(projectId, 'acceptanceCompanys'));

/** The records that lie on elements of a model. */
export const getQualityFacilityAcceptanceElements = (projectId: Id, modelFileId: Id) =>
  requestList<EquipmentRecord>(path(projectId, `model/${modelFileId}/elements`));

/** The same records, by the address of the safety module. */
export const getSafetyFacilityAcceptanceElements = (projectId: Id, modelFileId: Id) =>
  requestList<EquipmentRecord>(`/safety/${projectId}/facilityAcceptance/model/${modelFileId}/elements`);

export const equipmentDetail = (projectId: Id, id: Id) =>
  requestJSON<EquipmentRecord>(path(projectId, id), { syncKey: 'equipmentDetail' });

const create = (rest: string) => (projectId: Id, record: EquipmentRecord, repeatKey: string) =>
  sendJSON<EquipmentRecord>('POST', path(projectId, rest), record, repeatable(repeatKey));

export const equipmentCreateSave = create('');
export const equipmentCreateSubmit = create('commit');
export const equipmentEditSave = (projectId: Id, id: Id, record: EquipmentRecord) =>
  sendJSON<EquipmentRecord>('PUT', path(projectId, id), record);
export const equipmentEditSubmit = (projectId: Id, id: Id, record: EquipmentRecord) =>
  sendJSON<EquipmentRecord>('PUT', path(projectId, `${id}/commit`), record);
export const equipmentDelete = (projectId: Id, id: Id) => sendDeletion(path(projectId, id));
