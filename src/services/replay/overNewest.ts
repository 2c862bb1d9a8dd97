import type { BillBody, BillFile } from '@/core/billTypes';
import { isSame } from '@/core/isSame';
import { isSameId } from '@/core/isSameId';
import { layOver } from '@/core/layOver';
import type {
  MeasurementBaseInfo,
  MeasurementBody,
  MeasurementInfo,
  MeasurementItemRecord,
  MeasurementStateInfo,
} from '@/core/measurementTypes';
import { writtenFieldsOf } from '@/offline/bills/billChanges';
import { toReference } from '../photos';

/** The draft from which its user has gone on: with what tries without an answer have left on the server. */
export const withArrived = (begin: BillBody, tried: BillBody[], newest: BillBody) => {
  const arrived = tried.flatMap(words =>
    Object.keys({ ...begin, ...words })
      .filter(field => isSame(words[field], newest[field], field))
      .map(field => [field, words[field]]),
  );
  const isThere = ({ objectId }: BillFile) => newest.files?.some(photo => photo.objectId === objectId);
  const photos = tried.flatMap(({ files }) => files ?? []).filter(isThere);
  const files = [...(begin.files ?? []), ...photos];
  return { ...begin, ...Object.fromEntries(arrived), files };
};

/** Fields that say something only together: a person of one unit is nobody beside another one. */
const JOINED = [
  /^(building|element|strovaFile|position)/,
  /^drawing/,
  /^(constructionCompany|responsibleUser)/,
  /^qualityCheckpoint/,
];
const partOf = (field: string) => JOINED.find(names => names.test(field)) ?? field;

/** Others may have gone on with a draft: what its user has not changed here stays as it is by now. */
export const withNewest = <Body extends BillBody>(body: Body, begin: BillBody, newest: BillBody): Body => {
  const isChanged = (field: string) => !isSame(body[field], begin[field], field);
  const changedParts = Object.keys(body).filter(isChanged).map(partOf);
  const untouched = Object.keys(writtenFieldsOf({ ...newest, ...body }))
    .filter(field => !isChanged(field) && !changedParts.includes(partOf(field)))
    .map(field => [field, newest[field]]);
  const files = layOver(body.files ?? [], begin.files ?? [], (newest.files ?? []).map(toReference));
  return { ...body, ...Object.fromEntries(untouched), files };
};

type Measurement = MeasurementBody & MeasurementInfo;

const photosOf = ({ itemId }: MeasurementItemRecord, { records = [], items }: Measurement) =>
  [...records, ...(items ?? [])].find(item => isSameId(item.itemId, itemId))?.files ?? [];

/** Where a bill measures what, and with whom. What was found is no part of it. */
const toPlace = (info: MeasurementBaseInfo): MeasurementBaseInfo => ({
  ...info,
  items: info.items?.map(({ itemId, itemName }) => ({ itemId, itemName })),
});

/** The same of a measurement, of which each try tells a part. */
export const withArrivedParts = (
  begin: Measurement,
  tried: MeasurementBody[],
  newest: MeasurementInfo,
): Measurement => {
  const results = tried.flatMap(({ stateInfo }): BillBody[] => (stateInfo ? [stateInfo] : []));
  const places = tried.flatMap(({ baseInfo }) => (baseInfo ? [toPlace(baseInfo)] : []));
  const baseInfo = withArrived(toPlace({ ...begin, ...begin.baseInfo }), places, toPlace(newest));
  const records = newest.items?.map(item => {
    const toItem = (bill: Measurement) => ({ files: photosOf(item, bill) });
    return { ...item, files: withArrived(toItem(begin), tried.map(toItem), toItem(newest)).files };
  });
  return {
    ...withArrived({ ...begin, ...begin.stateInfo }, results, newest),
    baseInfo,
    stateInfo: undefined,
    records,
  };
};

const RECTIFICATION = /^(needRectification|lastRectificationDate|constructionCompany|responsibleUser)/;

/** Items go with all their photos, and the result with who has to rectify it. */
export const withNewestParts = <Body extends MeasurementBody>(
  body: Body,
  begin: Measurement,
  newest: MeasurementInfo,
): Body => {
  const layItem = (record: MeasurementItemRecord) => {
    if (!record.files) return record;
    const others = photosOf(record, newest).map(toReference);
    return { ...record, files: layOver(record.files, photosOf(record, begin), others) };
  };
  const layResult = (result: MeasurementStateInfo) => {
    const fields = Object.keys(result).filter(field => RECTIFICATION.test(field));
    // Where nobody has chosen yet, forms say that no rectification is needed.
    const isChanged = (field: string) => !isSame(result[field] || null, begin[field] || null, field);
    if (result.isOk || fields.some(isChanged)) return result;
    return { ...result, ...Object.fromEntries(fields.map(field => [field, newest[field]])) };
  };
  const layPlace = (place: MeasurementBaseInfo) => {
    const laid = withNewest(place, begin.baseInfo ?? {}, toPlace(newest));
    // Servers don't answer all that they were told.
    const fields = Object.entries(place).map(([field, value]) => [
      field,
      field in newest ? laid[field] : value,
    ]);
    return Object.fromEntries(fields);
  };
  const { baseInfo, records, stateInfo } = body;
  return {
    ...body,
    ...(baseInfo && { baseInfo: layPlace(baseInfo) }),
    ...(records && { records: records.map(layItem) }),
    ...(stateInfo && { stateInfo: layResult(stateInfo) }),
  };
};
