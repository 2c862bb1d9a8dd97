import type { BillListRow, Id, InspectionDetail, InventoryFilter } from '@/core/billTypes';
import { isLocalId } from '@/core/isLocalId';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { PageResult } from '@/core/types';
import { PENDING, QC_STATE_MEASUREMENT_QUALIFIED } from '@/framework/constants';
import { quoteName } from '@/framework/LocalDatabase';
import { SYNC_FAILED, type SyncRecordTable, type SyncTaskRecord } from '../SyncRecordTable';
import type { TableDao } from '../TableDao';
import { BillDatabase } from './BillDatabase';
import type { BillValue, StagedStep, SubmitInfo } from './BillValue';
import type { Author } from './billChanges';
import { billConditions } from './billConditions';
import { parseWithPhotos } from './billPhotos';
import type { StoredKind } from './StoredKind';

/** States that only this device gives: the server has to be asked in which one the bill is after the change. */
export const IS_PENDING = `(qcState LIKE '${PENDING}%' OR qcState = '${QC_STATE_MEASUREMENT_QUALIFIED}')`;
const isPending = ({ qcState = '' }: Partial<BillListRow>) =>
  qcState.startsWith(PENDING) || qcState === QC_STATE_MEASUREMENT_QUALIFIED;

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

  /** Of a bill that was changed here: the state in which the server has it. */
  async getStateBefore(id: Id): Promise<string | undefined> {
    return (await this.database.backup.getCopy(id))?.qcState as string | undefined;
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

  /** What has not reached the server of the bills of this kind. */
  async getOpenEntries(): Promise<SyncTaskRecord[]> {
    return (await this.database.sync.getOpenRecords()).filter(({ type }) => type === this.kind.type);
  }

  /** With what has become by now of that which was written of them here. */
  async withOutcomes<Bill extends Partial<BillListRow>>(rows: Bill[]): Promise<Bill[]> {
    if (!rows.some(isPending)) return rows;
    const open = await this.getOpenEntries();
    return rows.map(row => {
      if (!isPending(row)) return row;
      const entry = open.find(({ id, localId }) => [id, localId].some(known => isSameId(known, row.id)));
      const isSent = !entry || !!entry.isRedone;
      return { ...row, isSent, isRefused: !isSent && entry.state === SYNC_FAILED };
    });
  }

  /** One page, the newest change first. A filter that is missing or empty narrows nothing. `among`: only of these. */
  async queryList(
    filter: InventoryFilter | null | undefined,
    page: number,
    size: number,
    among?: Id[],
  ): Promise<PageResult<BillListRow>> {
    const condition = billConditions(filter ?? {}, this.author.id, among);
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
    return { content: await this.withOutcomes(content), last: rows.length <= size };
  }

  getCount(): Promise<number> {
    return this.database.bills.getCount();
  }
}
