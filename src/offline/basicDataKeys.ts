/*
 * Builds the text keys under which answers are stored and found again: fixed strings where one key
 * is enough, functions where ids have to tell answers apart. Nothing here reads, writes or keeps
 * state, so equal arguments give an equal key. Writer and reader therefore have to use the same
 * entry with the same arguments. Ids go in as plain text, neither checked nor escaped. Some keys
 * name no project and can't tell projects apart by themselves.
 */
import type { Id } from '@/core/types';

/**
 * Under what the answers of the basic-data download lie. The keys look like request paths but often differ
 * from them, and phones hold rows under exactly these.
 */
export const basicDataKeys = {
  downloadedTime: 'downloadedTime',
  /** When the download began that has not brought all standards yet. */
  standardsSince: 'standardsSince',
  /** "true" when the last download got no answer to something, though it went on. */
  hasGaps: 'hasGaps',

  segments: (projectId: Id) => `/maximum/${projectId}/segments`,
  buildings: (projectId: Id) => `/pmbasic/projects/${projectId}/buildings`,
  floors: (projectId: Id, buildingId: Id) => `/pmbasic/projects/${projectId}/buildings/${buildingId}/floors`,
  // Unlike its neighbours it starts without a slash, and the building comes last as a query; both
  // are part of the stored text.
  floorMappings: (projectId: Id, versionId: Id, buildingId: Id) =>
    `${projectId}/models/versions/${versionId}/integrations/floorMappings?buildingId=${buildingId}`,
  specialties: 'SpecialtyDict',
  docVersions: (projectId: Id, base: string) => `${base}/${projectId}/docVersions`,
  // A missing version doesn't fail but puts the word "undefined" into the key: base "/b" and
  // project 7 give "/b/7/undefined/file/children".
  files: (projectId: Id, versionId: Id | undefined, base: string) =>
    `${base}/${projectId}/${versionId}/file/children`,
  rootFolder: (projectId: Id, versionId: Id, base: string) =>
    `${base}/${projectId}/modelVersions/${versionId}/rootDir`,
  elementProperty: (projectId: Id, containerId: Id, fileId: Id, elementId: Id) =>
    `/tolvex/model/data/${projectId}/containers/${containerId}/files/${fileId}/elements/property/${elementId}`,

  supporters: (projectId: Id, deptType: string) => `/pmbasic/projects/${projectId}/supporters/${deptType}`,
  // The types are joined without a separator and in the given order: project 7 with ["A", "B"] and
  // true gives "/pmbasic/projects/7/AB/true", while ["B", "A"] leads to another row.
  units: (projectId: Id, types: string[], withMember: boolean) =>
    `/pmbasic/projects/${projectId}/${types.join('')}/${withMember}`,
  persons: (projectId: Id, unitId: Id) =>
    `/pmbasic/projects/${projectId}/coperationCorps/${unitId}/coperationRoles`,

  qualityCompanies: (projectId: Id) => `/quality/${projectId}/qualityInspection/inspectionCompanys`,
  qualityDeptType: (projectId: Id) => `/getQualityInventoryCurrentDeptType/${projectId}`,
  checkPoints: (projectId: Id) => `/quality/${projectId}/checkpoints/templates/whole`,
  standards: (templateId: Id) => `/quality/acceptanceStandard/templates/${templateId}/standards/items`,
  qualityElements: (projectId: Id, modelFileId: Id) =>
    `/quality/${projectId}/qualityInspection/all/model/${modelFileId}/elements`,
  qualityDots: (projectId: Id, drawingId: Id) =>
    `/quality/${projectId}/qualityInspection/all/drawings/${drawingId}/drawingPositions`,

  safetyCompanies: (projectId: Id) => `/safety/${projectId}/safetyInventory/inspectionCompanys`,
  safetyAddresses: 'SafetyLurkingPerilAddressDict',
  safetyTypes: 'SafetyLurkingPerilTypeDict',
  safetyItems: '/safety/safetyLurkingPerilItems',
  safetyElements: (projectId: Id, modelFileId: Id) =>
    `/safety/${projectId}/safetyInventory/all/model/${modelFileId}/elements`,
  safetyDots: (projectId: Id, drawingId: Id) =>
    `/safety/${projectId}/safetyInventory/all/drawings/${drawingId}/drawingPositions`,

  partials: '/measurement/measurementDict/partials',
  // The suffix follows the name directly, so 5 gives "getMeasurementDictDeptTypes5".
  measurementDeptTypes: (suffix: Id) => `getMeasurementDictDeptTypes${suffix}`,
  measurementCurrentDeptType: (suffix: Id) => `getMeasurementDictCurrentDeptType${suffix}`,
  measurementItems: 'getMeasurementItems',
  measurementItem: (itemId: Id) => `getMeasurementItem${itemId}`,
  elementTypes: (projectId: Id) => `/pmbasic/elementType/${projectId}`,
  // It begins with "/safety" like `safetyDots`; only the middle part keeps the two apart for the
  // same project and drawing.
  measurementDots: (projectId: Id, drawingId: Id) =>
    `/safety/${projectId}/getMeasurementInventoryDrawingPositions/all/drawings/${drawingId}/drawingPositions`,
  measuredElements: (projectId: Id, modelFileId: Id, partialId: Id) =>
    `/measurement/${projectId}/${modelFileId}/elements/${partialId}`,
  // Has no "elements" part, unlike `measuredElements`: ids 1, 2, 3 and 4 give
  // "/measurement/1/2/3/4", while the list for the first three lies under
  // "/measurement/1/2/elements/3".
  measuredElement: (projectId: Id, modelFileId: Id, partialId: Id, elementId: Id) =>
    `/measurement/${projectId}/${modelFileId}/${partialId}/${elementId}`,
};
