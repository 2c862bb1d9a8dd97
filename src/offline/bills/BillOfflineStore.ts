import type { BillBody, BillWrites, Id, RectificationBody, ReviewBody, WrittenBill } from '@/core/billTypes';
import type { Answer } from '@/core/http';
import { isLocalId } from '@/core/isLocalId';
import { isSameId } from '@/core/isSameId';
import {
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_NEW_SUBMIT,
  QC_STATE_REPAIR_EDIT_SUBMIT,
  QC_STATE_REPAIR_NEW_SUBMIT,
  QC_STATE_REVIEW_EDIT_SUBMIT,
  QC_STATE_REVIEW_NEW_SUBMIT,
} from '@/framework/constants';
import type { OpenTry, SyncTaskRecord } from '../SyncRecordTable';
import type { BillTables } from './BillDatabase';
import { BillKeeper, isWaiting } from './BillKeeper';
import { type BillValue, toBillRow } from './BillValue';
import {
  type BillChange,
  canReplace,
  deleteBill,
  deleteStagedStep,
  type StepChange,
  toEdit,
  withBegunReview,
} from './billChanges';
import { type WithPhotos, withKeptPhotos, withUploads } from './billPhotos';

/** A bill that is made here has no id yet. */
export type NewChange = Omit<BillChange, 'id'> & { id?: Id };

type Uploads = SyncTaskRecord['uploads'];
type Build = (known: BillValue | null, now: number, uploads: Uploads) => BillValue;
type Change = (known: BillValue, now: number, uploads: Uploads) => BillValue;

const toBuild =
  (change: Change): Build =>
  (known, now, uploads) => {
    if (!known) throw new Error('单据未缓存');
    return change(known, now, uploads);
  };

/** Times of as many digits are in the order of their texts. */
const LAST_TIME = 9_999_999_999_999;

const DELETED: Answer = { data: { msg: 'msg' } };

/** The form may go on changing what it handed over. Photos are copied later: as JSON they would lose their content. */
const detach = <Body extends WithPhotos>(body: Body): Body => ({
  ...JSON.parse(JSON.stringify(body)),
  ...(body.files && { files: body.files }),
  ...(Array.isArray(body.records) && { records: body.records.map(detach) }),
});

/**
 * Takes every change of a bill without a network. The bill and its entry in the sync list change together, so
 * that what a form has reported as saved is there after a restart, and waits to be sent.
 */
export class BillOfflineStore extends BillKeeper implements BillWrites {
  /** What the form of the next change has sent to the server without an answer, before this device took it. */
  earlierTry?: OpenTry;

  /** The server's answer to a change that it has taken already: it is not sent from here. */
  private answer?: WrittenBill;

  /** Repeats on this device what was just written on the server; the signal may go before the bill is read anew. */
  async follow(id: Id, answer: WrittenBill, write: () => Promise<unknown>): Promise<void> {
    if (!(await this.exist(id))) return;
    this.answer = answer;
    try {
      await write();
    } finally {
      this.answer = undefined;
    }
  }

  createSaveInspection(projectId: Id, inspectionType: string, bill: BillBody, repeatKey?: string) {
    const qcState = QC_STATE_Q_NEW_SAVE;
    return this.write({ id: this.localIdOf(bill), projectId, inspectionType, bill, qcState }, repeatKey);
  }

  createSubmitInspection(projectId: Id, inspectionType: string, bill: BillBody, repeatKey?: string) {
    const qcState = QC_STATE_Q_NEW_SUBMIT;
    return this.write({ id: this.localIdOf(bill), projectId, inspectionType, bill, qcState }, repeatKey);
  }

  editSaveInspection(projectId: Id, id: Id, inspectionType: string, bill: BillBody) {
    const qcState = isLocalId(id) ? QC_STATE_Q_NEW_SAVE : QC_STATE_Q_EDIT_SAVE;
    return this.write({ id, projectId, inspectionType, bill, qcState });
  }

  editSubmitInspection(projectId: Id, id: Id, inspectionType: string, bill: BillBody) {
    const qcState = isLocalId(id) ? QC_STATE_Q_NEW_SUBMIT : QC_STATE_Q_EDIT_SUBMIT;
    return this.write({ id, projectId, inspectionType, bill, qcState });
  }

  async createDeleteInspection(projectId: Id, inspectionType: string, id: Id): Promise<Answer> {
    await this.database.transaction(async tables => {
      // Until the transaction the bill can get the id of the server.
      const known = await this.currentIdOf(id, tables.bills, tables.sync);
      if (isLocalId(known)) return this.deleteMade(tables, known);
      await this.replace(
        tables,
        known,
        toBuild((bill, now) => deleteBill(bill, projectId, inspectionType, now)),
      );
    });
    return DELETED;
  }

  /** Forgets a bill that the server no longer has, and what waited to be sent of it. */
  delete(id: Id, seen?: SyncTaskRecord): Promise<void> {
    return this.database.transaction(async tables => {
      if (await this.isCurrent(tables, id, seen)) await this.deleteMade(tables, id);
    });
  }

  /** One that was made here may have reached the server: then it has to be deleted there, too. */
  private async deleteMade(tables: BillTables, id: Id): Promise<void> {
    const entry = await tables.sync.getRecord({ id, type: this.kind.type });
    const mayBeSent = isLocalId(id) && !!entry?.openTry;
    if (!mayBeSent) return this.forget(tables, id);
    await this.replace(
      tables,
      id,
      toBuild((known, now) => {
        const { projectId = 0, inspectionType = '' } = known.submitInfo ?? {};
        return deleteBill(known, projectId, inspectionType, now);
      }),
    );
  }

  createSubmitRepair(projectId: Id, body: RectificationBody, repeatKey?: string) {
    return this.step({ projectId, body, billType: '整改', qcState: QC_STATE_REPAIR_NEW_SUBMIT }, repeatKey);
  }

  editSubmitRepair(projectId: Id, stepId: Id, body: RectificationBody) {
    return this.step({ projectId, stepId, body, billType: '整改', qcState: QC_STATE_REPAIR_EDIT_SUBMIT });
  }

  createSubmitReview(projectId: Id, body: ReviewBody, repeatKey?: string) {
    return this.step({ projectId, body, billType: '复查', qcState: QC_STATE_REVIEW_NEW_SUBMIT }, repeatKey);
  }

  editSubmitReview(projectId: Id, stepId: Id, body: ReviewBody) {
    return this.step({ projectId, stepId, body, billType: '复查', qcState: QC_STATE_REVIEW_EDIT_SUBMIT });
  }

  deleteRepair(inspectionId: Id, projectId: Id, repairId: Id): Promise<Answer> {
    return this.deleteStep('repairInfo', inspectionId, projectId, repairId);
  }

  deleteReview(inspectionId: Id, projectId: Id, reviewId: Id): Promise<Answer> {
    return this.deleteStep('reviewInfo', inspectionId, projectId, reviewId);
  }

  private localIdOf({ inspectId, id }: BillBody): Id | undefined {
    return [inspectId, id].find(known => isLocalId(known));
  }

  /**
   * The app can have ended after a bill was made here and before its form knew that. Written once more, it is the same
   * bill, named by its first id; null when the form has come back and was filled in for another one.
   */
  private async findMade(
    { bills, sync }: BillTables,
    change: NewChange,
    repeatKey?: string,
  ): Promise<Id | null | undefined> {
    if (!repeatKey) return undefined;
    // As "repeatKey", or as "madeKey" once the server has it.
    const args = [`Key":${JSON.stringify(repeatKey)}`];
    const entries = await sync.queryJson<SyncTaskRecord>({ where: 'instr(value, ?) > 0', args });
    const made = entries.find(({ id, type, localId }) => type === this.kind.type && isLocalId(localId ?? id));
    if (!made) return undefined;
    const row = await bills.queryRow(made.id);
    const { item } = this.kind.writeBill(null, { ...change, id: made.id }, this.author, 0);
    const isSame = row && this.kind.getTitle(JSON.parse(row.value).item) === this.kind.getTitle(item);
    return isSame ? (made.localId ?? made.id) : null;
  }

  /** Two bills can be made within one millisecond. */
  private async newId({ bills, sync }: BillTables): Promise<Id> {
    const now = Date.now();
    const id = this.kind.toLocalId(now);
    const where = 'key >= ? AND key <= ?';
    const args = [id, this.kind.toLocalId(LAST_TIME)];
    const [newest] = await bills.queryRows({ where, args, order: 'key DESC', paging: { page: 0, size: 1 } });
    let time = newest ? Number(newest.key.slice(1)) + 1 : now;
    // Open pages still know a bill by it that was sent since.
    while (await this.findServerId(this.kind.toLocalId(time), sync)) time += 1;
    return this.kind.toLocalId(time);
  }

  protected write(change: NewChange, repeatKey?: string) {
    return withKeptPhotos(detach(change.bill), bill =>
      this.database.transaction(async tables => {
        const made = change.id ?? (await this.findMade(tables, { ...change, bill }, repeatKey));
        const id = made ? await this.currentIdOf(made, tables.bills, tables.sync) : await this.newId(tables);
        const isSent = !!made && !isSameId(id, made);
        const qcState = isSent ? toEdit(change.qcState) : change.qcState;
        const body = isSent ? { ...bill, id, inspectId: id } : bill;
        const build = (known: BillValue | null, now: number, uploads: Uploads) =>
          this.kind.writeBill(
            known,
            { ...change, qcState, id, bill: withUploads(body, uploads) },
            this.author,
            now,
          );
        // Under the key of another bill, or of its own making, the server would take it for that.
        const key = made === null ? `${repeatKey} ${id}` : repeatKey;
        await this.replace(tables, id, build, isSent ? undefined : key);
        return { data: { code: bill.code, id } };
      }),
    );
  }

  protected step(change: StepChange, repeatKey?: string) {
    return withKeptPhotos(detach(change.body), async body => {
      const id = body.inspectionId;
      const build: Change = (known, now, uploads) =>
        this.kind.addStep(known, { ...change, body: withUploads(body, uploads) }, this.author, now);
      await this.change(id, build, repeatKey);
      return { data: { code: body.code, id } };
    });
  }

  private async deleteStep(step: 'repairInfo' | 'reviewInfo', id: Id, projectId: Id, stepId: Id) {
    const staged = (await this.getValueInfoById(id))?.[step];
    // Only the server's own staged step has a project; any other was never sent, and is simply given up.
    if (!staged?.data?.projectId) await this.restore(id);
    else await this.change(id, (known, now) => deleteStagedStep(known, step, projectId, stepId, now));
    return DELETED;
  }

  protected change(id: Id, build: Change, repeatKey?: string): Promise<void> {
    return this.database.transaction(tables => this.replace(tables, id, toBuild(build), repeatKey));
  }

  private async replace(tables: BillTables, id: Id, build: Build, repeatKey?: string): Promise<void> {
    const known = await tables.bills.queryRow(id);
    const copy = known || isLocalId(id) ? null : await tables.backup.getCopy(id);
    const text = known?.value ?? (copy?.value as string | undefined);
    const { type } = this.kind;
    const entry = await tables.sync.getRecord({ id, type });
    const value = build(text ? JSON.parse(text) : null, Date.now(), entry?.uploads);
    const { code, qcState = '' } = value.item;
    if (isWaiting(known) && !canReplace(known.qcState ?? '', qcState))
      throw new Error('该单据还有未同步的修改，请同步后再操作');
    if (this.answer) {
      if (!isWaiting(known))
        await tables.bills.updateData(this.toSentRow(withBegunReview(value, this.answer.id)));
      return;
    }
    this.database.noteUnsent();
    const replaced = isWaiting(known) ? entry : null;
    await tables.sync.addOrUpdateRecord({
      id,
      title: code || this.kind.getTitle(value.item),
      type,
      qcState,
      // What is tried again after its answer got lost must still be known as the same work.
      repeatKey: replaced?.repeatKey ?? repeatKey,
      openTry: replaced?.openTry ?? this.earlierTry,
      uploads: entry?.uploads,
      localId: entry?.localId,
      madeKey: entry?.madeKey,
    });
    const row = toBillRow(this.kind, value);
    tables.leave(known, row.value as string);
    await tables.bills.updateData(row);
  }
}
