/*
 * Keeps a project's health records: disinfections, supplies, and the registers of temperatures,
 * visitors and vehicles, with a roster of staff to pick from. The registers share one pair of
 * routes, set up from a description of what differs. Records are stored with the time of the
 * server, and lists are sorted, filtered and then cut into pages, in that order. Supplies have no
 * stored stock: it is summed up from the movements whenever it is needed, which is why a movement
 * has to be checked against that sum before it is stored.
 */
import { membersOf, unitsOf } from '../organisation';
import { noonOf, periodOf, toTime } from '../period';
import type { Fields, Stored } from '../records';
import { refuse } from '../refuse';
import { may, requireRight } from '../rights';
import { type Call, type Router, requireFields, toPage } from '../routing';

const HEALTH = '/health/:project/antiepidemic';
const DISINFECTION = 'Domvale_AntiEpidemic_DisinfectionSterilization';
const TEMPERATURE = 'Domvale_AntiEpidemic_TemperatureCheck';
const SUPPLIES = {
  in: 'Domvale_AntiEpidemic_Supplies_InStock',
  out: 'Domvale_AntiEpidemic_Supplies_OutStock',
};
/**
 * The limit itself counts as fever: 37.3 raises the alert, 37.2 doesn't.
 */
const FEVER = 37.3;

/**
 * One movement of a supply, in or out. Stock is the sum of these.
 */
interface SupplyOperation {
  code: string;
  name: string;
  unit: string;
  /** What was issued counts below zero. */
  operateCount: number;
  /**
   * When the goods moved, which periods and statistics go by. The list is sorted by updateTime,
   * when the movement was stored.
   */
  operateTime: number;
  operateDeptId: string;
  operateDeptName: string;
  updateTime: number;
}

/**
 * Sorts the given array itself. Records stored in the same millisecond, such as those of one form,
 * are put in order by their id.
 */
const newestFirst = (records: Stored<Fields>[]) =>
  records.sort((one, other) => other.updateTime - one.updateTime || other.id - one.id);

/**
 * The order of the spread matters: computed fields win over those sent, and an id or updateTime
 * from the body is overwritten.
 */
const keep = ({ records, scope, body }: Call, kind: string, more: Fields = {}) =>
  records.of(kind).insert({ ...body, ...more, id: undefined, updateTime: Date.now() }, scope);

/**
 * The temperature may come as text, such as '36.5'. What isn't a number compares as false and
 * raises no alert.
 */
const isFever = ({ temperature }: Fields) => Number(temperature) >= FEVER;

const addDisinfection = ({ get, post }: Router) => {
  const mayBrowse = ({ caller }: Call) => requireRight(caller, DISINFECTION, 'browse');
  get(`${HEALTH}/disinfection`, call => {
    mayBrowse(call);
    const { records, scope, query } = call;
    // Gives a test for a single time, applied to each record below.
    const isInPeriod = periodOf(query);
    const area = query.get('areaCode');
    return toPage(
      newestFirst(records.of('disinfections').list(scope))
        .filter(({ disinfectTime }) => isInPeriod(disinfectTime))
        .filter(({ areaCode }) => !area || areaCode === area),
      query,
    );
  });
  get(`${HEALTH}/disinfection/:record/detail`, call => {
    mayBrowse(call);
    const { records, scope, params } = call;
    return records.of('disinfections').get(params.record, scope) ?? refuse(404, '消杀记录不存在');
  });
  post(`${HEALTH}/disinfection`, call => {
    requireRight(call.caller, DISINFECTION, 'create');
    requireFields(call.body, 'areaCode', 'location', 'disinfectTime', 'files');
    return keep(call, 'disinfections');
  });
};

const operationsOf = ({ records, scope, query }: Call) => {
  const code = query.get('supplyCode');
  return records
    .of<SupplyOperation>('supplyOperations')
    .list(scope)
    .filter(operation => !code || operation.code === code);
};

/**
 * A receipt of 10 and an issue of 3 give an inventory of 7 and a consume of -3, as the minimum
 * with 0 lets issues alone through. Name and unit are those of the last movement with the code.
 */
const stockOf = (operations: SupplyOperation[]) => {
  const stock = new Map<string, { name: string; unit: string; inventory: number; consume: number }>();
  for (const { code, name, unit, operateCount } of operations) {
    const { inventory, consume } = stock.get(code) ?? { inventory: 0, consume: 0 };
    stock.set(code, {
      name,
      unit,
      inventory: inventory + operateCount,
      consume: consume + Math.min(operateCount, 0),
    });
  }
  return stock;
};

/** All movements of one form are kept, or none: more than there is cannot be issued. */
const addOperations = (call: Call) => {
  const { records, scope, body, caller } = call;
  // The body is a list of movements and not an object with fields, so it is checked here before
  // requireFields looks at each row.
  const operations = Array.isArray(body) ? (body as Fields[]) : refuse(400, '缺少参数：物资');
  if (operations.length === 0) refuse(400, '缺少参数：物资');
  const stock = stockOf(operationsOf(call));
  // All rows are checked before one is stored. Each row also sees those before it: with 5 in
  // stock, two issues of 3 lead to 2 and then -1, and the whole form is refused.
  const counted = operations.map(operation => {
    requireFields(operation, 'code', 'name', 'operateCount', 'operateTime');
    const operateCount = Number(operation.operateCount);
    // Catches 0 as well as text that isn't a number.
    if (!operateCount) refuse(400, '物资数量不正确');
    // The sign decides which right is needed, so a form with both kinds needs both rights.
    requireRight(caller, operateCount > 0 ? SUPPLIES.in : SUPPLIES.out, 'create');
    const entry = stock.get(operation.code) ?? { name: operation.name, unit: '', inventory: 0, consume: 0 };
    // Changes the sum built for this call, not a stored record. Consume is left alone, as nothing
    // reads it here.
    entry.inventory += operateCount;
    stock.set(operation.code, entry);
    if (entry.inventory < 0) refuse(400, `${operation.name}库存不足`);
    return { ...operation, id: undefined, operateCount, updateTime: Date.now() };
  });
  // If one insert fails, those before it are undone too.
  return records.inTransaction(() =>
    counted.map(operation => records.of('supplyOperations').insert(operation, scope)),
  );
};

const addSupplies = ({ get, post }: Router) => {
  post(`${HEALTH}/supply/operations`, addOperations);
  get(`${HEALTH}/supply`, call => {
    const isInPeriod = periodOf(call.query);
    // A missing parameter means receipts; the text 'false' asks for issues.
    const isInStorage = call.query.get('inStorage') !== 'false';
    requireRight(call.caller, isInStorage ? SUPPLIES.in : SUPPLIES.out, 'browse');
    return toPage(
      newestFirst(operationsOf(call)).filter(
        ({ operateCount, operateTime }) => operateCount > 0 === isInStorage && isInPeriod(operateTime),
      ),
      call.query,
    );
  });
  get(`${HEALTH}/supply/statistics`, call => {
    // Either of the two rights will do. The second check is the one that refuses when both are
    // missing.
    if (!may(call.caller, SUPPLIES.out, 'browse')) requireRight(call.caller, SUPPLIES.in, 'browse');
    // There is an end but no start, because stock adds up from the first movement on. The end
    // itself is excluded, and without one all movements count.
    const end = toTime(call.query.get('endTime')) ?? Number.POSITIVE_INFINITY;
    return [...stockOf(operationsOf(call).filter(({ operateTime }) => operateTime < end)).values()];
  });
};

/** The labour roster: the project's contractors and their people. */
const addRoster = ({ get }: Router) => {
  get(`${HEALTH}/laborSystem/company`, ({ records, scope }) =>
    unitsOf(records, scope, ['SGDW']).map(({ deptId, coperationName }) => ({
      companyId: String(deptId),
      companyName: coperationName,
    })),
  );
  get(`${HEALTH}/laborSystem/staff`, ({ records, scope, query, caller }) => {
    requireRight(caller, TEMPERATURE, 'browse');
    const userId = query.get('userId');
    const keyword = query.get('keyword') ?? '';
    // A userId looks for exactly that person and makes the keyword irrelevant; otherwise an empty
    // keyword matches everybody. The idCardNum is put together from a fixed text and the id filled
    // up to four digits, so 700 ends in 0700.
    return membersOf(records, scope)
      .filter(member => (userId ? String(member.userId) === userId : member.name.includes(keyword)))
      .map(member => ({
        userId: String(member.userId),
        userName: member.name,
        idCardNum: `11010119900101${String(member.userId).padStart(4, '0')}`,
        sex: '男',
        biProjectId: scope.projectId,
      }));
  });
};

/**
 * What sets one register apart from another; addRegister does the rest.
 */
interface Register {
  /**
   * The name of the collection in which the records are kept.
   */
  kind: string;
  right: string;
  required: string[];
  /** The field with the time that the period of a query means. */
  timeOf: string;
  /**
   * Computes fields from the body that replace those sent. It may refuse, which happens before
   * anything is stored.
   */
  moreOf?(body: Fields): Fields;
}

const addRegister = (
  { get, post }: Router,
  path: string,
  { kind, right, required, timeOf, moreOf = () => ({}) }: Register,
) => {
  post(`${HEALTH}/${path}`, call => {
    requireRight(call.caller, right, 'create');
    requireFields(call.body, ...required);
    return keep(call, kind, moreOf(call.body));
  });
  get(`${HEALTH}/${path}`, ({ records, scope, query, caller }) => {
    requireRight(caller, right, 'browse');
    const isInPeriod = periodOf(query);
    // Without this parameter all records are shown. 'true' and '1' ask for alerts, other texts for
    // records whose alert is false; a record without the field matches neither.
    const alert = query.get('alert');
    const place = query.get('placeCode');
    return toPage(
      newestFirst(records.of(kind).list(scope))
        .filter(record => isInPeriod(record[timeOf]))
        .filter(record => !alert || record.alert === (alert === 'true' || alert === '1'))
        .filter(({ placeCode }) => !place || placeCode === place),
      query,
    );
  });
};

/**
 * The day is stored as the time that noonOf gives, and a date it can't turn into one is refused.
 */
const visitOf = ({ visitDate }: Fields) => ({
  visitDate: noonOf(visitDate) ?? refuse(400, '日期不正确'),
});

export const antiEpidemicRoutes = (router: Router): void => {
  addDisinfection(router);
  addSupplies(router);
  addRoster(router);
  addRegister(router, 'body/temperature', {
    kind: 'temperatureChecks',
    right: TEMPERATURE,
    required: ['userName', 'placeCode', 'temperature'],
    timeOf: 'recordTime',
    // The time of a check is the server's, even if the body brings its own.
    moreOf: body => ({ recordTime: Date.now(), alert: isFever(body) }),
  });
  addRegister(router, 'visitor/registration', {
    kind: 'visitors',
    right: 'Domvale_AntiEpidemic_Visitor_Person',
    required: ['visitorName', 'visitDate', 'temperature'],
    timeOf: 'visitDate',
    moreOf: body => ({ ...visitOf(body), alert: isFever(body) }),
  });
  // No temperature is required for a vehicle and no alert is computed.
  addRegister(router, 'vehicle/registration', {
    kind: 'vehicles',
    right: 'Domvale_AntiEpidemic_Visitor_Vehicle',
    required: ['plateNumber', 'visitDate'],
    timeOf: 'visitDate',
    moreOf: visitOf,
  });
};
