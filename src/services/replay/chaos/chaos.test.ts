import type { BillName, Id, InspectionDetail } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { Attempt } from '@/forms/Attempt';
import {
  QC_STATE_Q_DELETE,
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_NEW_SUBMIT,
} from '@/framework/constants';
import { sendCheck } from '@/inspectionForms/procedureRecord';
import { DELETED_SEGMENT } from '@/offline/inspectionForms/FormValue';
import { InspectionFormCache } from '@/offline/inspectionForms/InspectionFormCache';
import { SYNC_FAILED, SYNC_WAITING, SyncRecordTable, type SyncTaskRecord } from '@/offline/SyncRecordTable';
import { emptyDevice } from '@/offline/testDevice';
import { setNetworkState } from '@/platform/network.node';
import { platform } from '@/platform/platform';
import { sharedServer } from '../../../../server/testServer';
import { billSources } from '../../bills/sources';
import { getInspectionFormProcedureItems } from '../../inspectionFormService';
import { OfflineSyncManager } from '../OfflineSyncManager';
import { app, BillWork, type Deed } from './BillWork';
import { type Dice, dice } from './dice';
import { FormWork, type OpenCheck } from './FormWork';
import { Phone } from './Phone';
import { ReviewWork } from './ReviewWork';
import { StepWork } from './StepWork';

const server = sharedServer();

const KINDS: BillName[] = ['quality', 'safety', 'measurement'];
const PLACES = [
  { username: 'owner', projectId: 1001 },
  { username: 'owner', projectId: 1002 },
  { username: 'supervisor', projectId: 1001 },
];
const WRITTEN = [QC_STATE_Q_NEW_SAVE, QC_STATE_Q_NEW_SUBMIT, QC_STATE_Q_EDIT_SAVE, QC_STATE_Q_EDIT_SUBMIT];
const PAGE = '<html><body>Welcome to our WLAN</body></html>';
const FAULTS = [
  { drop: true },
  { drop: true, afterStore: true },
  { status: 504, body: PAGE, afterStore: true },
  { status: 500 },
  { status: 500, afterStore: true },
  ...[200, 403, 404, 502, 511].flatMap(status => [
    { status, body: PAGE },
    { status, body: PAGE, afterStore: true },
  ]),
  { status: 400, body: { message: '参数错误' }, isRule: true },
  { status: 401 },
  { delayMs: 30 },
  { delayMs: 30, afterStore: true },
];
const WRITES = ['POST', 'PUT', 'PATCH', 'DELETE'];
const PATHS = ['/', ...KINDS.map(kind => `/${kind}`), '/vk-business', '/tolvex/attachment', '/trell'];

const openCheck: OpenCheck = () => {
  const attempt = new Attempt();
  return (id, record, current) => sendCheck(id, record, current, attempt);
};

class Round {
  private readonly dice: Dice;
  private readonly phone = new Phone(server);
  private readonly bills: BillWork[] = [];
  private readonly steps: StepWork[] = [];
  private readonly reviews: ReviewWork[] = [];
  private readonly forms: FormWork[] = [];
  private readonly faults: string[] = [];
  private readonly story: string[] = [];
  private place = PLACES[0];
  /** On most days a user does one thing over and over, which is how faults meet. */
  private readonly kinds: readonly BillName[];
  private readonly works: readonly (() => Promise<void>)[];

  constructor(private readonly seed: number) {
    this.dice = dice(seed);
    app.isDead = () => this.phone.isDead;
    this.kinds = this.dice.happens(60) ? [this.dice.pick(KINDS)] : KINDS;
    const works = [() => this.actOnBill(), () => this.actOnStep(), () => this.actOnForm()];
    this.works = this.dice.happens(60) ? [this.dice.pick(works)] : works;
  }

  private async enter(place = this.place): Promise<void> {
    this.place = place;
    await this.phone.enter(place.username, place.projectId);
  }

  private async prepare(): Promise<void> {
    await emptyDevice();
    await server.control('reset', {});
    const isPlain = !!process.env.PLAIN;
    await server.control('settings', { ignoresRepeatKeys: this.dice.happens(50), isPlain });
    for (const place of PLACES) {
      await this.enter(place);
      const { data } = await getInspectionFormProcedureItems(place.projectId);
      await new InspectionFormCache().saveInspectionFormProcedureItems(place.projectId, data ?? []);
    }
    await this.enter(PLACES[0]);
    for (const kind of KINDS) {
      const body = {
        description: '步骤',
        isOk: false,
        needRectification: true,
        responsibleUserId: 504,
        lastRectificationDate: Date.now() + 86_400_000,
      };
      const sent = kind === 'measurement' ? { baseInfo: { items: [{ itemId: 1 }] }, stateInfo: body } : body;
      const { id } = await server.ask('owner', 'POST', `/${kind}/1001/${kind}Inspection/commit`, sent);
      this.steps.push(new StepWork(kind, id, `${kind}${this.seed}`, 1001));
    }
    for (const part of ['a', 'b', 'c']) this.reviews.push(new ReviewWork(`item${this.seed}${part}`, 1001));
    for (const review of this.reviews) await review.prepare(server);
  }

  private lastWork: unknown;

  /** Mostly the user goes on with what he did last. */
  private pick<Work>(works: Work[]): Work {
    const last = works.find(work => work === this.lastWork);
    const picked = last && this.dice.happens(60) ? last : this.dice.pick(works);
    this.lastWork = picked;
    return picked;
  }

  private isHere = ({ projectId, username = 'owner' }: { projectId: Id; username?: string }) =>
    projectId === this.place.projectId && username === this.place.username;

  private async actOnBill(): Promise<void> {
    const here = this.bills.filter(bill => this.isHere(bill) && !bill.isOver && !bill.isOneOfMany);
    let bill = here.length > 0 && this.dice.happens(75) ? this.pick(here) : null;
    if (!bill) {
      const { projectId, username } = this.place;
      const marker = `墙面${this.seed}/${this.bills.length}`;
      const firstWords = this.dice.happens(50) ? `同样的${this.seed}${username}` : undefined;
      bill = new BillWork(this.dice.pick(this.kinds), marker, projectId, username, firstWords);
      this.bills.push(bill);
      this.lastWork = bill;
    }
    const failure = this.dice.happens(50) && (await this.findFailure(bill));
    const store = billSources[bill.kind].openStore();
    if (failure && this.dice.happens(25)) return bill.giveUp(failure, store);
    if (failure && WRITTEN.includes(failure.qcState ?? '')) await bill.correct(failure, store);
    else if (!bill.page || this.dice.happens(15)) {
      const seen = await bill.open().catch(() => null);
      const known = bill.lastDeeds.map(({ text }) => text);
      if (seen !== null && bill.isCertain && !known.includes(seen) && !(await this.findFailure(bill)))
        this.faults.push(`a page shows old words (${seen}): ${JSON.stringify(bill.deeds)}`);
    }
    if (this.dice.happens(12)) await bill.delete();
    else
      await bill.write(this.dice.happens(60) ? 'save' : 'submit', this.dice.roll(3), this.dice.happens(30));
    this.story.push(`${bill.kind} ${bill.page?.id} ${JSON.stringify(bill.deeds.at(-1))}`);
  }

  private async actOnStep(): Promise<void> {
    if (!this.isHere(this.steps[0])) return;
    const steps = this.steps.filter(({ kind }) => this.kinds.includes(kind));
    const reviews = this.kinds.includes('measurement') ? this.reviews : [];
    await this.pick<StepWork | ReviewWork>([...steps, ...reviews]).act(this.dice);
  }

  /** The user goes on while it sends. */
  private async replay(): Promise<void> {
    const { dice, phone } = this;
    const isSlow = dice.happens(40);
    const fault = isSlow ? { delayMs: 60, afterStore: dice.happens(50) } : dice.pick(FAULTS);
    if (isSlow || dice.happens(50)) await this.plan({ method: dice.pick(WRITES), ...fault });
    const run = phone.replay();
    if (isSlow) {
      await new Promise(done => setTimeout(done, dice.roll(40)));
      await dice.pick(this.works)();
    } else if (dice.happens(50)) await run;
  }

  private async plan(fault: object): Promise<void> {
    const planned = { path: this.dice.pick(PATHS), times: 1 + this.dice.roll(3), ...fault };
    this.story.push(JSON.stringify(planned));
    await server.control('faults', planned);
  }

  private async actOnForm(): Promise<void> {
    if (this.place.username !== 'owner') return;
    const here = this.forms.filter(form => this.isHere(form) && form.isOpen);
    const form = here.length > 0 && this.dice.happens(75) ? this.pick(here) : null;
    if (form) {
      await (this.dice.happens(15) ? form.delete() : form.check(this.dice.happens(60)));
      this.story.push(`form ${form.id} ${form.made} ${form.deleted} ${JSON.stringify(form.checks.at(-1))}`);
      return;
    }
    const marker = `底板${this.seed}/${this.forms.length}`;
    const added = new FormWork(marker, this.place.projectId, openCheck);
    this.forms.push(added);
    await added.make();
  }

  private async act(): Promise<void> {
    const { dice, phone } = this;
    const chance = dice.roll(100);
    if (chance < 58) return dice.pick(this.works)();
    if (chance < 68) return phone.setOnline(dice.happens(30));
    if (chance < 84) return this.replay();
    if (chance < 92) return this.plan(dice.pick(FAULTS));
    if (chance < 94) return this.enter(dice.pick(PLACES));
    phone.dieIn(1 + dice.roll(60));
  }

  private async restart(): Promise<void> {
    this.story.push('restart');
    await this.phone.restart();
    // Some forms come back.
    for (const work of [...this.bills, ...this.steps, ...this.reviews])
      if (this.dice.happens(60)) work.close();
    for (const bill of this.bills) bill.comeBack();
    for (const form of this.forms) form.close();
  }

  /** Signal everywhere, and time enough. */
  private async heal(): Promise<void> {
    await this.restart();
    await server.control('faults', []);
    for (const [index, place] of PLACES.entries()) {
      await this.enter(place);
      this.phone.setOnline(true);
      const waiting = await new SyncRecordTable().getRecordsByState(SYNC_WAITING);
      if (waiting.length > 0 && PLACES[index - 1]?.username === place.username)
        this.faults.push(`not sent from another project: ${JSON.stringify(waiting)}`);
      for (let runs = 0; runs < 4; runs += 1) await this.phone.replay();
      for (const bill of this.bills.filter(this.isHere)) bill.isSentAgain = !!(await this.findFailure(bill));
      for (const record of await new SyncRecordTable().getRecordsByState(SYNC_FAILED)) {
        if (!record.showSubmit) continue;
        const form = this.forms.find(({ marker }) => record.title?.endsWith(marker));
        if (form && record.segmentId === DELETED_SEGMENT) form.isDeletedAgain = true;
        await new OfflineSyncManager().sync(record);
      }
      await this.phone.replay();
    }
    await this.phone.rest();
  }

  private async findFailure({ kind, marker }: BillWork): Promise<SyncTaskRecord | undefined> {
    const { syncType, openStore } = billSources[kind];
    for (const record of await new SyncRecordTable().getRecordsByState(SYNC_FAILED)) {
      if (record.type !== syncType) continue;
      const detail = await openStore().getDetail(record.id);
      if (JSON.stringify(detail ?? '').includes(marker)) return record;
    }
    return undefined;
  }

  private async checkBill(bill: BillWork, all: InspectionDetail[]): Promise<void> {
    const told = `${bill.kind} ${JSON.stringify(bill.deeds)}`;
    const found = all.map(bill.read, bill).filter(({ text }) => text.startsWith(`${bill.marker} `));
    if (found.length > 1) return void this.faults.push(`a bill is there ${found.length} times: ${told}`);
    const failure = await this.findFailure(bill);
    if (failure) {
      const { text } = bill.read(await billSources[bill.kind].openStore().getDetail(failure.id));
      const isKept = bill.lastDeeds.some(
        ({ kind, text: last }) => kind === 'delete' || [text, found[0]?.text].includes(last),
      );
      this.story.push(`failed: ${failure.errMsg}`);
      if (!isKept) this.faults.push(`refused words are lost (${text}): ${told}`);
      return;
    }
    const last = bill.lastDeeds;
    if (found.length === 0) {
      if (bill.isCertain && last.every(({ kind, text }) => kind !== 'delete' && text !== bill.firstWords))
        this.faults.push(`a bill is lost: ${told}`);
      return;
    }
    const [{ text, photos }] = found;
    if (!last.some(deed => deed.text === text))
      return void this.faults.push(`old words win (${text}): ${told}`);
    // A page that was opened offline may not know what has arrived without an answer; that stays beside its own.
    const arrived = bill.deeds.flatMap(deed => (deed.outcome === 'unknown' ? deed.photos : []));
    const isKept = (deed: Deed) => {
      const isOwn = (name: string) => deed.photos.includes(name) || !arrived.includes(name);
      return [...deed.photos].sort().join() === photos.split(',').filter(isOwn).join();
    };
    if (!last.some(deed => deed.text === text && isKept(deed)))
      this.faults.push(`photos are lost (${photos}): ${told}`);
  }

  /** Bills with the same words can only be counted. */
  private async checkEqual(kind: BillName, all: InspectionDetail[]): Promise<void> {
    const equal = this.bills.filter(bill => bill.kind === kind && this.isHere(bill) && bill.firstWords);
    if (equal.length === 0) return;
    const texts = all.map(equal[0].read, equal[0]).map(({ text }) => text);
    const left = equal.filter(({ marker }) => !texts.some(text => text.startsWith(`${marker} `)));
    const isFirst = ({ text }: { text: string }) => text === equal[0].firstWords;
    const { failed, undeleted } = await this.countFailed(kind);
    let most = undeleted;
    let least = -failed;
    for (const bill of left) {
      const isTold = !!(await this.findFailure(bill));
      if (isTold || bill.lastDeeds.some(isFirst)) most += 1;
      if (!isTold && bill.isCertain && bill.lastDeeds.every(isFirst)) least += 1;
    }
    const count = texts.filter(text => text === equal[0].firstWords).length;
    if (count >= least && count <= most) return;
    const told = equal.map(({ deeds }) => JSON.stringify(deeds)).join('\n');
    this.faults.push(`of equal bills there are ${count}, not ${least} to ${most}: ${kind} ${told}`);
  }

  /** The equal bills of which this device has told a failure, and those among them whose deletion was refused. */
  private async countFailed(kind: BillName): Promise<{ failed: number; undeleted: number }> {
    const { syncType, openStore } = billSources[kind];
    const told: SyncTaskRecord[] = [];
    for (const record of await new SyncRecordTable().getRecordsByState(SYNC_FAILED)) {
      const text = record.type === syncType ? JSON.stringify(await openStore().getDetail(record.id)) : '';
      if (text.includes(`同样的${this.seed}`)) told.push(record);
    }
    const undeleted = told.filter(({ qcState }) => qcState === QC_STATE_Q_DELETE);
    return { failed: told.length, undeleted: undeleted.length };
  }

  private async check(): Promise<void> {
    for (const place of PLACES) {
      await this.enter(place);
      const { projectId } = place;
      const entries = await new SyncRecordTable().getAllRecords();
      const waiting = entries.filter(({ state }) => state === SYNC_WAITING);
      if (waiting.length > 0) this.faults.push(`never sent: ${JSON.stringify(waiting)}`);
      for (const kind of KINDS) {
        const path = `/${kind}/${projectId}/${kind}Inventory`;
        const { content } = await server.ask('owner', 'GET', `${path}/all?page=0&size=500`);
        const all = content.map((inspectionInfo: object) => ({ inspectionInfo }));
        for (const bill of this.bills)
          if (bill.kind === kind && this.isHere(bill)) await this.checkBill(bill, all);
        await this.checkEqual(kind, all);
        for (const step of this.steps) {
          if (step.kind !== kind || !this.isHere(step)) continue;
          const detail = await server.ask('owner', 'GET', `${path}/${step.billId}/detail`);
          const failure = entries.find(
            ({ id, type, state }) =>
              state === SYNC_FAILED &&
              type === billSources[kind].syncType &&
              String(id) === String(step.billId),
          );
          this.faults.push(...step.findFaults(detail, failure?.errMsg));
        }
      }
      for (const review of this.reviews.filter(this.isHere)) {
        const failure = entries.find(
          ({ id, state }) => state === SYNC_FAILED && String(id) === String(review.billId),
        );
        this.faults.push(...(await review.findFaults(server, failure?.errMsg)));
      }
      const all = await server.ask('owner', 'GET', `/vk-business/${projectId}/inspectionForms`);
      for (const form of this.forms.filter(this.isHere)) {
        const failure = entries.find(
          ({ title, state }) => state === SYNC_FAILED && title?.endsWith(form.marker),
        );
        this.faults.push(...form.findFaults(all, failure?.errMsg));
      }
    }
  }

  private async tellRequests(): Promise<void> {
    for (const place of PLACES) {
      await this.enter(place);
      for (const entry of await new SyncRecordTable().getAllRecords()) this.story.push(JSON.stringify(entry));
    }
    for (const { method, path, body, status } of await server.control('log'))
      if (method !== 'GET') this.story.push(`${method} ${path} ${status} ${JSON.stringify(body)}`);
  }

  async play(): Promise<string[]> {
    await this.prepare();
    for (let acts = 0; acts < 40; acts += 1) {
      await this.act().catch(error => {
        if (!this.phone.isDead) throw error;
      });
      if (this.phone.isDead) await this.restart();
      if (!storage.isLogin()) await this.enter();
    }
    await this.heal();
    await this.check();
    // Not every fault comes again with its seed: some need a busy machine.
    if (ROUNDS === 1 || this.faults.length > 0) {
      await this.tellRequests();
      process.stdout.write(`${this.story.join('\n')}\n`);
    }
    jest.restoreAllMocks();
    return this.faults;
  }
}

const FIRST = Number(process.env.SEED ?? Date.now() % 1_000_000);
/** A few with every test run; `npm run chaos` plays many. */
const ROUNDS = Number(process.env.ROUNDS ?? 5);

beforeEach(() => {
  platform.os = 'android';
  setNetworkState({ type: 'wifi', isConnected: true });
});

it(`loses, doubles and misreports nothing (SEED=${FIRST})`, async () => {
  const faults: string[] = [];
  for (let seed = FIRST; seed < FIRST + ROUNDS; seed += 1) {
    const found = await new Round(seed).play();
    if (found.length > 0) faults.push(`SEED=${seed}: ${found.join('\n')}`);
  }
  expect(faults).toEqual([]);
}, 3_600_000);
