/*
 * Keeps one JSON tree per model revision in a single table. Reading, writing and deleting build
 * their key with packageKey from the same three ids, so a tree is found only under the exact ids
 * it was stored with.
 */
import type { Id } from '@/core/types';
import { DbSchema } from '../DbSchema';
import { TableDao } from '../TableDao';
import { packageKey } from './ModelFile';

/** The trees of downloaded models, as the viewer loaded them online. */
export class ModelTreeManager {
  /**
   * The name is asked for once, at construction, so a manager stays with that table afterwards.
   */
  private table = new TableDao(DbSchema.getModelTreeName());

  getModelTreeData<TreeData>(containerId: Id, fileId: Id, versionIndex: number): Promise<TreeData | null> {
    return this.table.queryDataValueJson(packageKey(containerId, fileId, versionIndex));
  }

  update(containerId: Id, fileId: Id, versionIndex: number, data: object): Promise<void> {
    return this.table.updateJson(packageKey(containerId, fileId, versionIndex), data);
  }

  delete(containerId: Id, fileId: Id, versionIndex: number): Promise<void> {
    return this.table.delete(packageKey(containerId, fileId, versionIndex));
  }

  getCount(): Promise<number> {
    return this.table.getCount();
  }

  clear(): Promise<void> {
    return this.table.deleteAll();
  }
}
