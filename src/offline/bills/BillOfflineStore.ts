import type { BillBody, BillWrites, Id, RectificationBody, ReviewBody } from '@/core/billTypes';
import type { Answer } from '@/core/http';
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
import type { StoredRow } from '../TableDao';
import type { BillTables } from './BillDatabase';
import { BillKeeper, isWaiting } from './BillKeeper';
import { type BillValue, toBillRow } from './BillValue';
import { type BillChange, canReplace, deleteBill, deleteStagedStep, type StepChange } from './billChanges';
import { type WithPhotos, withKeptPhotos } from './billPhotos';

/** A bill that is made here has no id yet. */
export type NewChange = Omit<BillChange, 'id'> & { id?: Id };

type Change = (known: BillValue, now: number) => BillValue;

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
  createSaveInspection(projectId: Id, inspectionType: string, bill: BillBody, repeatKey?: string) {
    const qcState = QC_STATE_Q_NEW_SAVE;
    return this.write({ id: this.localIdOf(bill), projectId, inspectionType, bill, qcState }, repeatKey);
  }

  createSubmitInspection(projectId: Id, inspectionType: string, bill: BillBody, repeatKey?: string) {
    const qcState = QC_STATE_Q_NEW_SUBMIT;
    return this.write({ id: this.localIdOf(bill), projectId, inspectionType, bill, qcState }, repeatKey);
  }

  editSaveInspection(projectId: Id, id: Id, inspectionType: string, bill: BillBody) {
    const qcState = this.kind.isLocalId(id) ? QC_STATE_Q_NEW_SAVE : QC_STATE_Q_EDIT_SAVE;
    return this.write({ id, projectId, inspectionType, bill, qcState });
  }

  editSubmitInspection(projectId: Id, id: Id, inspectionType: string, bill: BillBody) {
    const qcState = this.kind.isLocalId(id) ? QC_STATE_Q_NEW_SUBMIT : QC_STATE_Q_EDIT_SUBMIT;
    return this.write({ id, projectId, inspectionType, bill, qcState });
  }

  async createDeleteInspection(projectId: Id, inspectionType: string, id: Id): Promise<Answer> {
    if (this.kind.isLocalId(id)) await this.delete(id);
    else await this.change(id, (known, now) => deleteBill(known, projectId, inspectionType, now));
    return DELETED;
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
    return [inspectId, id].find(known => this.kind.isLocalId(known));
  }

  /** Two bills can be made within one millisecond. */
  private async newId({ bills }: BillTables): Promise<Id> {
    const id = this.kind.toLocalId(Date.now());
    const where = 'key >= ? AND key <= ?';
    const args = [id, this.kind.toLocalId(LAST_TIME)];
    const [newest] = await bills.queryRows({ where, args, order: 'key DESC', paging: { page: 0, size: 1 } });
    return newest ? this.kind.toLocalId(Number(newest.key.slice(1)) + 1) : id;
  }

  protected write(change: NewChange, repeatKey?: string) {
    return withKeptPhotos(detach(change.bill), bill =>
      this.database.transaction(async tables => {
        const id = change.id ?? (await this.newId(tables));
        const build = (known: BillValue | null, now: number) =>
          this.kind.writeBill(known, { ...change, id, bill }, this.author, now);
        await this.replace(tables, id, build, repeatKey);
        return { data: { code: bill.code, id } };
      }),
    );
  }

  protected step(change: StepChange, repeatKey?: string) {
    return withKeptPhotos(detach(change.body), async body => {
      const id = body.inspectionId;
      const build: Change = (known, now) => this.kind.addStep(known, { ...change, body }, this.author, now);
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
    const buildKnown = (known: BillValue | null, now: number) => {
      if (!known) throw new Error('单据未缓存');
      return build(known, now);
    };
    return this.database.transaction(tables => this.replace(tables, id, buildKnown, repeatKey));
  }

  private async replace(
    tables: BillTables,
    id: Id,
    build: (known: BillValue | null, now: number) => BillValue,
    repeatKey?: string,
  ): Promise<void> {
    const known = await tables.bills.queryRow(id);
    const copy = known || this.kind.isLocalId(id) ? null : await tables.backup.getCopy(id);
    const text = known?.value ?? (copy?.value as string | undefined);
    const value = build(text ? JSON.parse(text) : null, Date.now());
    const { code, qcState = '' } = value.item;
    const replaced = await this.findReplaced(tables, known, qcState);
    await tables.sync.addOrUpdateRecord({
      id,
      title: code || this.kind.getTitle(value.item),
      type: this.kind.type,
      qcState,
      // A create that is tried again after its answer got lost must still be known as the same one.
      repeatKey: replaced?.repeatKey ?? repeatKey,
      sentRevision: replaced?.sentRevision,
      uploads: replaced?.uploads,
    });
    const row = toBillRow(this.kind, value);
    tables.leave(known, row.value as string);
    await tables.bills.updateData(row);
  }

  /** The waiting change that a new one takes the place of, if it may. */
  private async findReplaced({ sync }: BillTables, known: StoredRow | null, qcState: string) {
    if (!isWaiting(known)) return null;
    if (!canReplace(known.qcState ?? '', qcState)) throw new Error('该单据还有未同步的修改，请同步后再操作');
    return sync.getRecord({ id: known.key, type: this.kind.type });
  }
}
