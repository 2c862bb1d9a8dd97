/*
 * Reads and changes the inspection forms stored on the device, so that work can go on before the
 * server has heard of it. Reads turn stored rows into forms and flag the waiting ones as unsent.
 * Changes run in a transaction that loads the stored value, works out the new form and hands it to
 * the inherited write. Procedure templates come from the cache, and formProgress holds the rules
 * by which checks move a form on.
 */
import type { Id } from '@/core/billTypes';
import { DateUtil } from '@/core/DateUtil';
import type {
  CurrentProcedure,
  InspectionForm,
  InspectionFormBody,
  ProcedureRecord,
  WrittenForm,
} from '@/core/inspectionFormTypes';
import { isLocalId } from '@/core/isLocalId';
import { SYNC_FAILED } from '../SyncRecordTable';
import type { StoredRow, TableDao } from '../TableDao';
import { DELETED_SEGMENT, type FormValue, isDeleted, isWaiting, toFormValue } from './FormValue';
import { addRecord, currentProcedureOf, notCached, startProcedures } from './formProgress';
import { InspectionFormCache } from './InspectionFormCache';
import { InspectionFormKeeper } from './InspectionFormKeeper';

/** The server refuses it in the same way. */
const duplicate = () =>
  Object.assign(new Error('同一标段的同一单体和部位的表单已存在！'), {
    code: 'BUSINESS_EXCEPTION',
    response: { status: 500 },
  });

/** Inspection forms without a network: those of the project that was current when the store was made. */
export class InspectionFormOfflineStore extends InspectionFormKeeper {
  private readonly cache = new InspectionFormCache();

  /**
   * An empty list stands for templates that were never cached. Making a form then fails, while a
   * form that carries its own procedures and items can still be checked.
   */
  private async templates() {
    return (await this.cache.getInspectionFormProcedureItems(this.projectId)) ?? [];
  }

  /**
   * Callers in a transaction pass its table, so that they read through the same tables that they
   * write to. A form that waits for deletion counts as missing here.
   */
  private async findForChange(id: Id, forms: TableDao): Promise<FormValue> {
    const row = await this.find(id, forms);
    if (!row || isDeleted(row)) throw notCached('单据未缓存');
    return toFormValue(row);
  }

  /**
   * An arrow property, since it is handed to map without its object.
   */
  private toForm = async (row: StoredRow): Promise<InspectionForm> => {
    const { item } = toFormValue(row);
    if (!isWaiting(row)) return item;
    // The entry is looked up for waiting rows only, so settled forms cost no further query.
    const isRefused = (await this.getEntry(item.id))?.state === SYNC_FAILED;
    return { ...item, isUnsent: true, ...(isRefused && { isRefused }) };
  };

  async getInspectionForms(segmentId: Id): Promise<InspectionForm[]> {
    const rows = await this.forms.queryRows({ where: 'segmentId = ?', args: [segmentId], order: 'rowid' });
    return Promise.all(rows.map(this.toForm));
  }

  async getInspectionFormDetail(id: Id): Promise<InspectionForm | null> {
    const row = await this.find(id);
    return row && this.toForm(row);
  }

  async getInspectionFormCurrentProcedure(id: Id): Promise<CurrentProcedure> {
    const { item } = await this.findForChange(id, this.forms);
    return currentProcedureOf(item, await this.templates());
  }

  async addInspectionForm(body: InspectionFormBody, openKey?: string): Promise<WrittenForm> {
    const procedures = startProcedures(await this.templates());
    // The first procedure becomes the next one to check, so the list must not be empty.
    if (procedures.length === 0) throw notCached();
    return this.transaction(async tables => {
      const item: InspectionForm = {
        ...body,
        openKey,
        id: await this.newId(tables.forms),
        state: 'todo',
        nextCheckingProcedureId: procedures[0].procedureId,
        nextCheckingProcedureName: procedures[0].procedureName,
        procedures,
      };
      await this.refuseDuplicate(tables.forms, item);
      return this.write(tables, { item });
    });
  }

  /** Two forms can be made within one millisecond. */
  private async newId(forms: TableDao): Promise<Id> {
    // With _1000 and _1001 stored and the clock at 1000, the result is _1002.
    let time = Date.now();
    while (await forms.queryRow(`_${time}`)) time += 1;
    return `_${time}`;
  }

  private async refuseDuplicate(forms: TableDao, { id, segmentId, building, position }: InspectionForm) {
    // The form's own key is left out, or an edit that keeps building and position would collide
    // with itself.
    const others = await forms.queryRows({ where: 'segmentId = ? AND key <> ?', args: [segmentId, id] });
    const isTaken = others
      .map(row => toFormValue(row).item)
      .some(other => other.building === building && other.position === position);
    if (isTaken) throw duplicate();
  }

  editInspectionForm(id: Id, changes: Partial<InspectionFormBody>): Promise<WrittenForm> {
    return this.transaction(async tables => {
      const value = await this.findForChange(id, tables.forms);
      // The duplicate check needs the merged form: a change of the position alone must be compared
      // together with the old building.
      const item = { ...value.item, ...changes };
      await this.refuseDuplicate(tables.forms, item);
      return this.write(tables, { ...value, item, hasServerName: false });
    });
  }

  async submitInspectionFormRecords(id: Id, record: ProcedureRecord, openKey?: string): Promise<WrittenForm> {
    // The page may go on changing what it handed over.
    const check: ProcedureRecord = JSON.parse(JSON.stringify({ ...record, openKey }));
    // The copy above has to come before this first await, during which the page could already
    // alter the record.
    const templates = await this.templates();
    return this.transaction(async tables => {
      const value = await this.findForChange(id, tables.forms);
      // The date becomes a time because the completion date is the maximum of numbers, where a
      // date text would count as 0. The last argument tells whether waiting checks may have been
      // sent already; a repeated check with another description is then added instead of merged.
      const item = addRecord(
        value.item,
        { ...check, checkDate: DateUtil.toTime(check.checkDate) },
        templates,
        !!value.sending,
      );
      return this.write(tables, { ...value, item });
    });
  }

  /** A form that no server can know is gone at once; any other is hidden until the server has deleted it. */
  async deleteInspectionForm(id: Id): Promise<WrittenForm> {
    await this.transaction(async tables => {
      const value = await this.findForChange(id, tables.forms);
      // The id in the stored form decides, not the one that the caller passed.
      if (isLocalId(value.item.id)) await this.deleteMade(tables, value.item.id);
      else await this.write(tables, value, DELETED_SEGMENT);
    });
    return { id };
  }
}
