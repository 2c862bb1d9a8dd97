/*
 * Plays a user who measures the items of one review, saves them singly and at some point submits
 * it, and then checks what the server has kept. The bill is prepared on the server first, since
 * every later request needs its ids. Each try is noted with its own text and outcome, and the
 * final check compares these notes with the review that the server shows.
 */
import type { Id } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import type { MeasurementInfo, MeasurementItemRecord } from '@/core/measurementTypes';
import type { TestServer } from '../../../../server/testServer';
import {
  editSaveMeasurementReview,
  editSubmitMeasurementReview,
  measurementBills,
} from '../../measurementService';
import { attempt, type Outcome, readValue, toValue } from './BillWork';
import type { Dice } from './dice';

const ITEMS = [1, 2, 3];

interface Measured {
  itemId: number;
  text: string;
  outcome: Outcome;
}

interface ReviewPage {
  /**
   * Stays the same for all tries from one page, so that a repeated creation can be recognised; a
   * newly loaded page gets another.
   */
  repeatKey: string;
  /**
   * 0 as long as no review is known; the next save then creates one.
   */
  reviewId: Id;
  isBegun: boolean;
  records: MeasurementItemRecord[];
}

/** The review of one measurement, of which the items are measured and kept one by one. */
export class ReviewWork {
  private readonly measured: Measured[] = [];
  private page: ReviewPage | null = null;
  private pages = 0;
  /**
   * 'refused' also stands for not yet tried: in both cases the user may go on measuring.
   */
  private submitted: Outcome = 'refused';
  billId: Id = 0;
  private rectificationId: Id = 0;

  constructor(
    private readonly marker: string,
    readonly projectId: Id,
  ) {}

  /**
   * Must come before the first act. The rectification is made second because it carries the id
   * that the inspection was answered.
   */
  async prepare(server: TestServer): Promise<void> {
    const ask = (name: string, body: object) =>
      server.ask('owner', 'POST', `/measurement/${this.projectId}/measurement${name}/commit`, body);
    const stateInfo = {
      description: this.marker,
      isOk: false,
      needRectification: true,
      responsibleUserId: 504,
      lastRectificationDate: Date.now() + 86_400_000,
    };
    const items = ITEMS.map(itemId => ({ itemId, isOk: false }));
    this.billId = (await ask('Inspection', { baseInfo: { items }, stateInfo })).id;
    const repair = { inspectionId: this.billId, flawId: this.billId, description: '已修补' };
    this.rectificationId = (await ask('Rectification', repair)).id;
  }

  /** The app has died, and its open forms with it. */
  close(): void {
    this.page = null;
  }

  private async load(): Promise<void> {
    const { projectId, billId } = this;
    const staged = (await measurementBills.getReviewInfo(projectId, billId))?.data;
    const detail = await measurementBills.getDetail(projectId, billId);
    if (!detail) return;
    measurementBills.keepCopy(detail);
    this.pages += 1;
    // Values from a staged review go before those of the bill, so a reopened page goes on from
    // what was last kept.
    const { items } = (staged ?? detail.inspectionInfo) as MeasurementInfo;
    this.page = {
      repeatKey: `${this.marker} ${this.pages}`,
      reviewId: staged?.id ?? 0,
      isBegun: false,
      records: (items ?? []).map(({ itemId, designValues }) => ({ itemId, designValues, isOk: false })),
    };
  }

  private async submit({ records, reviewId, repeatKey }: ReviewPage): Promise<void> {
    const stateInfo = {
      inspectionId: this.billId,
      rectificationId: this.rectificationId,
      description: this.marker,
      isOk: false,
      needRectification: false,
      status: 'notAccepted',
    };
    this.submitted = 'unknown';
    this.submitted = await attempt(() =>
      editSubmitMeasurementReview(this.projectId, reviewId, { stateInfo, records }, repeatKey),
    );
  }

  /** The user measures one item and keeps it as the page does, or hands the review in. */
  async act(dice: Dice): Promise<void> {
    // After an unknown outcome the review may already be submitted, so nothing more is written
    // then either.
    if (this.submitted !== 'refused') return;
    if (!this.page || dice.happens(25)) {
      this.page = null;
      await this.load().catch(() => undefined);
    }
    const { page, projectId } = this;
    if (!page) return;
    if (dice.happens(15)) return this.submit(page);
    const itemId = dice.pick(ITEMS);
    // The number of earlier tries makes each text unique, so a value found later points to exactly
    // one try.
    const text = `${this.marker} ${this.measured.length}`;
    const record = { itemId, ...toValue(text), isOk: false };
    const measured: Measured = { itemId, text, outcome: 'unknown' };
    this.measured.push(measured);
    const baseInfo = { inspectionId: this.billId, rectificationId: this.rectificationId };
    const records = page.records.map(known => (isSameId(known.itemId, itemId) ? record : known));
    const save = async (id: Id | null, sent: MeasurementItemRecord[]) =>
      (await editSaveMeasurementReview(projectId, id, { baseInfo, records: sent }, page.repeatKey)).data.id;
    measured.outcome = await attempt(async () => {
      // With a known review only the changed item is sent; a creation sends all of them.
      if (Number(page.reviewId)) return void (await save(page.reviewId, [record]));
      const isRepeated = page.isBegun;
      // Set before the request, because its answer may get lost although the review was made.
      page.isBegun = true;
      page.reviewId = await save(null, records);
      // A repeated creation may be answered with the review of the first try, which lacks the new
      // value. Sending the item once more under that id brings it in.
      if (isRepeated && page.reviewId) await save(page.reviewId, [record]);
    });
    // Only a confirmed value enters the page; after a lost answer the page keeps the former one.
    if (measured.outcome === 'done') page.records = records;
  }

  /** Of each item the last value that was kept must be in the review, or a later one of which nobody knows. */
  async findFaults(server: TestServer, failure: string | undefined): Promise<string[]> {
    // Without one confirmed outcome, or with a failure reported, nothing can be demanded of the
    // server.
    const isKept = [this.submitted, ...this.measured.map(({ outcome }) => outcome)].includes('done');
    if (failure || !isKept) return [];
    const root = `/measurement/${this.projectId}/measurement`;
    const staged = await server.ask('owner', 'GET', `${root}Reviews/staged?inspectionId=${this.billId}`);
    const { progressInfos } = await server.ask('owner', 'GET', `${root}Inventory/${this.billId}/detail`);
    // The first entry is left out; of the others there may be at most one.
    const [review, ...others] = progressInfos.slice(1);
    const told = `${this.submitted} ${JSON.stringify(this.measured)}`;
    if (others.length > 0) return [`a review is there ${others.length + 1} times: ${told}`];
    if (!review && this.submitted === 'done') return [`a submitted review is lost: ${told}`];
    const { items = [] } = review ?? staged ?? {};
    return ITEMS.flatMap(itemId => {
      const tries = this.measured.filter(one => one.itemId === itemId && one.outcome !== 'refused');
      // Begins with the last confirmed try and takes in the unknown ones after it. With done "m
      // 0", refused "m 1" and unknown "m 2", either "m 0" or "m 2" may be found.
      const last = tries.slice(
        Math.max(
          tries.findLastIndex(({ outcome }) => outcome === 'done'),
          0,
        ),
      );
      // Without a confirmed try the slice begins with an unknown one or is empty, and any value is
      // accepted.
      if (last[0]?.outcome !== 'done') return [];
      const found = readValue(items.find((item: MeasurementItemRecord) => isSameId(item.itemId, itemId)));
      return last.some(({ text }) => text === found)
        ? []
        : [`item ${itemId} of a review has old words (${found}): ${told}`];
    });
  }
}
