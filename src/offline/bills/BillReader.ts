import type { BillListRow, Id, InspectionDetail, InventoryFilter } from '@/core/billTypes';
import { isLocalId } from '@/core/isLocalId';
import { storage } from '@/core/storage';
import type { PageResult } from '@/core/types';
import { quoteName } from '@/framework/LocalDatabase';
import type { SyncRecordTable, SyncTaskRecord } from '../SyncRecordTable';
import type { TableDao } from '../TableDao';
import { BillDatabase } from './BillDatabase';
import type { BillValue, StagedStep, SubmitInfo } from './BillValue';
import type { Author } from './billChanges';
import { billConditions } from './billConditions';
import { parseWithPhotos } from './billPhotos';
import type { StoredKind } from './StoredKind';

/** The bills of one kind on this device, as lists and pages read them. */
export class BillReader {
  protected readonly database: BillDatabase;
  readonly author: Author;

  constructor(readonly kind: StoredKind) {
    this.database = new BillDatabase(kind);
    this.author = { id: storage.loadTenant(), name: storage.loadUserInfo().accountInfo?.name ?? '' };
  }

  /** Tables that can't be opened, as in a browser's second tab, hold nothing that is newer than the server. */
  isOpen(): Promise<boolean> {
    return this.database.isOpen();
  }

  /** The server's id of a bill that was made here under a local one, once it has been sent. */
  async findServerId(localId: Id, sync: SyncRecordTable = this.database.sync): Promise<Id | null> {
    const records = await sync.queryJson<SyncTaskRecord>({
      where: 'instr(value, ?) > 0',
      args: [`"localId":${JSON.stringify(String(localId))}`],
    });
    return records.find(({ type }) => type === this.kind.type)?.id ?? null;
  }

  /** A page that is still open knows the bill by the id that it had before it was sent. */
  protected async currentIdOf(
    id: Id,
    bills: TableDao = this.database.bills,
    sync: SyncRecordTable = this.database.sync,
  ): Promise<Id> {
    if (!isLocalId(id) || (await bills.queryRow(id))) return id;
    return (await this.findServerId(id, sync)) ?? id;
  }

  private async getValue(id: Id): Promise<BillValue | null> {
    const row = await this.database.bills.queryRow(await this.currentIdOf(id));
    return row && parseWithPhotos<BillValue>(row.value);
  }

  async exist(id: Id): Promise<boolean> {
    return (await this.database.bills.queryRow(id)) !== null;
  }

  /** The bill, or its copy as it was downloaded. */
  async getValueInfoById(id: Id): Promise<BillValue | null> {
    const copy = async () => (await this.database.backup.getCopy(id))?.value as string | undefined;
    const text = (await this.database.bills.queryRow(id))?.value ?? (await copy());
    return text ? parseWithPhotos<BillValue>(text) : null;
  }

  async getListItemById(id: Id): Promise<BillListRow | null> {
    return (await this.getValue(id))?.item ?? null;
  }

  /** Nothing when the bill has no change to be sent. */
  async getSubmitInfoById(id: Id): Promise<SubmitInfo | null> {
    return (await this.getValue(id))?.submitInfo ?? null;
  }

  async getDetail(id: Id): Promise<InspectionDetail | null> {
    return (await this.getValue(id))?.detail.data ?? null;
  }

  async getRepairEditInfo(id: Id): Promise<StagedStep | null> {
    return (await this.getValue(id))?.repairInfo ?? null;
  }

  async getReviewEditInfo(id: Id): Promise<StagedStep | null> {
    return (await this.getValue(id))?.reviewInfo ?? null;
  }

  /** One page, the newest change first. A filter that is missing or empty narrows nothing. */
  async queryList(
    filter: InventoryFilter | null | undefined,
    page: number,
    size: number,
  ): Promise<PageResult<BillListRow>> {
    const condition = billConditions(filter ?? {}, this.author.id);
    const { bills } = this.database;
    // One row more than asked for tells whether another page follows; a count would read the whole table.
    const rows = await bills.db.query(
      `SELECT value FROM ${quoteName(bills.tableName)} ${condition ? `WHERE ${condition.sql}` : ''}
        ORDER BY updateTime DESC, key DESC LIMIT ${size + 1} OFFSET ${page * size}`,
      condition?.args,
    );
    const content = Array.from(
      { length: Math.min(rows.length, size) },
      (_, index) => parseWithPhotos<BillValue>(rows.item(index).value).item,
    );
    return { content, last: rows.length <= size };
  }

  getCount(): Promise<number> {
    return this.database.bills.getCount();
  }
}
