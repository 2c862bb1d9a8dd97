import type { Id } from '@/core/billTypes';
import type { InspectionForm } from '@/core/inspectionFormTypes';
import { storage } from '@/core/storage';
import * as forms from '../../inspectionFormService';
import { attempt, type Outcome } from './BillWork';

interface Check {
  text: string;
  outcome: Outcome;
}

/** One inspection form with its checks. */
export class FormWork {
  id?: Id;
  made: Outcome = 'refused';
  deleted: Outcome = 'refused';
  /** From the sync list the user has sent a refused deletion once more. */
  isDeletedAgain = false;
  readonly checks: Check[] = [];

  constructor(
    /** The place of the form: there is one for each. */
    readonly marker: string,
    readonly projectId: Id,
  ) {}

  async make(): Promise<void> {
    const place = { segmentId: this.projectId === 1001 ? 1 : 11, building: '1#楼', position: this.marker };
    this.made = 'unknown';
    this.made = await attempt(async () => {
      this.id = (await forms.addInspectionForm(this.projectId, place, this.marker)).data.id;
    });
  }

  async check(): Promise<void> {
    const { id, projectId } = this;
    if (id === undefined || this.deleted !== 'refused') return;
    const text = `${this.marker} ${this.checks.length}`;
    const check: Check = { text, outcome: 'refused' };
    this.checks.push(check);
    const isRead = await attempt(async () => {
      const { data } = await forms.getInspectionFormCurrentProcedure(projectId, id);
      const { procedureId, procedureName, procedureItems, lastRecordId } = data;
      const record = {
        procedureId,
        procedureName,
        checkedProcedureItems: procedureItems.slice(0, 1),
        description: text,
        checkDate: Date.now(),
        checkUsers: [{ userId: storage.loadTenant(), userName: '' }],
        lastRecordId,
      };
      check.outcome = 'unknown';
      await forms.submitInspectionFormRecords(projectId, id, record, text);
    });
    if (check.outcome === 'unknown') check.outcome = isRead;
  }

  async delete(): Promise<void> {
    const { id, projectId } = this;
    if (id === undefined || this.deleted !== 'refused') return;
    this.deleted = 'unknown';
    this.deleted = await attempt(() => forms.deleteInspectionForm(projectId, id));
  }

  findFaults(all: InspectionForm[], failure: string | undefined): string[] {
    const found = all.filter(({ position }) => position === this.marker);
    const told = JSON.stringify([this.marker, this.made, this.deleted, this.checks]);
    if (found.length > 1) return [`a form is there ${found.length} times: ${told}`];
    const [form] = found;
    if (this.deleted === 'done') return form && !failure ? [`a deleted form is there: ${told}`] : [];
    if (!form) {
      const isLost = this.made === 'done' && this.deleted === 'refused' && !this.isDeletedAgain && !failure;
      return isLost ? [`a form is lost: ${told}`] : [];
    }
    const texts = (form.procedures ?? []).flatMap(({ records = [] }) => records.map(one => one.description));
    return this.checks.flatMap(({ text, outcome }) => {
      const times = texts.filter(known => known === text).length;
      if (times > 1) return [`a check is there ${times} times: ${text} ${told}`];
      if (times === 0 && outcome === 'done' && !failure) return [`a check is lost: ${text} ${told}`];
      return [];
    });
  }
}
