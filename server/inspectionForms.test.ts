/*
 * Sends the same checks through the phone's rules and the server's, and expects the same progress
 * from both, so that neither can change alone unnoticed. The phone gets the checks one after
 * another, each added to the form that the last one left. The server gets a form with all records
 * already sorted under their procedures and works out everything from them.
 */
import type { InspectionForm as AppForm, ProcedureTemplate } from '@/core/inspectionFormTypes';
import * as phone from '@/offline/inspectionForms/formProgress';
import { currentProcedureOf, describeForm, type InspectionForm } from './inspectionForms';

/**
 * Two items in the first procedure allow for one that is begun but not done; the second shows
 * where a form moves on to.
 */
const TEMPLATES: ProcedureTemplate[] = [
  {
    id: 1,
    name: '基层',
    orderNum: 1,
    procedureItems: [
      { id: 11, name: '平整', orderNum: 1 },
      { id: 12, name: '干燥', orderNum: 2 },
    ],
  },
  { id: 2, name: '涂料', orderNum: 2, procedureItems: [{ id: 21, name: '厚度', orderNum: 1 }] },
];

/**
 * For example, [1, [11], 7] ticks item 11 of procedure 1 on date 7. The dates are small numbers,
 * as only their order matters.
 */
type Check = [procedureId: number, itemIds: number[], checkDate: number];

/**
 * Names and users stay empty: the expectations look at ids, states and dates.
 */
const toRecord = ([procedureId, itemIds, checkDate]: Check) => ({
  procedureId,
  procedureName: '',
  checkedProcedureItems: itemIds.map(itemId => ({ itemId, itemName: '' })),
  checkDate,
  checkUsers: [],
});

const onPhone = (checks: Check[]) => {
  const empty: AppForm = {
    id: '_1',
    segmentId: 5,
    building: '1#楼',
    position: '卫生间',
    state: 'todo',
    nextCheckingProcedureId: 1,
  };
  const add = (form: AppForm, check: Check) => phone.addRecord(form, toRecord(check), TEMPLATES);
  const form = checks.reduce(add, empty);
  return { form, current: phone.currentProcedureOf(form, TEMPLATES) };
};

const onServer = (checks: Check[]) => {
  // The server's two functions read only the procedures of a form, so the cast stands in for the
  // other fields.
  const form = {
    procedures: TEMPLATES.map(({ id, name, ...template }) => ({
      ...template,
      procedureId: id,
      procedureName: name,
      records: checks.filter(([procedureId]) => procedureId === id).map(toRecord),
    })),
  } as unknown as InspectionForm;
  return { form: describeForm(form), current: currentProcedureOf(form) };
};

describe.each([
  ['phone', onPhone],
  ['server', onServer],
])('on the %s a form', (_side, make) => {
  it.each<[string, Check[], [state: string, next: number | null, closed: number | null, open: number[]]]>([
    ['begins with its first procedure', [], ['todo', 1, null, [11, 12]]],
    ['stays with a procedure that has open items', [[1, [11], 7]], ['doing', 1, null, [12]]],
    [
      'moves on when several checks have ticked all',
      [
        [1, [11], 7],
        [1, [12], 5],
      ],
      ['doing', 2, null, [21]],
    ],
    [
      'is closed with its last procedure, on that one’s date',
      [
        [1, [11], 7],
        [1, [12], 5],
        [2, [21], 6],
      ],
      ['done', null, 6, []],
    ],
    [
      'keeps its place when a procedure that is closed gets a late check',
      [
        [1, [11, 12], 7],
        [1, [11], 9],
      ],
      ['doing', 2, null, [21]],
    ],
    ['does not pass over a procedure that nobody checked', [[2, [21], 6]], ['doing', 1, null, [11, 12]]],
  ])('%s', (_name, checks, [state, next, closed, open]) => {
    const { form, current } = make(checks);
    // An open form may have null or no completion date at all; both count as null here.
    expect([form.state, form.nextCheckingProcedureId, form.completionDate ?? null]).toEqual([
      state,
      next,
      closed,
    ]);
    // For a form that is done the server falls back on its last procedure, where nothing is open,
    // hence the empty list.
    expect(current.procedureItems.map(({ itemId }) => itemId)).toEqual(open);
  });

  it('closes a procedure on the latest date of its checks', () => {
    const { form, current } = make([
      [1, [11], 7],
      [1, [12], 5],
    ]);
    // The check of date 7 comes before that of date 5, so taking the last record's date instead of
    // the latest would fail here.
    expect(form.procedures?.map(({ state, completionDate }) => [state, completionDate ?? null])).toEqual([
      ['done', 7],
      ['todo', null],
    ]);
    expect(current.lastCompletionDate).toBe(7);
  });
});
