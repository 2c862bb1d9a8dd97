import type { Id } from '@/core/types';
import { DbSchema } from './DbSchema';
import { TableDao } from './TableDao';

/** Written when the server was asked to build the package, and replaced once its download starts. */
export interface PackageRequest {
  fileId: Id;
  projectVersionId: Id;
  offlineZipStatus: string;
  databagVersion: Id;
  isCreateOffline: 'true';
}

/** The folder that a package unpacks into. */
export interface PackageFolder {
  name: string;
}

/** What is known of each offline package, by its key "<fileId>_<versionId>_<versionIndex>". */
export class ModelOfflineNameTable {
  private table: TableDao;

  constructor(tableName = DbSchema.getModelOfflineName()) {
    this.table = new TableDao(tableName);
  }

  getRecord(key: string): Promise<PackageRequest | PackageFolder | null> {
    return this.table.queryDataValueJson(key);
  }

  async getModelFileIdOfflineName(key: string): Promise<string> {
    const record = await this.getRecord(key);
    return record && 'name' in record ? record.name : '';
  }

  setModelFileIdOfflineName(key: string, record: PackageRequest | PackageFolder): Promise<void> {
    return this.table.updateJson(key, record);
  }
}

/** The same for the packages of drawings. */
export class BlueprintOfflineNameTable extends ModelOfflineNameTable {
  constructor() {
    super(DbSchema.getBlueprintOfflineName());
  }
}
