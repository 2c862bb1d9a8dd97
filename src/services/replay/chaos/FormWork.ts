import type { Id } from '@/core/billTypes';
import type { CurrentProcedure, InspectionForm, ProcedureRecord } from '@/core/inspectionFormTypes';
import { storage } from '@/core/storage';
import * as forms from '../../inspectionFormService';
import { attempt, type Outcome } from './BillWork';

interface Check {
  text: string;
  outcome: Outcome;
}

/** A page for one check, which goes on with the same work however often it is sent. */
export type OpenCheck = () => (
  id: Id,
  record: Pick<ProcedureRecord, 'checkedProcedureItems' | 'description' | 'checkUsers'> & {
    checkDate: number;
  },
  current: CurrentProcedure,
) => Promise<unknown>;

/** One inspection form with its checks. */
export class FormWork {
  id?: Id;
  made: Outcome = 'refused';
  deleted: Outcome = 'refused';
  /** From the sync list the user has sent a refused deletion once more. */
  isDeletedAgain = false;
  readonly checks: Check[] = [];
  private page: { check: Check; send(): Promise<unknown> } | null = null;

  constructor(
    /** The place of the form: there is one for each. */
    readonly marker: string,
    readonly projectId: Id,
    private readonly openCheck: OpenCheck,
  ) {}

  async make(): Promise<void> {
    const place = { segmentId: this.projectId === 1001 ? 1 : 11, building: '1#楼', position: this.marker };
    this.made = 'unknown';
    this.made = await attempt(async () => {
      this.id = (await forms.addInspectionForm(this.projectId, place, this.marker)).data.id;
    });
  }

  /** The app has died, and its open forms with it. */
  close(): void {
    this.page = null;
  }

  /** The user finds it in the list. */
  get isOpen(): boolean {
    return this.id !== undefined && this.deleted === 'refused';
  }

  private async openPage(id: Id): Promise<void> {
    this.page = null;
    const { data: current } = await forms.getInspectionFormCurrentProcedure(this.projectId, id);
    const check: Check = { text: `${this.marker} ${this.checks.length}`, outcome: 'refused' };
    this.checks.push(check);
    const record = {
      checkedProcedureItems: current.procedureItems.slice(0, 1),
      description: check.text,
      checkDate: Date.now(),
      checkUsers: [{ userId: storage.loadTenant(), userName: '' }],
    };
    const send = this.openCheck();
    this.page = { check, send: () => send(id, record, current) };
  }

  /** Fills in a new page, or sends once more what the open one has. */
  async check(isRepeated: boolean): Promise<void> {
    const { id } = this;
    if (id === undefined) return;
    if (!isRepeated || !this.page) await this.openPage(id).catch(() => undefined);
    const { page } = this;
    if (!page) return;
    page.check.outcome = 'unknown';
    page.check.outcome = await attempt(page.send);
    if (page.check.outcome === 'done') this.page = null;
  }

  async delete(): Promise<void> {
    const { id, projectId } = this;
    if (id === undefined) return;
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
