import type { Id } from '@/core/billTypes';
import { type Answer, type RequestOptions, requestJSON } from '@/core/http';
import type {
  CurrentProcedure,
  InspectionForm,
  InspectionFormBatch,
  InspectionFormBody,
  ProcedureRecord,
  ProcedureTemplate,
  WrittenForm,
} from '@/core/inspectionFormTypes';
import { toQuery } from '@/core/toQuery';
import { requestList } from './requestList';
import { repeatable, sendDeletion, sendJSON } from './sendJSON';

const formsOf = (projectId: Id) => `/vk-business/${projectId}/inspectionForms`;

/*
 * A page that asks again takes over from itself. Work in the background hands in options without a `syncKey`,
 * or an opened page would take its answer away.
 */

export const getInspectionForms = (
  projectId: Id,
  segmentId: Id,
  // By segment: several of them can be open on one page.
  options: RequestOptions = { syncKey: `getInspectionForms${segmentId}` },
) => requestList<InspectionForm>(`${formsOf(projectId)}${toQuery({ segmentId })}`, options);

/** Lists without an entry can come as nothing. */
const withLists = (form: InspectionForm): InspectionForm => ({
  ...form,
  procedures: (form.procedures ?? []).map(procedure => ({
    ...procedure,
    records: (procedure.records ?? []).map(record => ({
      ...record,
      checkedProcedureItems: record.checkedProcedureItems ?? [],
      checkUsers: record.checkUsers ?? [],
    })),
  })),
});

export const getInspectionFormDetail = async (
  projectId: Id,
  id: Id,
  options: RequestOptions = { syncKey: 'getInspectionFormDetail' },
): Promise<Answer<InspectionForm | null>> => {
  const answer = await requestJSON<InspectionForm | null>(`${formsOf(projectId)}/${id}`, options);
  return answer?.data ? { ...answer, data: withLists(answer.data) } : answer;
};

/** The procedures through which every form of the project goes, in their order. */
export const getInspectionFormProcedureItems = async (
  projectId: Id,
  options: RequestOptions = { syncKey: 'getInspectionFormProcedureItems' },
): Promise<Answer<ProcedureTemplate[]>> => {
  const answer = await requestList<ProcedureTemplate>(`${formsOf(projectId)}/procedureItems`, options);
  const data = answer?.data.map(({ procedureItems, ...procedure }) => ({
    ...procedure,
    procedureItems: procedureItems ?? [],
  }));
  return data ? { ...answer, data } : answer;
};

/** Some servers also list what earlier checks have ticked. */
const withOpenItems = (procedure: CurrentProcedure): CurrentProcedure => ({
  ...procedure,
  procedureItems: (procedure.procedureItems ?? []).filter(({ isChecked }) => !isChecked),
});

export const getInspectionFormCurrentProcedure = async (
  projectId: Id,
  id: Id,
): Promise<Answer<CurrentProcedure>> => {
  const answer = await requestJSON<CurrentProcedure>(`${formsOf(projectId)}/${id}/currentProcedure`, {
    syncKey: 'getInspectionFormCurrentProcedure',
  });
  // A newer request can take the answer away.
  return answer?.data ? { ...answer, data: withOpenItems(answer.data) } : answer;
};

export const addInspectionForm = (projectId: Id, form: InspectionFormBody, repeatKey: string) =>
  sendJSON<WrittenForm>('POST', formsOf(projectId), form, repeatable(repeatKey));

export const editInspectionForm = (projectId: Id, id: Id, changes: Partial<InspectionFormBody>) =>
  sendJSON<WrittenForm>('PUT', `${formsOf(projectId)}/${id}`, changes);

export const deleteInspectionForm = (projectId: Id, id: Id, repeatKey?: string, options?: RequestOptions) =>
  sendDeletion(`${formsOf(projectId)}/${id}`, { ...options, ...repeatable(repeatKey) });

export const submitInspectionFormRecords = (
  projectId: Id,
  id: Id,
  record: ProcedureRecord,
  repeatKey: string,
) => sendJSON<WrittenForm>('POST', `${formsOf(projectId)}/${id}/records`, record, repeatable(repeatKey));

/** Sends a form that was made offline, or everything that was changed of another. */
export const submitInspectionFormsBatch = (
  projectId: Id,
  batch: InspectionFormBatch,
  repeatKey: string,
  options?: RequestOptions,
) =>
  sendJSON<WrittenForm>('POST', `${formsOf(projectId)}/inBatch`, batch, {
    ...options,
    ...repeatable(repeatKey),
  });

/** Sends only the checks; the server reads nothing else of the batch. */
export const submitInspectionFormsRecordsBatch = (
  projectId: Id,
  batch: InspectionFormBatch,
  formId: Id,
  repeatKey: string,
  options?: RequestOptions,
) =>
  sendJSON<WrittenForm>('POST', `${formsOf(projectId)}/${formId}/records/inBatch`, batch, {
    ...options,
    ...repeatable(repeatKey),
  });
