import type { Caller } from './auth';
import { refuse } from './refuse';

/** A step is what moves a record on, such as a rectification, a review or the completion of a task. */
export type Action = 'browse' | 'browseReleased' | 'create' | 'edit' | 'delete' | 'step' | 'grant';

/** One of the rights under `all` reaches every record, one under `own` those that name the user for the action. */
interface Who {
  all?: string[];
  own?: string[];
}

type Rules = Partial<Record<Action, Who>>;

const BROWSE = ['BrowseAll', 'BrowseUnit', 'BrowseGrant', 'BrowseSelf'];

const RECORDS: Rules = {
  browse: { all: BROWSE },
  create: { all: ['ModifySelf'] },
  edit: { all: ['ModifyAll'], own: ['ModifySelf'] },
  delete: { all: ['DeleteAll'], own: ['DeleteSelf'] },
};
const RECTIFICATIONS: Rules = { step: { own: ['ModifyGrant'] } };
const REVIEWS: Rules = { step: { own: ['ModifySelf'] } };
const FILES: Rules = {
  ...RECORDS,
  create: { all: ['ModifyAll', 'ModifySelf'] },
  grant: { all: ['ModifyGrant'] },
};
const DESIGNS: Rules = { ...FILES, browseReleased: { all: ['BrowsePublish'] } };
const MANAGED: Rules = {
  browse: { all: BROWSE },
  create: { all: ['ModifyAll'] },
  edit: { all: ['ModifyAll'] },
  delete: { all: ['DeleteAll'] },
};
/** With any right on one of these somebody reaches their menu, and may list and add all that it has. */
const REGISTERS = [
  ['Domvale_AntiEpidemic_TemperatureCheck'],
  ['Domvale_AntiEpidemic_Visitor_Person', 'Domvale_AntiEpidemic_Visitor_Vehicle'],
];

/** Who may do what, by what the rights are granted on. What isn't here nobody may do. */
const WHO: Record<string, Rules> = {
  Domvale_Integration_Quality_Check: RECORDS,
  Domvale_Integration_Quality_Accept: RECORDS,
  Domvale_Integration_Quality_Practice: RECORDS,
  Domvale_Integration_Quality_Rectification: RECTIFICATIONS,
  Domvale_Integration_Quality_Risk: REVIEWS,
  Domvale_Integration_Safety_Check: RECORDS,
  Domvale_Integration_Safety_Accept: RECORDS,
  Domvale_Integration_Safety_Practice: RECORDS,
  Domvale_Integration_Safety_Rectification: RECTIFICATIONS,
  Domvale_Integration_Safety_Review: REVIEWS,
  Domvale_Integration_Measurement_Check: RECORDS,
  Domvale_Integration_Measurement_Rectification: RECTIFICATIONS,
  Domvale_Integration_Measurement_Review: REVIEWS,
  Domvale_Integration_Measurement_Qualify: { step: { all: ['ModifyAll'] } },
  Domvale_Integration_Quality_Facility: {
    ...RECORDS,
    // A draft is saved with the one right and submitted with the other.
    create: { all: ['ModifySelf', 'ModifyGrant'] },
    edit: { all: ['ModifyAll'], own: ['ModifySelf', 'ModifyGrant'] },
    step: { own: ['ModifyGrant'] },
  },
  Domvale_Materials_Facility_Dict: MANAGED,
  Domvale_Integration_InspectionForm_Check: MANAGED,
  Domvale_Integration_Dashboard: { browse: { all: ['BrowseAll'] } },
  Domvale_Document: FILES,
  Domvale_Model_Document: DESIGNS,
  Domvale_Model_Drawing: DESIGNS,
  Domvale_AntiEpidemic_DisinfectionSterilization: RECORDS,
  Domvale_AntiEpidemic_Supplies_InStock: RECORDS,
  Domvale_AntiEpidemic_Supplies_OutStock: RECORDS,
  Domvale_Project_List: MANAGED,
  Domvale_MasterData_Partner: MANAGED,
  Domvale_Project_Internal_Node: { browse: { all: BROWSE }, step: { own: ['ModifyAll'] } },
  // Its record is the one of the garage. Whoever may look may also write it.
  Domvale_Project_Build_Node: {
    browse: { all: BROWSE },
    create: { all: BROWSE },
    edit: { all: BROWSE },
    step: { own: ['ModifyAll'] },
  },
};

export const rightsOf = (caller: Caller, target: string): string[] =>
  caller.rights[target] ?? caller.rights['*'] ?? [];

export const may = (caller: Caller, target: string, action: Action, isOwn = false): boolean => {
  const register = REGISTERS.find(targets => targets.includes(target));
  if (register)
    return ['browse', 'create'].includes(action) && register.some(one => rightsOf(caller, one).length > 0);
  const { all = [], own = [] } = WHO[target]?.[action] ?? {};
  return rightsOf(caller, target).some(right => all.includes(right) || (isOwn && own.includes(right)));
};

const REFUSED: Partial<Record<Action, string>> = { browse: '您没有浏览权限' };

export const requireRight = (
  caller: Caller,
  target: string,
  action: Action,
  { isOwn = false, otherwise }: { isOwn?: boolean; otherwise?: string } = {},
): void => {
  if (may(caller, target, action, isOwn)) return;
  // Who lacks nothing but the record learns whose it is.
  const isOthers = !isOwn && may(caller, target, action, true);
  refuse(403, (isOthers && otherwise) || REFUSED[action] || '您没有操作权限');
};
