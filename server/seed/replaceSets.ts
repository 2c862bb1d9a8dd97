/*
 * Replaces whole kinds of the first data with sets given by name. replaceSets resolves each name
 * to a kind, checks it, empties the collection and inserts the new records. Messages and bills
 * first pass through a completing function, so a set may be sparse; other kinds go in as given.
 */
import { DAY_MS } from '../period';
import type { Fields, Records } from '../records';
import { refuse } from '../refuse';
import { FIRST_PROJECT, TENANT } from './people';

const toText = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : value);
/**
 * Numbers and undefined pass through, so the ?? of the callers puts in the current time only where
 * none was given.
 */
const toTime = (time: unknown) => (typeof time === 'string' ? Date.parse(time) : time);

/**
 * content, link and sendTime are set after the spread because they are converted; the type and
 * beRead are plain defaults that a message may replace.
 */
const completeMessage = ({ content = '', link, sendTime, ...message }: Fields): Fields => ({
  messageType: 'NOTIFICATION',
  beRead: false,
  ...message,
  content: toText(content),
  link: toText(link),
  sendTime: toTime(sendTime) ?? Date.now(),
});

const completeBill = ({ qcState = 'unrectified', ...bill }: Fields): Fields => {
  const updateTime = toTime(bill.updateTime) ?? Date.now();
  // A delayed bill is stored as unrectified with a deadline of yesterday, unless it brings its own
  // lastRectificationDate, since the bill is spread later. qcState was taken out of the bill, so
  // the spread can't bring 'delayed' back.
  return {
    inspectionType: 'inspection',
    code: '',
    // The server tells a bill that is late by its deadline.
    qcState: qcState === 'delayed' ? 'unrectified' : qcState,
    ...(qcState === 'delayed' && { lastRectificationDate: Date.now() - DAY_MS }),
    committed: qcState !== 'staged',
    files: [],
    creatorId: 501,
    creatorName: '监理甲',
    createTime: updateTime,
    inspectionDate: updateTime,
    ...bill,
    updateTime,
  };
};

/** A set may leave out what its check isn't about. */
const COMPLETE: Record<string, (record: Fields) => Fields> = {
  messages: completeMessage,
  qualityBills: completeBill,
  safetyBills: completeBill,
};
const OTHER_NAMES: Record<string, string> = { bills: 'qualityBills' };

const scopeOf = ({ tenantId = TENANT, projectId, deptId }: Fields) => ({
  tenantId,
  projectId: projectId ?? deptId ?? FIRST_PROJECT,
});

/** A set given by name takes the place of the first data of that kind. */
export const replaceSets = (records: Records, sets: Record<string, Fields[]>): void => {
  const known = records.kinds();
  for (const [name, set] of Object.entries(sets)) {
    const kind = OTHER_NAMES[name] ?? name;
    if (!known.includes(kind)) refuse(400, `没有 ${name}，只有 ${known.join(' ')}`);
    if (!Array.isArray(set)) refuse(400, `${name} 应为列表`);
    const collection = records.of(kind);
    collection.clear();
    // The scope is read from the record as given, with deptId standing in for a missing projectId.
    for (const record of set) collection.insert(COMPLETE[kind]?.(record) ?? record, scopeOf(record));
  }
};
