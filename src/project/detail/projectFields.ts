import { formatUnixtimestampSimple } from '@/framework/formatTime';

export type ProjectValues = Record<string, unknown>;

export interface ProjectField {
  title: string;
  /** The field that is shown. */
  name: string;
  /** What can be chosen, and the field for the code of the choice. */
  choice?: { items: string; code: string };
  isDate?: boolean;
}

const choice = (title: string, name: string, items: string, code: string): ProjectField => ({
  title,
  name,
  choice: { items, code },
});
const date = (title: string, name: string): ProjectField => ({ title, name, isDate: true });

export const BASIC_FIELDS: ProjectField[] = [
  { title: '分期编码', name: 'code' },
  { title: '分期名称', name: 'name' },
  { title: '项目名称', name: 'projectName' },
  choice('项目业态', 'projectTypeName', 'typeItems', 'projectTypeCode'),
  choice('区域', 'regionName', 'regionItems', 'regionCode'),
  choice('所属组织', 'deptName', 'depts', 'parentDeptId'),
];

export const MORE_FIELDS: ProjectField[] = [
  { title: '项目规模', name: 'scale' },
  { title: '项目地址', name: 'address' },
  { title: '负责人', name: 'responder' },
  choice('项目阶段', 'projectStatusName', 'stateItems', 'projectStatusCode'),
  date('规划许可证获取', 'planningPermitAcquiredTime'),
  date('开工证获取日期', 'constructionPermitAcquiredTime'),
  date('计划开工日期', 'plannedStart'),
  date('实际开工日期', 'actualStart'),
  date('竣工备案日期', 'actualEnd'),
  date('入伙日期', 'joinTime'),
];

export const toFieldText = (values: ProjectValues, { name, isDate }: ProjectField): string => {
  const value = (values[name] ?? '') as string | number;
  return isDate ? formatUnixtimestampSimple(value) : String(value);
};

const codeOf = ({ name, choice }: ProjectField) => choice?.code ?? name;

/** Why the project cannot be saved; nothing when it can. */
export const checkProject = (values: ProjectValues): string => {
  if (BASIC_FIELDS.some(field => !values[codeOf(field)])) return '请先编辑必填字段，再保存！';
  const { length } = String(values.name);
  return length < 2 || length > 20 ? '分期名称长度需要在2和20之间！' : '';
};

/** What the server takes of a new project, and of a known one. */
export const NEW_NAMES = [
  'code',
  'name',
  'projectName',
  'projectTypeCode',
  'regionCode',
  'parentDeptId',
  'deptName',
];
export const ALL_NAMES = [...BASIC_FIELDS, ...MORE_FIELDS].flatMap(field => [field.name, codeOf(field)]);

/** A field that nobody filled in is left out. */
export const toProjectBody = (values: ProjectValues, names: string[]): ProjectValues =>
  Object.fromEntries(names.map(name => [name, values[name] ?? undefined]));
