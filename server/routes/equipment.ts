/*
 * Keeps the arrival records of material and equipment, from draft to submission. Creating and
 * editing share formFields, whose committed flag decides both the stored state and how strictly
 * the form is checked. Editing and deleting go through findDraft, which refuses a record once it
 * is committed. Lists, searches and counts all start from list(), which checks the browse right
 * and sorts.
 */
import { inspectionCompanies } from '../bills/billRoutes';
import { omit } from '../fields';
import { periodOf } from '../period';
import type { Fields, Stored } from '../records';
import { refuse } from '../refuse';
import { requireRight } from '../rights';
import { type Call, type Router, requireFields, toPage } from '../routing';

/** The arrival of a batch of material or equipment: a draft of its author until it is submitted. */
export interface EquipmentRecord {
  code: string;
  creatorId: number;
  committed: boolean;
  qualified: boolean;
  createTime: number;
  updateTime: number;
  facilityName?: string;
  facilityCode?: string;
  elementName?: string;
  // biome-ignore lint/suspicious/noExplicitAny: the form's other fields are only kept and answered.
  [field: string]: any;
}

const RECORDS = '/quality/:project/facilityAcceptance';
const RIGHTS = 'Domvale_Integration_Quality_Facility';

const equipmentOf = ({ records }: Call) => records.of<EquipmentRecord>('equipmentRecords');

const list = (call: Call) => {
  requireRight(call.caller, RIGHTS, 'browse');
  // The latest change comes first; records changed in the same millisecond fall back to the higher
  // id, which keeps pages stable.
  return equipmentOf(call)
    .list(call.scope)
    .sort((one, other) => other.updateTime - one.updateTime || other.id - one.id);
};

const find = (call: Call): Stored<EquipmentRecord> =>
  equipmentOf(call).get(call.params.record, call.scope) ?? refuse(404, '材设进场记录不存在');

/**
 * A parameter that is absent restricts nothing. Flags are compared as text, so committed=false
 * keeps just the drafts. The period is tested against updateTime, not against the approach date in
 * the form.
 */
const matches = ({ query }: Call) => {
  const isInPeriod = periodOf(query, 'startDate', 'endDate');
  const isAsked = (name: 'committed' | 'qualified', value: boolean) =>
    !query.has(name) || query.get(name) === String(value);
  return ({ committed, qualified, updateTime }: EquipmentRecord) =>
    isAsked('committed', committed) && isAsked('qualified', qualified) && isInPeriod(updateTime);
};

const REQUIRED = ['acceptanceCompanyId', 'batchCode', 'approachDate', 'facilityCode', 'facilityName'];

/**
 * Only a submission needs the REQUIRED fields, so a draft can be saved half filled. A missing
 * qualified counts as true; nothing but the literal false makes the record unqualified.
 */
const formFields = ({ body }: Call, committed: boolean): Fields => {
  if (committed) requireFields(body, ...REQUIRED);
  // These four belong to the server, so a form sent back whole can't change the number, the author
  // or the time of creation.
  const fields = omit(body, ['id', 'code', 'creatorId', 'createTime']);
  return { ...fields, qualified: body.qualified !== false, committed, updateTime: Date.now() };
};

const create = (call: Call, committed: boolean) => {
  requireRight(call.caller, RIGHTS, 'create');
  const fields = {
    ...formFields(call, committed),
    code: '',
    creatorId: call.caller.id,
    createTime: Date.now(),
  };
  const { id } = equipmentOf(call).insert(fields as EquipmentRecord, call.scope);
  // The code contains the id, which exists only after the insertion; a record stored with id 12
  // becomes CS-12.
  return equipmentOf(call).update(id, { code: `CS-${id}` });
};

/**
 * The record is fetched before the right is checked, because the right may depend on whether the
 * caller created it. Whoever lacks the right is refused before learning that the record is already
 * submitted.
 */
const findDraft = (call: Call, action: 'edit' | 'delete') => {
  const record = find(call);
  requireRight(call.caller, RIGHTS, action, { isOwn: record.creatorId === call.caller.id });
  if (record.committed) refuse(400, '已提交的单据不允许编辑');
  return record;
};

/**
 * findDraft runs before formFields, so a committed record is refused before the form's fields are
 * looked at.
 */
const edit = (call: Call, committed: boolean) =>
  equipmentOf(call).update(findDraft(call, 'edit').id, formFields(call, committed));

/**
 * The last three counts split the first: with 5 drafts, 3 qualified and 1 unqualified submissions,
 * all is 9. A draft counts under edit whatever its qualified says.
 */
const countStates = (call: Call) => {
  const count = (isCounted: (record: EquipmentRecord) => boolean) => list(call).filter(isCounted).length;
  return {
    all: count(() => true),
    edit: count(({ committed }) => !committed),
    standard: count(({ committed, qualified }) => committed && qualified),
    notStandard: count(({ committed, qualified }) => committed && !qualified),
  };
};

export const equipmentRoutes = ({ get, post, put, delete: remove }: Router): void => {
  get(RECORDS, call => toPage(list(call).filter(matches(call)), call.query));
  get(`${RECORDS}/state/summary`, countStates);
  get(`${RECORDS}/fuzzyMatchResults`, call => {
    const keywords = call.query.get('keywords') ?? '';
    // A missing name joins as empty text. The line break keeps a keyword from matching across the
    // end of one name and the start of the other; no keyword finds everything.
    const isFound = ({ facilityName, elementName }: EquipmentRecord) =>
      [facilityName, elementName].join('\n').includes(keywords);
    const page = toPage(list(call).filter(isFound), call.query);
    const withState = (record: EquipmentRecord) => ({
      ...record,
      qcState: record.committed ? '' : 'staged',
    });
    return { ...page, content: page.content.map(withState) };
  });
  get(`${RECORDS}/acceptanceCompanys`, ({ records, scope, caller }) =>
    inspectionCompanies(records, scope, caller.unitId),
  );
  for (const root of ['quality', 'safety']) {
    // Both roots answer the same records. The file id is compared as text because the path
    // parameter is text, and records without an elementId are left out.
    get(`/${root}/:project/facilityAcceptance/model/:file/elements`, call =>
      list(call)
        .filter(({ strovaFileId, elementId }) => String(strovaFileId) === call.params.file && elementId)
        .map(record => ({ ...record, facilityId: record.id })),
    );
  }
  get(`${RECORDS}/:record`, call => {
    // find() checks no right itself, unlike list(), so the check has to stand here.
    requireRight(call.caller, RIGHTS, 'browse');
    return find(call);
  });
  post(RECORDS, call => create(call, false));
  post(`${RECORDS}/commit`, call => create(call, true));
  put(`${RECORDS}/:record`, call => edit(call, false));
  put(`${RECORDS}/:record/commit`, call => edit(call, true));
  remove(`${RECORDS}/:record`, call => {
    const { id } = findDraft(call, 'delete');
    equipmentOf(call).remove(id);
    return { id };
  });
};
