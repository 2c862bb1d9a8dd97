import { requestJSON } from '@/core/http';
import { toQuery } from '@/core/toQuery';
import type { Id } from '@/core/types';
import type { AttachmentFile } from './attachment';
import { dictAdd, dictQuery } from './dictionaries';
import { requestPage } from './requestList';
import { repeatable, sendJSON } from './sendJSON';

/** The name of a material or a piece of equipment. */
export interface FacilityProps {
  code: string;
  name: string;
  modelNum?: string;
  specification?: string;
  unit?: string;
  /** The name of its top category, "材料类型" or "设备类型". */
  category?: string;
  categoryId?: Id;
}

export interface FacilityCategoryProps {
  id?: Id;
  category: string;
  parentId?: Id | null;
}

export interface FacilityFilter {
  segments?: Id[];
  qcState?: string[];
  /** "MINE", "CC" or "TODO". */
  sources?: string[];
  startDate?: Id;
  endDate?: Id;
}

/** The entry of a batch of material or equipment, which passes from one party of the project to the next. */
export interface FacilityBill {
  id: Id;
  /** Of the material or equipment. */
  name: string;
  qcState: string;
  facilityType?: string;
  facilityName?: string;
  specification?: string;
  modelNum?: string;
  quantity?: Id;
  unit?: string;
  approachDate?: number;
  updateTime?: number;
  segmentName?: string;
  files?: AttachmentFile[] | null;
  description?: string;
  position?: string;
  elementId?: Id;
  elementName?: string;
  strovaFileId?: Id;
  brand?: string;
  manufacturer?: string;
  supplier?: string;
  acceptanceCompanyName?: string;
  acceptanceUserName?: string;
  supervisorUserId?: Id;
  supervisorUserName?: string;
  ownerUserId?: Id;
  ownerUserName?: string;
  /** Who brings the samples. */
  sendUserId?: Id;
  notificationUsers?: { userId: Id; userName?: string }[] | null;
}

export interface SupervisorConfirmation {
  acceptanceId: Id;
  description?: string;
  needTest: boolean;
  sendUserId?: Id;
  sendUserName?: string;
  qualified: boolean;
  certificationFiles: AttachmentFile[] | null;
  sceneFiles: AttachmentFile[] | null;
}

export interface OwnerConfirmation {
  acceptanceId: Id;
  description?: string;
  files: AttachmentFile[] | null;
  qualified: boolean;
}

/** The second test is asked for when the first one failed. */
export type SendOrder = 1 | 2;

export interface FacilityTest {
  acceptanceId: Id;
  quantity: Id;
  sendDate: Id;
  sendOrder: SendOrder;
  files: AttachmentFile[] | null;
}

export interface FacilityTestReport {
  acceptanceId: Id;
  qualified: boolean;
  sendOrder: SendOrder;
  files: AttachmentFile[] | null;
}

/** A bill with what the parties have added; null for a step that nobody has taken yet. */
export interface FacilityAcceptanceInfo {
  acceptanceInfo: FacilityBill;
  supervisorConfirmInfo?: SupervisorConfirmation | null;
  ownerConfirmInfo?: OwnerConfirmation | null;
  testInfo?: FacilityTest | null;
  testReportInfo?: FacilityTestReport | null;
  retestInfo?: FacilityTest | null;
  retestReportInfo?: FacilityTestReport | null;
}

const billsPath = (projectId: Id) => `/quality/${projectId}/facilityAcceptances`;

export const commitFacilityAcceptance = (projectId: Id, application: object, repeatKey: string) =>
  sendJSON<{ id: Id }>('POST', `${billsPath(projectId)}/commit`, application, repeatable(repeatKey));

const step =
  <Body extends object>(method: 'POST' | 'PUT', name: string) =>
  (projectId: Id, id: Id, body: Body, repeatKey?: string) =>
    sendJSON(method, `${billsPath(projectId)}/${id}/${name}`, body, repeatable(repeatKey));

export const facilitySupervisorConfirm = step<SupervisorConfirmation>('POST', 'supervisorConfirm');
export const facilityOwnerConfirm = step<OwnerConfirmation>('POST', 'ownerConfirm');
export const facilityTest = step<FacilityTest>('POST', 'test');
export const facilityReport = step<FacilityTestReport>('PUT', 'report');

export const getFacilityAcceptances = (
  projectId: Id,
  page: number,
  size: number,
  { segments, qcState, sources, startDate, endDate }: FacilityFilter = {},
) =>
  requestPage<FacilityBill>(
    billsPath(projectId) +
      toQuery({
        sort: ['approachDate,desc', 'createTime,desc'],
        page,
        size,
        segments,
        qcState,
        source: sources,
        startDate: startDate || null,
        endDate: endDate || null,
      }),
  );

export const getFacilityDetail = (projectId: Id, id: Id) =>
  requestJSON<FacilityAcceptanceInfo | null>(`${billsPath(projectId)}/${id}/detail`);

export const searchFacilityData = (projectId: Id, keywords: string, page: number, size: number) =>
  requestPage<FacilityBill>(`${billsPath(projectId)}/fuzzyMatchResults${toQuery({ keywords, page, size })}`);

export const getFacilityCount = (projectId: Id) =>
  requestJSON<Record<string, number>>(`${billsPath(projectId)}/state/summary`);

/** The names that hang under the given categories. */
export const getFacilities = (categoryIds: Id[]) =>
  dictQuery<FacilityProps>('MaterialsFacilityDict', {
    relationFilter: {
      entityPropType: 'categoryId',
      relationEntityIds: categoryIds,
      relationEntityType: 'MaterialsFacilityCategory',
    },
  });

export const getFacilityTypes = () => dictQuery<FacilityCategoryProps>('MaterialsFacilityCategory');

export const newFacility = (props: FacilityProps, repeatKey?: string) =>
  dictAdd('MaterialsFacilityDict', { props }, repeatable(repeatKey));
