/*
 * Loads the entries of one version into two maps, answers all lookups from them, and writes each
 * change to the records and the maps together. Entries are addressed by `fileId`, while the
 * records are updated by `id`. Trashing marks a single entry, and whatever lies below it is hidden
 * because `isReachable` climbs to the root. The maps are filled once, in the constructor, so a
 * tree does not see what others write later and should not outlive its request.
 */
import type { Collection, Records, Scope, Stored } from '../records';
import { refuse } from '../refuse';
import { freeName } from './names';

export type Id = string | number;
export type DocKind = 'model' | 'drawing' | 'doc';

/** One version of a project's models, drawings or documents: a container of folders and files. */
export interface DocVersion {
  tenantId: number;
  projectId: number;
  kind: DocKind;
  versionName: string;
  released: boolean;
  createTime: number;
}

export interface Revision {
  /**
   * Counts from 1 within its file; `addRevision` continues from the last one.
   */
  versionIndex: number;
  /** The key of the stored bytes. */
  object: string;
  length: number;
  createTime: number;
  /** The key of a small picture of it. */
  thumbnail?: string;
}

export interface DocEntry {
  containerId: number;
  /** The same in every version that holds the file. */
  fileId: number;
  /** Only the root has none. */
  parentId: number | null;
  name: string;
  folder: boolean;
  creatorId: number;
  creatorName: string;
  createTime: number;
  modifyTime: number;
  revisions: Revision[];
  convertStatus?: string;
  specialtyCode?: string;
  buildingId?: number;
  /**
   * Set on the trashed entry itself, not on what a trashed folder holds.
   */
  isTrashed?: boolean;
}

export type NewEntry = Omit<DocEntry, 'containerId' | 'fileId' | 'modifyTime' | 'revisions'> &
  Partial<DocEntry>;

/** Everybody's lists go down through all folders. */
const MOST_LEVELS = 100;

/** The folders and files of one version, as one request sees and changes them. */
export class DocumentTree {
  private entries: Collection<DocEntry>;
  private scope: Scope;
  private known = new Map<number, Stored<DocEntry>>();
  /** What lies in each folder, the trash included. */
  private contents = new Map<number | null, Map<number, Stored<DocEntry>>>();

  constructor(
    records: Records,
    readonly version: Stored<DocVersion>,
  ) {
    this.entries = records.of<DocEntry>('docEntries');
    this.scope = { tenantId: version.tenantId, projectId: version.projectId };
    for (const entry of this.entries.list(this.scope))
      if (entry.containerId === version.id) this.remember(entry);
  }

  get root(): Stored<DocEntry> {
    return this.contentOf(null)[0] ?? refuse(404, '该版本没有文件');
  }

  /**
   * Ids from addresses arrive as text, so '4001' has to find 4001.
   */
  private lookUp(fileId: Id | null): Stored<DocEntry> | undefined {
    return this.known.get(Number(fileId));
  }

  private contentOf(parentId: number | null): Stored<DocEntry>[] {
    return [...(this.contents.get(parentId)?.values() ?? [])];
  }

  private remember(entry: Stored<DocEntry>): Stored<DocEntry> {
    const { fileId, parentId } = entry;
    // An entry that has moved must leave its old folder's map first, or it would be listed in
    // both. With an unchanged parent it is replaced in place and keeps its position in the list.
    if (this.known.get(fileId)?.parentId !== parentId) this.forget(fileId);
    this.known.set(fileId, entry);
    this.contents.set(parentId, (this.contents.get(parentId) ?? new Map()).set(fileId, entry));
    return entry;
  }

  private forget(fileId: number): void {
    // The old parent is read from `known`, so this must come before the entry is deleted there.
    this.contents.get(this.known.get(fileId)?.parentId ?? null)?.delete(fileId);
    this.known.delete(fileId);
  }

  /**
   * An entry is also out of reach when a folder above it is trashed or no longer exists.
   */
  private isReachable(entry: DocEntry | undefined): boolean {
    if (!entry || entry.isTrashed) return false;
    return entry.parentId === null || this.isReachable(this.lookUp(entry.parentId));
  }

  /** The entry outside the trash; without an id the root. */
  find(fileId?: Id | null): Stored<DocEntry> {
    const entry = fileId ? this.lookUp(fileId) : this.root;
    return entry && this.isReachable(entry) ? entry : refuse(404, '文件不存在或已被删除');
  }

  findFolder(fileId?: Id | null): Stored<DocEntry> {
    const entry = this.find(fileId);
    return entry.folder ? entry : refuse(400, '目标不是文件夹');
  }

  /**
   * Empty parts are dropped, so `/a//b` equals `a/b`, and an empty path gives the root.
   */
  findByPath(path: string): Stored<DocEntry> {
    return path
      .split('/')
      .filter(Boolean)
      .reduce(
        (folder, name) =>
          this.children(folder.fileId).find(entry => entry.name === name) ?? refuse(404, '文件不存在'),
        this.root,
      );
  }

  /**
   * The root's own name is left out: a file `b` in folder `a` gives `/a/b`, the root itself `/`.
   */
  pathOf(entry: DocEntry): string {
    const names: string[] = [];
    for (let at = entry; at.parentId !== null; at = this.find(at.parentId)) names.unshift(at.name);
    return `/${names.join('/')}`;
  }

  children(parentId: Id): Stored<DocEntry>[] {
    return this.contentOf(Number(parentId)).filter(entry => !entry.isTrashed);
  }

  /**
   * A folder comes before its contents. A trashed folder is left out with everything below it.
   */
  descendants(parentId: Id): Stored<DocEntry>[] {
    return this.children(parentId).flatMap(entry => [entry, ...this.descendants(entry.fileId)]);
  }

  trashed(): Stored<DocEntry>[] {
    return [...this.known.values()].filter(entry => entry.isTrashed);
  }

  namesIn(parentId: Id): string[] {
    return this.children(parentId).map(entry => entry.name);
  }

  private requireFree(parentId: Id, name: string): void {
    if (this.namesIn(parentId).includes(name)) refuse(400, '该文件夹中已有同名文件');
  }

  /**
   * `modifyTime` is set last and cannot be overridden. Go on with the returned entry, since the
   * one passed in may be out of date.
   */
  private change(entry: Stored<DocEntry>, changes: Partial<DocEntry>): Stored<DocEntry> {
    return this.remember(this.entries.update(entry.id, { ...changes, modifyTime: Date.now() }));
  }

  add(entry: NewEntry): Stored<DocEntry> {
    // The defaults come first, so given fields win. A given `fileId` keeps a file's identity
    // across versions; otherwise 0 stands in for the room check, where nothing lies below it.
    const record = { fileId: 0, revisions: [], modifyTime: entry.createTime, ...entry };
    if (entry.parentId !== null) {
      this.requireRoom(record, this.find(entry.parentId));
      this.requireFree(entry.parentId, entry.name);
    }
    const added = this.entries.insert({ ...record, containerId: this.version.id }, this.scope);
    // A new file takes its record's `id` as `fileId`, which is known only after the insert, hence
    // the second write.
    return this.remember(entry.fileId ? added : this.entries.update(added.id, { fileId: added.id }));
  }

  /** A file of the same name becomes its next revision and keeps its id. */
  addRevision(file: NewEntry, bytes: { object: string; length: number }): Stored<DocEntry> {
    const older = this.children(file.parentId ?? 0).find(entry => entry.name === file.name);
    if (older?.folder) refuse(400, '该文件夹中已有同名文件夹');
    const target = older ?? this.add(file);
    const versionIndex = (target.revisions.at(-1)?.versionIndex ?? 0) + 1;
    // `copy` passes a whole revision as `bytes`, so the new number and time must come after the
    // spread, while its thumbnail is carried over.
    const revision = { ...bytes, versionIndex, createTime: file.createTime };
    return this.change(target, { revisions: [...target.revisions, revision] });
  }

  rename(entry: Stored<DocEntry>, name: string): Stored<DocEntry> {
    // An unchanged name is let through, as it would otherwise collide with the entry itself.
    if (entry.name !== name && entry.parentId !== null) this.requireFree(entry.parentId, name);
    return this.change(entry, { name });
  }

  setConversion(entry: Stored<DocEntry>, convertStatus: string): void {
    this.change(entry, { convertStatus });
  }

  /**
   * A file or an empty folder counts 1, a folder with a folder with a file 3. The trash counts
   * too, because it can be recovered in place.
   */
  private levelsOf({ fileId }: Pick<DocEntry, 'fileId'>): number {
    return this.contentOf(fileId).reduce((most, entry) => Math.max(most, 1 + this.levelsOf(entry)), 1);
  }

  /**
   * Adds the height of the entry to the folders above it, the root included: 3 levels put into a
   * folder right below the root make 5. Exactly 100 is allowed. Meeting the entry itself on the
   * way up means it would become its own ancestor, and that loop would never reach the root.
   */
  private requireRoom(entry: Pick<DocEntry, 'fileId'>, folder: DocEntry): void {
    let levels = this.levelsOf(entry);
    for (let at: DocEntry | null = folder; at; at = at.parentId === null ? null : this.find(at.parentId)) {
      if (at.fileId === entry.fileId) refuse(400, '不能放入自身或其子文件夹');
      levels += 1;
    }
    if (levels > MOST_LEVELS) refuse(400, `文件夹最多${MOST_LEVELS}层`);
  }

  move(entry: Stored<DocEntry>, folder: DocEntry): Stored<DocEntry> {
    this.requireRoom(entry, folder);
    // Must come before the name check, which would find the entry's own name in its present
    // folder.
    if (entry.parentId === folder.fileId) return entry;
    this.requireFree(folder.fileId, entry.name);
    return this.change(entry, { parentId: folder.fileId });
  }

  /**
   * Copies with all that a folder holds; `owner` names who made the copies. A file becomes the next revision
   * of another one of its name.
   */
  copy(entry: Stored<DocEntry>, folder: DocEntry, owner: Partial<DocEntry>): Stored<DocEntry> {
    this.requireRoom(entry, folder);
    const same = this.children(folder.fileId).find(({ name }) => name === entry.name);
    const newest = entry.revisions.at(-1);
    // A file copied into its own folder is excluded here and gets a free name below instead of a
    // new revision of itself.
    if (same && newest && !same.folder && same.fileId !== entry.fileId) {
      return this.addRevision({ ...entry, ...owner, parentId: folder.fileId }, newest);
    }
    const inner = this.children(entry.fileId);
    // Both ids are dropped so that `add` gives the copy an identity of its own.
    const { id: _id, fileId: _fileId, ...content } = entry;
    const name = freeName(entry.name, this.namesIn(folder.fileId));
    // Only the newest revision is taken along, numbered 1 again. It keeps the same `object` key,
    // so original and copy share their stored bytes.
    const copy = this.add({
      ...content,
      ...owner,
      name,
      parentId: folder.fileId,
      revisions: entry.revisions.slice(-1).map(revision => ({ ...revision, versionIndex: 1 })),
    });
    for (const child of inner) this.copy(child, copy, owner);
    return copy;
  }

  trash(entry: Stored<DocEntry>): void {
    if (entry.parentId === null) refuse(400, '不能删除根文件夹');
    this.change(entry, { isTrashed: true });
  }

  /** Back to where it was, or to the root when that folder is gone. */
  recover(entry: Stored<DocEntry>): void {
    // The entry still counts as trashed while names are compared, so its own name does not block
    // it; one given to another file meanwhile does, and leads to a new name.
    const folder = this.lookUp(entry.parentId);
    const parentId = folder && this.isReachable(folder) ? folder.fileId : this.root.fileId;
    this.change(entry, { isTrashed: false, parentId, name: freeName(entry.name, this.namesIn(parentId)) });
  }

  purge(entry: Stored<DocEntry>): void {
    if (entry.parentId === null) refuse(400, '不能删除根文件夹');
    // Collected before anything is removed, because `descendants` reads the maps that the loop
    // empties. Contents trashed on their own earlier are not included: they stay in the trash, and
    // `recover` later puts them into the root.
    const gone = [entry, ...this.descendants(entry.fileId)];
    for (const { id, fileId } of gone) {
      this.entries.remove(id);
      this.forget(fileId);
    }
  }
}
