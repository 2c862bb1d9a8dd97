import { storage } from '@/core/storage';
import { hex_md5 } from '@/framework/digest';
import { LocalDatabase, type TableDeclaration } from '@/framework/LocalDatabase';

const BILL = [
  'qcState',
  'updateTime',
  'submitState',
  'errorMsg',
  'inspectionType',
  'creatorId',
  'isCc',
  'isRectificationAssignment',
  /** "true" for a copy that nobody needs once the bill has long been closed. */
  'isForWork',
];
const PACKAGE = [
  'projectVersionId',
  'parentId',
  'fileId',
  'progress',
  'total',
  'done',
  'size',
  'updateTime',
  'item',
];

/** The columns of each kind of table, beside `key` and `value`. */
const COLUMNS = {
  basic: ['updateTime'],
  qualitycondition: [],
  quality: [...BILL, 'qualityCheckpointId'],
  downloading: ['downloading'],
  asyncList: ['state', 'updateTime'],
  blueprintDownloading: PACKAGE,
  modelDownloading: PACKAGE,
  backupName: [],
  modelOfflineName: [],
  markup: [],
  modelTree: [],
  security: [...BILL, 'qualityCheckpointId'],
  securityCondition: [],
  blueprintOfflineName: [],
  commonName: [],
  measurement: BILL,
  measurementcondition: [],
  inspectionformcondition: [],
  inspectionform: ['segmentId', 'updateTime', 'submitState', 'errorMsg'],
} satisfies Record<string, string[]>;

export type TableKind = keyof typeof COLUMNS;

/** A list runs through its bills from the newest, and reads their filter columns without the rows. */
const BILL_LIST = [
  'updateTime',
  'key',
  'qcState',
  'inspectionType',
  'creatorId',
  'isCc',
  'isRectificationAssignment',
];

const INDEXES: Partial<Record<TableKind, string[][]>> = {
  asyncList: [['state', 'updateTime']],
  quality: [[...BILL_LIST, 'qualityCheckpointId']],
  security: [[...BILL_LIST, 'qualityCheckpointId']],
  measurement: [BILL_LIST],
};

interface TableSet {
  db: LocalDatabase;
  suffix: string;
}

const declare = (kind: TableKind, suffix: string): TableDeclaration => ({
  name: kind + suffix,
  primaryKey: 'key',
  properties: Object.fromEntries(
    ['key', 'value', ...COLUMNS[kind]].map(column => [column, 'string' as const]),
  ),
  indexes: INDEXES[kind],
});

const currentScope = () => {
  const { tenantId } = storage.currentTenant();
  return tenantId === undefined
    ? null
    : [storage.loadUserInfo().username ?? '', tenantId, storage.loadProject()];
};

const openSets = new Map<string, TableSet>();

/**
 * The tables of the current user, tenant and project. Each set has a file of its own, since joined ids can
 * be equal for two projects. A set stays open after a switch: work that began on it ends on it.
 */
const currentSet = (): TableSet => {
  const scope = currentScope();
  const scopeKey = JSON.stringify(scope);
  const known = openSets.get(scopeKey);
  if (known) return known;
  const suffix = scope ? scope.join('') : 'null';
  const schema = (Object.keys(COLUMNS) as TableKind[]).map(kind => declare(kind, suffix));
  const fileName = `tables-${hex_md5(scopeKey)}.db`;
  const opened = { db: new LocalDatabase({ schema, fileName }), suffix };
  openSets.set(scopeKey, opened);
  return opened;
};

const nameOf = (kind: TableKind) => () => kind + currentSet().suffix;

export const DbSchema = {
  init: (): void => void currentSet(),
  getRealm: (): LocalDatabase => currentSet().db,
  async close(): Promise<void> {
    const closing = [...openSets.values()].map(({ db }) => db.close());
    openSets.clear();
    await Promise.all(closing);
  },
  getBasicInfoName: nameOf('basic'),
  getQualityConditionName: nameOf('qualitycondition'),
  getQualityName: nameOf('quality'),
  getDownloadingName: nameOf('downloading'),
  getAsyncName: nameOf('asyncList'),
  getBlueprintName: nameOf('blueprintDownloading'),
  getModelName: nameOf('modelDownloading'),
  getBackupName: nameOf('backupName'),
  getModelOfflineName: nameOf('modelOfflineName'),
  getMarkupName: nameOf('markup'),
  getModelTreeName: nameOf('modelTree'),
  getSecurityName: nameOf('security'),
  getSecurityConditionName: nameOf('securityCondition'),
  getBlueprintOfflineName: nameOf('blueprintOfflineName'),
  getCommonName: nameOf('commonName'),
  getMeasurementName: nameOf('measurement'),
  getMeasurementConditionName: nameOf('measurementcondition'),
  getInspectionFormConditionName: nameOf('inspectionformcondition'),
  getInspectionFormName: nameOf('inspectionform'),
};
