import type { BillName, Id, InspectionDetail, StepType } from '@/core/billTypes';
import type { MeasurementReviewBody } from '@/core/measurementTypes';
import { storage } from '@/core/storage';
import { QC_STATE_DELAYED, QC_STATE_UNRECTIFIED, QC_STATE_UNREVIEWED } from '@/framework/constants';
import { editSaveMeasurementReview, editSubmitMeasurementReview } from '../../measurementService';
import { attempt, namesOf, type Outcome, photoOf, SERVICES, sendable, toValue } from './BillWork';
import type { Dice } from './dice';

interface StepDeed {
  text: string;
  photo: string;
  outcome: Outcome;
  isOnline: boolean;
}

/** A rectification or a review on its page, with all tries to send it. */
interface StepPage {
  type: StepType;
  repeatKey: string;
  detail: InspectionDetail;
  tries: StepDeed[];
}

/** One bill that goes to and fro between rectification and review. */
export class StepWork {
  readonly pages: StepPage[] = [];
  private open: StepPage | null = null;

  constructor(
    readonly kind: BillName,
    readonly billId: Id,
    readonly marker: string,
    readonly projectId: Id,
  ) {}

  /** The user opens the bill; the next step, if it waits for one, stays open until it is sent or given up. */
  private async load(): Promise<void> {
    const service = SERVICES[this.kind];
    const detail = await service.getDetail(this.projectId, this.billId);
    const { qcState = '' } = detail?.inspectionInfo ?? {};
    if (!detail) return;
    service.keepCopy(detail);
    const isRepair = [QC_STATE_UNRECTIFIED, QC_STATE_DELAYED].includes(qcState);
    if (!isRepair && qcState !== QC_STATE_UNREVIEWED) return;
    const repeatKey = `${this.marker} ${this.pages.length}`;
    this.open = { type: isRepair ? '整改' : '复查', repeatKey, detail, tries: [] };
    this.pages.push(this.open);
  }

  /** The app has died, and its open forms with it. */
  close(): void {
    this.open = null;
  }

  async act(dice: Dice): Promise<void> {
    if (!this.open || dice.happens(30)) {
      this.open = null;
      await this.load().catch(() => undefined);
    }
    const page = this.open;
    if (!page) return;
    const last = page.tries.at(-1);
    const isSame = last && dice.happens(50);
    const text = isSame ? last.text : `${page.type}${page.repeatKey} ${page.tries.length}`;
    const photo = isSame ? last.photo : `${page.repeatKey}-${page.tries.length}.jpg`;
    const deed: StepDeed = { text, photo, outcome: 'unknown', isOnline: storage.getOfflineState() ?? true };
    page.tries.push(deed);
    const isClosed = dice.happens(40);
    deed.outcome = await attempt(() => this.send(page, deed, isClosed, dice.happens(50)));
    if (deed.outcome !== 'unknown') this.open = null;
  }

  private async send(page: StepPage, { text, photo }: StepDeed, isClosed: boolean, isBegun: boolean) {
    const { kind, projectId, billId: inspectionId } = this;
    const files = await sendable([await photoOf(photo)]);
    const body = { inspectionId, description: text, files };
    const lastStep = page.detail.progressInfos?.at(-1)?.id;
    if (page.type === '整改') {
      const repair = { ...body, flawId: lastStep ?? inspectionId };
      return SERVICES[kind].createSubmitRepair(projectId, repair, page.repeatKey);
    }
    const status = isClosed ? 'closed' : 'notAccepted';
    const result = { status, rectificationId: lastStep, lastRectificationDate: Date.now() + 86_400_000 };
    if (kind !== 'measurement')
      return SERVICES[kind].createSubmitReview(projectId, { ...body, ...result }, page.repeatKey);
    const records = [{ itemId: 1, isOk: isClosed, ...toValue(text) }];
    const baseInfo = { inspectionId, rectificationId: lastStep };
    const begun = isBegun
      ? await editSaveMeasurementReview(projectId, 0, { baseInfo, records }, page.repeatKey)
      : null;
    const stateInfo = { ...result, ...body, isOk: isClosed, needRectification: !isClosed };
    const review = { stateInfo, records } as MeasurementReviewBody;
    return editSubmitMeasurementReview(projectId, begun?.data.id, review, `${page.repeatKey}-end`);
  }

  /** What is wrong with the steps that the server has, given whether this device has told of a failure. */
  findFaults(detail: InspectionDetail, failure: string | undefined): string[] {
    const steps = detail.progressInfos ?? [];
    return this.pages.flatMap(({ tries }) => {
      const texts = new Set(tries.map(({ text }) => text));
      const found = steps.filter(({ description = '' }) => texts.has(description));
      const last = tries.at(-1);
      if (!last) return [];
      const told = JSON.stringify(tries);
      if (found.length > 1) return [`a step is there ${found.length} times: ${told}`];
      const [step] = found;
      if (!step) {
        return last.outcome === 'done' && !failure ? [`a step is lost: ${told}`] : [];
      }
      if (namesOf(step.files) !== tries.find(({ text }) => text === step.description)?.photo)
        return [`a step has lost its photo: ${told}`];
      const isTold = last.outcome !== 'done' || last.isOnline || !!failure;
      return step.description === last.text || isTold
        ? []
        : [`a step has old words (${step.description}): ${told}`];
    });
  }
}
