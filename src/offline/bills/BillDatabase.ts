import { storage } from '@/core/storage';
import type { TableDatabase } from '@/framework/LocalDatabase';
import { BackupTable } from '../BackupTable';
import { DbSchema } from '../DbSchema';
import { SyncRecordTable } from '../SyncRecordTable';
import { type StoredRow, TableDao } from '../TableDao';
import { deletePhotos, photosIn } from './billPhotos';
import type { StoredKind } from './StoredKind';

/** The tables that one bill touches, within one transaction or outside. */
export interface BillTables {
  bills: TableDao;
  sync: SyncRecordTable;
  backup: BackupTable;
  /** To be called with each row that is replaced or deleted: photos that only it named go after the commit. */
  leave(row: StoredRow | null, next?: string): void;
}

/** Works on the tables of the user, tenant and project that were current when it was made. */
export class BillDatabase {
  private readonly db = DbSchema.getRealm();
  private readonly syncName = DbSchema.getAsyncName();
  private readonly backupName = DbSchema.getBackupName();
  private readonly billsName: string;
  private readonly projectId = storage.loadProject();
  private readonly tenantInfo = storage.loadTenantInfo();
  readonly bills: TableDao;

  constructor(private readonly kind: StoredKind) {
    this.billsName = kind.getTableName();
    this.bills = new TableDao(this.billsName, this.db);
  }

  /** To be told of each change that has to be sent, so that it is also sent from another project. */
  noteUnsent(): void {
    storage.inTenant(this.tenantInfo, () => storage.setUnsentProject(this.projectId, true));
  }

  isOpen(): Promise<boolean> {
    return this.db.isOpen();
  }

  get sync(): SyncRecordTable {
    return new SyncRecordTable(this.db, this.syncName);
  }

  get backup(): BackupTable {
    return new BackupTable(this.kind.type, this.db, this.backupName);
  }

  private open(db: TableDatabase, unused: string[]): BillTables {
    return {
      bills: new TableDao(this.billsName, db),
      sync: new SyncRecordTable(db, this.syncName),
      backup: new BackupTable(this.kind.type, db, this.backupName),
      leave: (row, next = '') =>
        void unused.push(...photosIn(row?.value ?? '').filter(photo => !next.includes(photo))),
    };
  }

  /** Photos that only a replaced row named, while that row may still come back. */
  private held: string[] | null = null;

  holdPhotos(): void {
    this.held = [];
  }

  /** `named`: the row that has remained. */
  async releasePhotos(named = ''): Promise<void> {
    const unused = (this.held ?? []).filter(photo => !named.includes(photo));
    this.held = null;
    await deletePhotos(unused).catch(() => undefined);
  }

  async transaction<Result>(work: (tables: BillTables) => Promise<Result>): Promise<Result> {
    const unused: string[] = [];
    const result = await this.db.transaction(db => work(this.open(db, unused)));
    if (this.held) {
      this.held.push(...unused);
      return result;
    }
    // The bill is safe by now: a photo that cannot be deleted must not turn that into a failure.
    await deletePhotos(unused).catch(() => undefined);
    return result;
  }
}
