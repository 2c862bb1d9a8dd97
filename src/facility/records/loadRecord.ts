import type { InspectionCompany } from '@/api/billCalls';
import type { EquipmentRecord } from '@/api/equipment';
import type { Id } from '@/core/billTypes';
import { storage } from '@/core/storage';
import type { RelevantModel } from '@/services/bimPages';
import { equipmentAcceptanceCompanies, equipmentDetail } from '@/services/equipmentService';
import { findElementName } from '@/services/models/findElementName';

export interface LoadedRecord {
  record: EquipmentRecord;
  companies: InspectionCompany[];
}

/** What a record takes of an element that was picked on a model. */
export const fetchElementFields = async (pick: RelevantModel): Promise<Partial<EquipmentRecord>> => {
  const { strovaFileId, elementId, buildingId, buildingName } = pick;
  if (!strovaFileId || !elementId) return {};
  const elementName = await findElementName(pick).catch(() => undefined);
  return { strovaFileId, elementId, elementName, buildingId, buildingName };
};

/** A record as it is, or a new one with the element that was picked for it. */
export const loadRecord = async (
  id: Id | undefined,
  pick: RelevantModel,
): Promise<LoadedRecord | undefined> => {
  const project = storage.loadProject();
  const answer = await equipmentAcceptanceCompanies(project);
  const companies = answer?.data ?? [];
  if (!id) return { record: await fetchElementFields(pick), companies };
  const record = (await equipmentDetail(project, id))?.data;
  return record && { record, companies };
};
