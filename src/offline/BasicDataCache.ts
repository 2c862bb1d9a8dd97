/*
 * Reads server answers back from the table of basic data by key, and writes a few of them. Getters
 * build a key, mostly with basicDataKeys, and look up the JSON under it, so a reader and its
 * writer must build the key in the same way. Table name and projectId are taken when the object is
 * made, so one that outlives a project switch goes on with the earlier project. Changes that need
 * several steps run in a transaction, on a second TableDao bound to the inner handle.
 */
import type { Answer } from '@/core/http';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { quoteName } from '@/framework/LocalDatabase';
import { basicDataKeys as keys } from './basicDataKeys';
import { DbSchema } from './DbSchema';
import type { ModelFile } from './models/ModelFile';
import { TableDao } from './TableDao';

type Cached = Promise<Answer | null>;

// biome-ignore lint/suspicious/noExplicitAny: whatever the document store answered.
type Stored = any;

/** Server answers of the basic-data download, whole, for offline mode; null where nothing was downloaded. */
export class BasicDataCache extends TableDao {
  /**
   * Read once, after the constructor has chosen the table. Methods that take a projectId of their
   * own use that one for the key, but still look in this table.
   */
  protected projectId = storage.loadProject();

  constructor() {
    super(DbSchema.getBasicInfoName());
  }

  /**
   * The Answer type is only declared here; nothing checks the shape of what was stored.
   */
  private read(key: string): Cached {
    return this.queryDataValueJson(key);
  }

  getMaxmumSegments = () => this.read(keys.segments(this.projectId));
  getSingleList = () => this.read(keys.buildings(this.projectId));
  getFloorsByBuilding = (projectId: Id, buildingId: Id) => this.read(keys.floors(projectId, buildingId));
  getSupporters = (deptType: string) => this.read(keys.supporters(this.projectId, deptType));
  getCoperationCorpsList = (projectId: Id, types: string[], withMember: boolean) =>
    this.read(keys.units(projectId, types, withMember));
  fetchPersons = (unitId: Id) => this.read(keys.persons(this.projectId, unitId));
  getSpecialList = () => this.read(keys.specialties);

  /** The plain list. */
  getInspectionCompany = (): Promise<{ id: Id; name: string }[] | null> =>
    this.queryDataValueJson(keys.qualityCompanies(this.projectId));
  getQualityInventoryCurrentDeptType = (projectId: Id) => this.read(keys.qualityDeptType(projectId));
  getCheckPoints = () => this.read(keys.checkPoints(this.projectId));
  getStandards = (templateId: Id) => this.read(keys.standards(templateId));
  /**
   * Stores the standards of many templates in one transaction. The updateTime written here is what
   * listOldStandards compares later.
   */
  setStandards = (answers: [templateId: Id, answer: Answer][]) =>
    this.db.transaction(async inner => {
      // Bound to the inner handle, since writes through this object would not go through the
      // transaction's own handle.
      const table = new TableDao(this.tableName, inner);
      // One time for the whole batch, so that its entries grow old together.
      const updateTime = Date.now();
      for (const [id, answer] of answers)
        await table.updateData({ key: keys.standards(id), value: JSON.stringify(answer), updateTime });
    });

  /** The check points whose standards have not come since then; since 0 those that have none. */
  async listOldStandards(since: number): Promise<Id[]> {
    // Without stored check points the result is an empty list, whatever standards the table holds.
    const points: { id: Id }[] = (await this.getCheckPoints())?.data ?? [];
    // The columns are declared as strings, hence the cast: as text, "900" would come after "1000".
    // A missing time counts as 0, so since 0 accepts such rows too, while since 1000 leaves out a
    // row of 900 and its check point is listed again. The upper bound leaves out rows stamped in
    // the future, as happens after the clock was set back.
    const rows = await this.db.query(
      `SELECT key FROM ${quoteName(this.tableName)} WHERE CAST(COALESCE(updateTime, 0) AS INTEGER) BETWEEN ? AND ?`,
      [since, Date.now()],
    );
    // The result set is read through item(index), so the keys are first gathered into an array.
    // Rows of other kinds may be among them and do no harm, as only standards keys are looked up.
    const known = new Set(Array.from({ length: rows.length }, (_, index) => rows.item(index).key));
    // Has to build the same key as setStandards, or every check point would look old.
    return points.map(({ id }) => id).filter(id => !known.has(keys.standards(id)));
  }
  getQualityModelHistory = (modelFileId: Id) => this.read(keys.qualityElements(this.projectId, modelFileId));
  getBlueprintDots = (drawingId: Id) => this.read(keys.qualityDots(this.projectId, drawingId));
  equipmentAcceptanceCompanies = () =>
    this.read(`/quality/${this.projectId}/facilityAcceptance/acceptanceCompanys`);
  getEquipmentModelHistory = (projectId: Id, modelFileId: Id) =>
    this.read(`/quality/${projectId}/facilityAcceptance/model/${modelFileId}/elements`);

  getSecurityInspectionCompany = (projectId: Id) => this.read(keys.safetyCompanies(projectId));
  getSecurityAddresses = () => this.read(keys.safetyAddresses);
  getSecurityLurkingPerilTypes = () => this.read(keys.safetyTypes);
  getSecurityLurkingPerilItems = () => this.read(keys.safetyItems);
  getSafetyModelHistory = (modelFileId: Id) => this.read(keys.safetyElements(this.projectId, modelFileId));
  getSafetyBluePrintDots = (drawingId: Id) => this.read(keys.safetyDots(this.projectId, drawingId));

  getPartials = () => this.read(keys.partials);
  getMeasurementDictDeptTypes = (suffix: Id) => this.read(keys.measurementDeptTypes(suffix));
  getMeasurementDictCurrentDeptType = (suffix: Id) => this.read(keys.measurementCurrentDeptType(suffix));
  getMeasurementItems = () => this.read(keys.measurementItems);
  getMeasurementItem = (suffix: Id) => this.read(keys.measurementItem(suffix));
  getElementTypeGroupList = (id: Id) => this.read(`/pmbasic/elementType/grouping/${id}`);
  getElementTypeList = (id: Id) => this.read(keys.elementTypes(id));
  getMeasurementInventoryElements = (projectId: Id, modelFileId: Id) =>
    this.read(`/safety/${projectId}/measurementInventory/all/model/${modelFileId}/elements`);
  getMeasurementInventoryDrawingPositions = (projectId: Id, drawingId: Id) =>
    this.read(keys.measurementDots(projectId, drawingId));
  getElementIdsByModelId = (projectId: Id, modelFileId: Id, partialId: Id) =>
    this.read(keys.measuredElements(projectId, modelFileId, partialId));

  /** Each element is stored by itself; the answer has the form of the server's, with null for the missing ones. */
  async getListByElementIds(projectId: Id, modelFileId: Id, partialId: Id, elementIds: Id[] = []): Cached {
    // One lookup for each element; Promise.all keeps the order of elementIds, so an answer can be
    // matched to its id by position. No ids give an empty data array.
    const read = (id: Id) =>
      this.queryDataValueJson(keys.measuredElement(projectId, modelFileId, partialId, id));
    return { data: await Promise.all(elementIds.map(read)) };
  }

  getModelElementProperty = (projectId: Id, containerId: Id, fileId: Id, elementId: Id) =>
    this.read(keys.elementProperty(projectId, containerId, fileId, elementId));
  floorMappingsJobsResult = (projectId: Id, versionId: Id, buildingId: Id) =>
    this.read(keys.floorMappings(projectId, versionId, buildingId));

  getModelLatestVersion = (base: string) => this.read(`${base}/${this.projectId}/docs/versions/lastReleased`);

  /**
   * Holds the bare list as setModelVersions got it, not an Answer with a data field. The base is
   * handed to the key as well, so reader and writer must pass the same one.
   */
  getModelVersions = (projectId: Id, base = '/model'): Promise<Stored> =>
    this.queryDataValueJson(keys.docVersions(projectId, base));
  setModelVersions = (projectId: Id, versions: Stored, base = '/model') =>
    this.updateJson(keys.docVersions(projectId, base), versions);
  /** In the reverse order of the stored list. */
  async getModelVersionsJson(projectId: Id, base?: string): Promise<Stored[]> {
    // Copied first, because reverse works in place. A stored [1, 2, 3] comes out as [3, 2, 1], and
    // nothing stored gives an empty list.
    return [...((await this.getModelVersions(projectId, base)) ?? [])].reverse();
  }

  getModelDocRootDir = (projectId: Id, versionId: Id, base = '/model'): Promise<Stored> =>
    this.queryDataValueJson(keys.rootFolder(projectId, versionId, base));
  setModelDocRootDir = (projectId: Id, versionId: Id, folder: Stored, base = '/model') =>
    this.updateJson(keys.rootFolder(projectId, versionId, base), folder);

  getModelList = (projectId: Id, versionId: Id | undefined, base: string): Promise<ModelFile[] | null> =>
    this.queryDataValueJson(keys.files(projectId, versionId, base));
  setModelList = (projectId: Id, versionId: Id, list: ModelFile[], base: string) =>
    this.updateJson(keys.files(projectId, versionId, base), list);
  /** Puts a file into the list that was read before it came, or before its newest revision did. */
  noteModelFile = (projectId: Id, versionId: Id, file: ModelFile, base: string) =>
    this.db.transaction(async inner => {
      // Reading and writing the list share one transaction, so that no other change to it gets
      // lost in between.
      const table = new TableDao(this.tableName, inner);
      const key = keys.files(projectId, versionId, base);
      const list = (await table.queryDataValueJson<ModelFile[]>(key)) ?? [];
      const find = (id?: Id) => list.find(({ fileId }) => isSameId(fileId, id));
      // An entry of the same or a higher versionIndex stays untouched: with 3 stored, a coming 2
      // or 3 changes nothing and 4 replaces it. Number makes "10" count as more than "9".
      const known = find(file.fileId);
      // Without the others it would make them look deleted.
      if (list.length === 0 || (known && Number(known.versionIndex) >= Number(file.versionIndex))) return;
      // A known file keeps the place it has in the list. A new one keeps its own parent if that is
      // listed too; otherwise, with parentId 7 and no entry 7, it gets parentId '0' and pId 7.
      const { parentId, pId } = known ?? (find(file.parentId) ? file : { parentId: '0', pId: file.parentId });
      // Drops the old entry by object identity and appends the new one, so a replaced file moves
      // to the end.
      await table.updateJson(key, [...list.filter(entry => entry !== known), { ...file, parentId, pId }]);
    });

  /** The files of the given version, then those that only the further ones of the list have. */
  async getAllModelList(
    projectId: Id,
    versions: { versionId: Id }[] | null | undefined,
    versionId: Id | undefined,
    base: string,
  ): Promise<ModelFile[] | null> {
    // With no versions, or just one, a single stored list is returned as it is, and may be null. A
    // single version takes precedence over versionId.
    if (!versions?.length) return this.getModelList(projectId, versionId, base);
    if (versions.length === 1) return this.getModelList(projectId, versions[0].versionId, base);
    const files = new Map<Id, ModelFile>();
    // The given version takes the place of the first entry: versionId 9 with versions 9, 8, 7
    // reads 9, 8, 7 in that order.
    for (const id of [versionId, ...versions.slice(1).map(version => version.versionId)]) {
      for (const file of (await this.getModelList(projectId, id, base)) ?? []) {
        // The first list that has a file wins, so earlier versions in the reading order take
        // precedence. The map also keeps that order for the result.
        if (!files.has(file.fileId)) files.set(file.fileId, file);
      }
    }
    return [...files.values()];
  }

  /**
   * Reads unit by unit and stops at the first that has a person. Units without a stored answer
   * count as empty.
   */
  async isHasPersons(): Promise<boolean> {
    const units = await this.read(`/pmbasic/projects/${this.projectId}/supporters`);
    for (const { coperationId } of (units?.data ?? []) as { coperationId: Id }[]) {
      if ((await this.fetchPersons(coperationId))?.data?.length) return true;
    }
    return false;
  }

  /** When the basic data was last downloaded. */
  async getDownloadedTime(): Promise<string | null> {
    // Taken from the row as plain text, without parsing it as JSON.
    return (await this.queryRow(keys.downloadedTime))?.value ?? null;
  }
}
