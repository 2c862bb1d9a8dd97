/*
 * Reads and writes the epidemic records of a project: disinfections, stock movements,
 * temperatures, visitors and vehicles. Writing functions take a repeat key and pass it through
 * `repeatable`; lists turn their filters into a query and ask for one page. The stock goes through
 * `toOperations` and `saveOperations` in both directions, with the sign of the count telling them
 * apart. The lists and forms for persons and vehicles are made by `listRecords` and `addRecord`,
 * which differ only in path and filters.
 */
import { type Answer, requestJSON } from '@/core/http';
import { toQuery } from '@/core/toQuery';
import type { AttachmentRef, DictItem, Id, MembershipId, PageResult } from '@/core/types';
import { type PickedFile, toAttachmentRef, upLoadFiles } from './attachment';
import { requestList, requestPage, toList } from './requestList';
import { repeatable, sendJSON } from './sendJSON';
import { toPeriod } from './toPeriod';

export interface DisinfectionRecord {
  areaCode: string;
  areaName: string;
  location: string;
  disinfectTime: number;
  disinfectType: string;
  description: string;
  operatorId: Id;
  operatorName: string;
}

/** Days in milliseconds; the last one counts. */
export interface RecordFilter {
  startDate?: number;
  endDate?: number;
  areaCode?: string;
  supplyCode?: string;
  conditions?: string;
}

/** One movement of the stock; what is issued counts below zero. */
export interface SupplyOperation {
  /**
   * Missing before the operation is saved; `saveOperations` sees to it that a saved one has an id.
   */
  id?: Id;
  code: string;
  name: string;
  unit: string;
  /**
   * May be text from a form. An incoming count is sent as it was entered, an issued one as a
   * negative number.
   */
  operateCount: Id;
  operateTime: number;
  /**
   * Holds the id of the operator for goods that came in, and the id of the receiving company for
   * goods issued.
   */
  operateDeptId: Id;
  operateDeptName: string;
}

/**
 * A line of a form. `toOperations` renames its fields, so a new field here is not sent until it is
 * added there.
 */
export interface SupplyRow {
  suppliesCode: string;
  suppliesName: string;
  suppliesUnit: string;
  count: Id;
}

export interface InStockForm {
  rows?: SupplyRow[];
  date: number;
  userName: string;
  operatorId: Id;
}

export interface OutStockForm {
  rows?: SupplyRow[];
  date: number;
  outStockCompany: string;
  outStockCompanyId: Id;
}

export interface SupplyStock {
  name: string;
  unit: string;
  /** What is left. */
  inventory: number;
  /** What was issued; it counts below zero. */
  consume: number;
}

export interface TemperatureCheck {
  userId?: MembershipId;
  userName: string;
  idCardNum?: string;
  sex?: string;
  placeCode: string;
  placeName: string;
  temperature: Id;
  symptom?: unknown;
  symptomDescription?: string;
  segmentId?: Id;
  projectName?: string;
  biProjectId?: Id;
}

export interface Visitor {
  visitorName: string;
  visitDate: Id;
  idCardNum: string;
  phone: string;
  departurePlace: string;
  temperature: Id;
  contactHubei: unknown;
}

export interface Vehicle {
  plateNumber: string;
  driverName: string;
  phone: string;
  visitDate: Id;
}

/** Days as texts. Without `alert` the conspicuous and the others. */
export interface PersonFilter {
  page: number;
  size: number;
  startTime?: string;
  endTime?: string;
  placeCode?: string;
  /**
   * `false` and a missing value differ: the first asks for the inconspicuous only, the second for
   * both. Vehicle lists ignore it.
   */
  alert?: boolean | 0 | 1;
}

const recordsPath = (projectId: Id) => `/health/${projectId}/antiepidemic`;

export const getDisinfectionSterilizationAll = (
  projectId: Id,
  page = 0,
  size = 20,
  filter: RecordFilter = {},
) =>
  requestPage<DisinfectionRecord & { id: Id; files: AttachmentRef[] }>(
    `${recordsPath(projectId)}/disinfection${toQuery({
      page,
      size,
      sort: 'updateTime,desc',
      ...toPeriod(filter),
      areaCode: filter.areaCode,
      conditions: filter.conditions,
    })}`,
  );

export const getDisinfectionSterilizationDetail = (projectId: Id, id: Id) =>
  requestJSON(`${recordsPath(projectId)}/disinfection/${id}/detail`);

/** Sends the photos first; without all of them no record is made. */
export const disinfectionSterilizationCommit = async (
  projectId: Id,
  { files = [], ...record }: DisinfectionRecord & { files?: PickedFile[] },
  repeatKey: string,
) => {
  // The cause of a failed upload is replaced by this short text. Photos that did arrive keep their
  // `objectId` in the picked files, so another try sends only the rest.
  const uploaded = await upLoadFiles(files).catch(() => {
    throw new Error('添加失败：1');
  });
  // Outside the `catch` above, so a refusal of the record itself reaches the caller with its own
  // error.
  return sendJSON(
    'POST',
    `${recordsPath(projectId)}/disinfection`,
    { ...record, files: uploaded.map(file => toAttachmentRef(file, projectId)) },
    repeatable(repeatKey),
  );
};

/** Companies as entries to choose from. */
export const getLaborSystemCompany = async (projectId: Id): Promise<Answer<DictItem[]>> => {
  const { data } = await requestList<{ companyId: string; companyName: string }>(
    `${recordsPath(projectId)}/laborSystem/company`,
  );
  // Each entry keeps `companyId` and `companyName` and gains `code` and `name`: company 2 becomes
  // an entry with code "2". A failed request rejects and does not turn into an empty list.
  return {
    data: data.map(company => ({ ...company, code: company.companyId, name: company.companyName })),
  };
};

const saveOperations = async (
  projectId: Id,
  operations: SupplyOperation[],
  repeatKey: string,
): Promise<Answer<SupplyOperation[]>> => {
  const answer = await sendJSON<SupplyOperation[] | null>(
    'POST',
    `${recordsPath(projectId)}/supply/operations`,
    operations,
    repeatable(repeatKey),
  );
  // The id of the clock stands before the spread, so an id from the server wins over it. A null
  // answer becomes an empty list.
  return { ...answer, data: (answer.data || []).map(operation => ({ id: Date.now(), ...operation })) };
};

/**
 * Stamps the same date and the same other party on each row. A form without rows gives an empty
 * list, which is sent nonetheless.
 */
const toOperations = (
  { rows = [], date }: { rows?: SupplyRow[]; date: number },
  operateDeptId: Id,
  operateDeptName: string,
): SupplyOperation[] =>
  rows.map(({ suppliesCode, suppliesName, suppliesUnit, count }) => ({
    code: suppliesCode,
    name: suppliesName,
    unit: suppliesUnit,
    operateCount: count,
    operateTime: date,
    operateDeptId,
    operateDeptName,
  }));

/**
 * The operator takes the place of the department here, both as id and as name.
 */
export const suppliesInStock = (projectId: Id, form: InStockForm, repeatKey: string) =>
  saveOperations(projectId, toOperations(form, form.operatorId, form.userName), repeatKey);

/**
 * The form holds positive counts and the sign is turned only here: "5" becomes -5. Calling this
 * with a count that is already negative would book goods as coming in.
 */
export const suppliesOutStock = (projectId: Id, form: OutStockForm, repeatKey: string) =>
  saveOperations(
    projectId,
    toOperations(form, form.outStockCompanyId, form.outStockCompany).map(operation => ({
      ...operation,
      operateCount: -Number(operation.operateCount),
    })),
    repeatKey,
  );

/**
 * The first call fixes the direction, the second asks for a page. `inStorage` is what separates
 * the two lists, since they share one path.
 */
const listOperations =
  (inStorage: boolean) =>
  (projectId: Id, page = 0, size = 20, filter: RecordFilter = {}) =>
    requestPage<SupplyOperation>(
      `${recordsPath(projectId)}/supply${toQuery({
        page,
        size,
        sort: 'id,desc',
        inStorage,
        ...toPeriod(filter),
        supplyCode: filter.supplyCode,
        conditions: filter.conditions,
      })}`,
    );

export const getSuppliesInStocks = listOperations(true);
export const getSuppliesOutStocks = listOperations(false);

/** What is left of each supply: always one last page. */
export const getSupplies = async (
  projectId: Id,
  _page?: number,
  _size?: number,
  { endDate, supplyCode, conditions }: RecordFilter = {},
): Promise<Answer<PageResult<SupplyStock>>> => {
  // Only the end counts, because a stock is a balance up to a day; a `startDate` in the filter has
  // no effect.
  const { endTime } = toPeriod({ endDate });
  const { data } = await requestList<SupplyStock>(
    `${recordsPath(projectId)}/supply/statistics${toQuery({ endTime, supplyCode, conditions })}`,
  );
  // The server answers the whole list, so `last` is true and nobody asks for a second page. The
  // page parameters are there so that it can be called like the other lists.
  return { data: { content: data, last: true } };
};

export interface LaborStaff {
  userId: string;
  userName: string;
  idCardNum: string;
  sex: string;
  biProjectId: Id;
}

/** Persons of the labour roster, by a scanned id or by name. */
export const getAntiUserInfo = (projectId: Id, { userId, keyword }: { userId?: string; keyword?: string }) =>
  requestList<LaborStaff>(`${recordsPath(projectId)}/laborSystem/staff${toQuery({ userId, keyword })}`);

/**
 * A query sent as a POST with an empty body, so `requestList` does not fit; `toList` works on the
 * answer of `sendJSON` instead. It belongs to no project.
 */
export const getTemperatureChecksAreaDict = () =>
  toList<DictItem>(
    sendJSON('POST', '/basis/masterData/basicData/flatJson/query?entityType=TemperatureChecksAreaDict', {}),
  );

/**
 * `kind` is the end of the path, and the type parameter fixes what the returned function accepts.
 */
const addRecord =
  <Body extends object>(kind: string) =>
  (projectId: Id, record: Body, repeatKey: string) =>
    sendJSON('POST', `${recordsPath(projectId)}/${kind}`, record, repeatable(repeatKey));

const listRecords =
  <Item>(kind: string, fields: ('placeCode' | 'alert')[] = []) =>
  (projectId: Id, { page, size, startTime, endTime, ...filter }: PersonFilter) => {
    // Passes on only the filters named for this kind. Visitors name `alert` alone, so a
    // `placeCode` in their filter is dropped; a named filter that is not set stays undefined and
    // is left out of the query.
    const chosen = Object.fromEntries(fields.map(field => [field, filter[field]]));
    return requestPage<Item & { id?: Id }>(
      `${recordsPath(projectId)}/${kind}` +
        toQuery({ startTime, endTime, ...chosen, page, size, sort: 'updateTime,desc' }),
    );
  };

export const temperatureCheck = addRecord<TemperatureCheck>('body/temperature');
/**
 * The path is the one `temperatureCheck` posts to; change both together.
 */
export const temperatureChecks = listRecords<TemperatureCheck & { recordTime: number; alert: boolean }>(
  'body/temperature',
  ['placeCode', 'alert'],
);
export const addVisitor = addRecord<Visitor>('visitor/registration');
export const visitorList = listRecords<Visitor>('visitor/registration', ['alert']);
export const addVehicle = addRecord<Vehicle>('vehicle/registration');
export const vehicleList = listRecords<Vehicle>('vehicle/registration');
