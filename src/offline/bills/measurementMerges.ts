import type { InspectionDetail } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import type {
  MeasurementBody,
  MeasurementInfo,
  MeasurementItemRecord,
  MeasurementProgressInfo,
  MeasurementReviewBody,
  MeasurementStateInfo,
} from '@/core/measurementTypes';

type Records = MeasurementItemRecord[];

const findFor = ({ itemId }: MeasurementItemRecord, records: Records) =>
  records.find(record => isSameId(record.itemId, itemId));

/** The items of a bill with what was measured of them. A bill that names its items takes in no others. */
export const mergeItems = (items?: Records | null, records?: Records | null): Records =>
  items?.length ? items.map(item => ({ ...item, ...findFor(item, records ?? []) })) : (records ?? []);

/** The items of a bill with what its last review has found: the bill may go on naming what was measured first. */
export const newestItems = ({ inspectionInfo, progressInfos }: InspectionDetail): Records => {
  const { items }: MeasurementInfo = inspectionInfo ?? {};
  const reviewed = ((progressInfos ?? []) as MeasurementProgressInfo[]).flatMap(step => step.items ?? []);
  return (items ?? []).map(item => {
    const last = reviewed.findLast(({ itemId }) => isSameId(itemId, item.itemId));
    if (!last) return item;
    const { isOk, files, designValues, measurementRecords } = last;
    return { ...item, isOk, files, designValues: designValues ?? item.designValues, measurementRecords };
  });
};

/** Whether each item has the same result; some servers leave out that there is none. */
export const isSameVerdict = (items: Records, others?: Records | null): boolean =>
  items.every(item => (item.isOk ?? null) === (findFor(item, others ?? [])?.isOk ?? null));

/** What is still to be sent: all that was measured since the server last heard, each item in its last state. */
export const mergeUnsent = (unsent: Records = [], records: Records = []): Records => [
  ...unsent.map(record => ({ ...record, ...findFor(record, records) })),
  ...records.filter(record => !findFor(record, unsent)),
];

/** The items of a review that is kept for later. An item that was measured again is a new one. */
export const replaceItems = (items: Records | null | undefined, records: Records = []): Records =>
  items?.length ? items.map(item => findFor(item, records) ?? item) : records;

/**
 * Some forms put the records beside the result, others into it. Work that waits here counts whatever happens until
 * it is sent.
 */
export const toParts = ({
  stateInfo,
  records,
  basedOn: _state,
  ...body
}: MeasurementReviewBody): MeasurementReviewBody => {
  const { records: inside, ...result } = stateInfo ?? {};
  return {
    ...body,
    ...(stateInfo && { stateInfo: result }),
    ...((records ?? inside) && { records: records ?? inside }),
  };
};

export const rectificationIdOf = ({ baseInfo, stateInfo }: MeasurementReviewBody) =>
  baseInfo?.rectificationId || stateInfo?.rectificationId;

const mergeResults = (
  unsent: MeasurementBody,
  { stateInfo }: MeasurementBody,
): MeasurementStateInfo | undefined => {
  if (!stateInfo) return unsent.stateInfo;
  const rectificationId = rectificationIdOf(unsent);
  return rectificationId ? { ...stateInfo, rectificationId } : stateInfo;
};

/** One body for several changes of a bill, since only the last one is sent. */
export const mergeBodies = (unsent: MeasurementBody | undefined, body: MeasurementBody): MeasurementBody =>
  unsent
    ? {
        ...unsent,
        ...body,
        baseInfo: body.baseInfo ?? unsent.baseInfo,
        stateInfo: mergeResults(unsent, body),
        records: mergeUnsent(unsent.records, body.records),
      }
    : body;
