import type { Answer } from '@/core/http';
import { storage } from '@/core/storage';
import { DbSchema } from './DbSchema';
import type { ModelFile } from './models/ModelFile';
import { TableDao } from './TableDao';

type Id = string | number;
type Cached = Promise<Answer | null>;

// biome-ignore lint/suspicious/noExplicitAny: whatever the document store answered.
type Stored = any;

/**
 * Server answers of the basic-data download, whole, for offline mode; null where nothing was downloaded.
 * The keys look like request paths but often differ from them: the download writes under exactly these.
 */
export class BasicDataCache extends TableDao {
  private projectId = storage.loadProject();

  constructor() {
    super(DbSchema.getBasicInfoName());
  }

  private read(key: string): Cached {
    return this.queryDataValueJson(key);
  }

  getMaxmumSegments = () => this.read(`/maximum/${this.projectId}/segments`);
  getSingleList = () => this.read(`/pmbasic/projects/${this.projectId}/buildings`);
  getFloorsByBuilding = (projectId: Id, buildingId: Id) =>
    this.read(`/pmbasic/projects/${projectId}/buildings/${buildingId}/floors`);
  getSupporters = (deptType: string) =>
    this.read(`/pmbasic/projects/${this.projectId}/supporters/${deptType}`);
  getCoperationCorpsList = (projectId: Id, types: string[], withMember: boolean) =>
    this.read(`/pmbasic/projects/${projectId}/${types.join('')}/${withMember}`);
  fetchPersons = (unitId: Id) =>
    this.read(`/pmbasic/projects/${this.projectId}/coperationCorps/${unitId}/coperationRoles`);
  getSpecialList = () => this.read('SpecialtyDict');

  /** The plain list. */
  getInspectionCompany = (): Promise<{ id: Id; name: string }[] | null> =>
    this.queryDataValueJson(`/quality/${this.projectId}/qualityInspection/inspectionCompanys`);
  getQualityInventoryCurrentDeptType = (projectId: Id) =>
    this.read(`/getQualityInventoryCurrentDeptType/${projectId}`);
  getCheckPoints = () => this.read(`/quality/${this.projectId}/checkpoints/templates/whole`);
  getStandards = (templateId: Id) =>
    this.read(`/quality/acceptanceStandard/templates/${templateId}/standards/items`);
  getQualityModelHistory = (modelFileId: Id) =>
    this.read(`/quality/${this.projectId}/qualityInspection/all/model/${modelFileId}/elements`);
  getBlueprintDots = (drawingId: Id) =>
    this.read(`/quality/${this.projectId}/qualityInspection/all/drawings/${drawingId}/drawingPositions`);
  equipmentAcceptanceCompanies = () =>
    this.read(`/quality/${this.projectId}/facilityAcceptance/acceptanceCompanys`);
  getEquipmentModelHistory = (projectId: Id, modelFileId: Id) =>
    this.read(`/quality/${projectId}/facilityAcceptance/model/${modelFileId}/elements`);

  getSecurityInspectionCompany = (projectId: Id) =>
    this.read(`/safety/${projectId}/safetyInventory/inspectionCompanys`);
  getSecurityAddresses = () => this.read('SafetyLurkingPerilAddressDict');
  getSecurityLurkingPerilTypes = () => this.read('SafetyLurkingPerilTypeDict');
  getSecurityLurkingPerilItems = () => this.read('/safety/safetyLurkingPerilItems');
  getSafetyModelHistory = (modelFileId: Id) =>
    this.read(`/safety/${this.projectId}/safetyInventory/all/model/${modelFileId}/elements`);
  getSafetyBluePrintDots = (drawingId: Id) =>
    this.read(`/safety/${this.projectId}/safetyInventory/all/drawings/${drawingId}/drawingPositions`);

  getPartials = () => this.read('/measurement/measurementDict/partials');
  getMeasurementDictDeptTypes = (suffix: Id) => this.read(`getMeasurementDictDeptTypes${suffix}`);
  getMeasurementDictCurrentDeptType = (suffix: Id) => this.read(`getMeasurementDictCurrentDeptType${suffix}`);
  getMeasurementItems = () => this.read('getMeasurementItems');
  getMeasurementItem = (suffix: Id) => this.read(`getMeasurementItem${suffix}`);
  getElementTypeGroupList = (id: Id) => this.read(`/pmbasic/elementType/grouping/${id}`);
  getElementTypeList = (id: Id) => this.read(`/pmbasic/elementType/${id}`);
  getMeasurementInventoryElements = (projectId: Id, modelFileId: Id) =>
    this.read(`/safety/${projectId}/measurementInventory/all/model/${modelFileId}/elements`);
  getMeasurementInventoryDrawingPositions = (projectId: Id, drawingId: Id) =>
    this.read(
      `/safety/${projectId}/getMeasurementInventoryDrawingPositions/all/drawings/${drawingId}/drawingPositions`,
    );
  getElementIdsByModelId = (projectId: Id, modelFileId: Id, partialId: Id) =>
    this.read(`/measurement/${projectId}/${modelFileId}/elements/${partialId}`);

  /** Each element is stored by itself; the answer has the form of the server's, with null for the missing ones. */
  async getListByElementIds(projectId: Id, modelFileId: Id, partialId: Id, elementIds: Id[] = []): Cached {
    const path = `/measurement/${projectId}/${modelFileId}/${partialId}`;
    return { data: await Promise.all(elementIds.map(id => this.queryDataValueJson(`${path}/${id}`))) };
  }

  getModelElementProperty = (projectId: Id, containerId: Id, fileId: Id, elementId: Id) =>
    this.read(
      `/tolvex/model/data/${projectId}/containers/${containerId}/files/${fileId}/elements/property/${elementId}`,
    );
  floorMappingsJobsResult = (projectId: Id, versionId: Id, buildingId: Id) =>
    this.read(
      `${projectId}/models/versions/${versionId}/integrations/floorMappings?buildingId=${buildingId}`,
    );

  getModelLatestVersion = (base: string) => this.read(`${base}/${this.projectId}/docs/versions/lastReleased`);

  private versionsKey = (projectId: Id, base: string) => `${base}/${projectId}/docVersions`;
  getModelVersions = (projectId: Id, base = '/model'): Promise<Stored> =>
    this.queryDataValueJson(this.versionsKey(projectId, base));
  setModelVersions = (projectId: Id, versions: Stored, base = '/model') =>
    this.updateJson(this.versionsKey(projectId, base), versions);
  /** In the reverse order of the stored list. */
  async getModelVersionsJson(projectId: Id, base?: string): Promise<Stored[]> {
    return [...((await this.getModelVersions(projectId, base)) ?? [])].reverse();
  }

  private rootKey = (projectId: Id, versionId: Id, base: string) =>
    `${base}/${projectId}/modelVersions/${versionId}/rootDir`;
  getModelDocRootDir = (projectId: Id, versionId: Id, base = '/model'): Promise<Stored> =>
    this.queryDataValueJson(this.rootKey(projectId, versionId, base));
  setModelDocRootDir = (projectId: Id, versionId: Id, folder: Stored, base = '/model') =>
    this.updateJson(this.rootKey(projectId, versionId, base), folder);

  private filesKey = (projectId: Id, versionId: Id | undefined, base: string) =>
    `${base}/${projectId}/${versionId}/file/children`;
  getModelList = (projectId: Id, versionId: Id | undefined, base: string): Promise<ModelFile[] | null> =>
    this.queryDataValueJson(this.filesKey(projectId, versionId, base));
  setModelList = (projectId: Id, versionId: Id, list: ModelFile[], base: string) =>
    this.updateJson(this.filesKey(projectId, versionId, base), list);

  /** The files of the given version, then those that only the further ones of the list have. */
  async getAllModelList(
    projectId: Id,
    versions: { versionId: Id }[] | null | undefined,
    versionId: Id | undefined,
    base: string,
  ): Promise<ModelFile[] | null> {
    if (!versions?.length) return this.getModelList(projectId, versionId, base);
    if (versions.length === 1) return this.getModelList(projectId, versions[0].versionId, base);
    const files = new Map<Id, ModelFile>();
    for (const id of [versionId, ...versions.slice(1).map(version => version.versionId)]) {
      for (const file of (await this.getModelList(projectId, id, base)) ?? []) {
        if (!files.has(file.fileId)) files.set(file.fileId, file);
      }
    }
    return [...files.values()];
  }

  async isHasPersons(): Promise<boolean> {
    const units = await this.read(`/pmbasic/projects/${this.projectId}/supporters`);
    for (const { coperationId } of (units?.data ?? []) as { coperationId: Id }[]) {
      if ((await this.fetchPersons(coperationId))?.data?.length) return true;
    }
    return false;
  }

  /** When the basic data was last downloaded. */
  async getDownloadedTime(): Promise<string | null> {
    return (await this.queryRow('downloadedTime'))?.value ?? null;
  }
}
