import type { Id, ReviewBody, WrittenBill } from '@/core/billTypes';
import type { Answer } from '@/core/http';
import type { MeasurementBody, MeasurementInfo, MeasurementReviewBody } from '@/core/measurementTypes';
import { QC_STATE_REVIEW_EDIT_SAVE, QC_STATE_REVIEW_NEW_SAVE } from '@/framework/constants';
import { BillOfflineStore, type NewChange } from './BillOfflineStore';
import { type BillValue, toBillRow } from './BillValue';
import type { StepChange } from './billChanges';
import { setQualified, toMeasurementRow } from './measurementChanges';
import { isSameVerdict, mergeItems, toParts } from './measurementMerges';
import { MEASUREMENT_BILLS } from './StoredKind';

/** Beside what all bills have, a measurement is reviewed step by step and can be set qualified by hand. */
export class MeasurementOfflineStore extends BillOfflineStore {
  constructor() {
    super(MEASUREMENT_BILLS);
  }

  protected override write(change: NewChange, repeatKey?: string) {
    return super.write({ ...change, bill: toParts(change.bill) }, repeatKey);
  }

  protected override step(change: StepChange, repeatKey?: string) {
    return super.step(
      { ...change, body: toParts(change.body as MeasurementReviewBody) as ReviewBody },
      repeatKey,
    );
  }

  createSaveReview(projectId: Id, body: ReviewBody, repeatKey?: string) {
    return this.saveReview(QC_STATE_REVIEW_NEW_SAVE, projectId, body, undefined, repeatKey);
  }

  editSaveReview(projectId: Id, reviewId: Id, body: ReviewBody) {
    return this.saveReview(QC_STATE_REVIEW_EDIT_SAVE, projectId, body, reviewId);
  }

  private async saveReview(
    qcState: string,
    projectId: Id,
    body: ReviewBody,
    stepId?: Id,
    repeatKey?: string,
  ): Promise<Answer<WrittenBill>> {
    await this.step({ projectId, stepId, body, billType: '复查', qcState }, repeatKey);
    // The page takes this id for that of the review, which only the server gives.
    return { data: { id: stepId ?? 0 } };
  }

  /** The review that the server has begun with work from here, as long as the bill was not read anew. */
  async findBegunReview(billId: Id): Promise<Id | undefined> {
    const value = await this.getValueInfoById(billId);
    return value?.item.qcState === QC_STATE_REVIEW_EDIT_SAVE ? value.reviewInfo?.data?.id : undefined;
  }

  /**
   * For a bill that was submitted here and waits: lays what was measured of it under what the server has by now.
   * Answers whether it comes to the same as its user has seen.
   */
  takeNewest(id: Id, newest: MeasurementInfo): Promise<boolean> {
    return this.database.transaction(async ({ bills }) => {
      const row = await bills.queryRow(id);
      const value: BillValue | null = row && JSON.parse(row.value);
      const { records, stateInfo } = (value?.submitInfo?.props ?? {}) as MeasurementBody;
      if (!value || !stateInfo || !newest.items?.length) return true;
      const seen: MeasurementInfo = value.detail.data.inspectionInfo ?? {};
      const items = mergeItems(newest.items, records);
      const isOk = items.every(item => item.isOk);
      if (isOk === stateInfo.isOk && isSameVerdict(items, seen.items)) return true;
      const inspectionInfo = { ...seen, items, isOk };
      const detail = { ...value.detail, data: { ...value.detail.data, inspectionInfo } };
      await bills.updateData(
        toBillRow(this.kind, { ...value, item: toMeasurementRow(inspectionInfo), detail }),
      );
      return false;
    });
  }

  async qualifiedMeasurementInspection(projectId: Id, id: Id): Promise<Answer<WrittenBill>> {
    await this.change(id, (known, now) => setQualified(known, projectId, this.author, now));
    return { data: { id } };
  }
}
