import { requestJSON } from '@/core/http';
import { toQuery } from '@/core/toQuery';
import type { Id, PageResult } from '@/core/types';
import type { AttachmentFile } from './attachment';
import { dictAdd, dictQuery } from './dictionaries';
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

export interface SupervisorConfirmation {
  acceptanceId: Id;
  description?: string;
  needTest: boolean;
  sendUserId?: Id;
  sendUserName?: string;
  qualified: boolean;
  certificationFiles: AttachmentFile[];
  sceneFiles: AttachmentFile[];
}

export interface OwnerConfirmation {
  acceptanceId: Id;
  description?: string;
  files: AttachmentFile[];
  qualified: boolean;
}

/** The second test is asked for when the first one failed. */
type SendOrder = 1 | 2;

export interface FacilityTest {
  acceptanceId: Id;
  quantity: Id;
  sendDate: Id;
  sendOrder: SendOrder;
  files: AttachmentFile[];
}

export interface FacilityTestReport {
  acceptanceId: Id;
  qualified: boolean;
  sendOrder: SendOrder;
  files: AttachmentFile[];
}

const billsPath = (projectId: Id) => `/quality/${projectId}/facilityAcceptances`;

export const commitFacilityAcceptance = (projectId: Id, application: object, repeatKey: string) =>
  sendJSON<{ id: Id }>('POST', `${billsPath(projectId)}/commit`, application, repeatable(repeatKey));

export const facilitySupervisorConfirm = (projectId: Id, id: Id, confirmation: SupervisorConfirmation) =>
  sendJSON('POST', `${billsPath(projectId)}/${id}/supervisorConfirm`, confirmation);

export const facilityOwnerConfirm = (projectId: Id, id: Id, confirmation: OwnerConfirmation) =>
  sendJSON('POST', `${billsPath(projectId)}/${id}/ownerConfirm`, confirmation);

export const facilityTest = (projectId: Id, id: Id, test: FacilityTest) =>
  sendJSON('POST', `${billsPath(projectId)}/${id}/test`, test);

export const facilityReport = (projectId: Id, id: Id, report: FacilityTestReport) =>
  sendJSON('PUT', `${billsPath(projectId)}/${id}/report`, report);

export const getFacilityAcceptances = (
  projectId: Id,
  page: number,
  size: number,
  { segments, qcState, sources, startDate, endDate }: FacilityFilter = {},
) =>
  requestJSON<PageResult<{ id: Id }>>(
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
  requestJSON(`${billsPath(projectId)}/${id}/detail`);

export const searchFacilityData = (projectId: Id, keywords: string, page: number, size: number) =>
  requestJSON<PageResult<{ id: Id }>>(
    `${billsPath(projectId)}/fuzzyMatchResults${toQuery({ keywords, page, size })}`,
  );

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

export const newFacility = (props: FacilityProps) => dictAdd('MaterialsFacilityDict', { props });
