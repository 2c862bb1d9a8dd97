/*
 * Tests the order and naming of the history and the choice of the next step, both on plain data
 * without rendering.
 */
import type { FormProcedure, InspectionForm, ProcedureRecord } from '@/core/inspectionFormTypes';
import { findNextStep } from './ProcedureSteps';
import { toHistory } from './procedures';

/**
 * A missing id stands for a check that the server does not know yet.
 */
const record = (id: number | undefined, checkDate: number) => ({ id, checkDate }) as ProcedureRecord;

it('lists the checks of all procedures, the newest first, under the place of their procedure', () => {
  const procedures = [
    { procedureId: 7, procedureName: '基层处理', orderNum: 3, records: [record(1, 10), record(4, 30)] },
    { procedureId: 8, procedureName: '附加层' },
    {
      procedureId: 9,
      procedureName: '保护层',
      records: [record(2, 20), record(3, 20), record(undefined, 20)],
    },
  ] as FormProcedure[];
  // Among the three dated 20 the one without an id comes first, then 3 before 2. The procedure
  // without checks gives no row but still counts, so the third is numbered 3.
  const rows = toHistory({ procedures } as InspectionForm);
  expect(rows.map(({ name, record: { id } }) => [name, id])).toEqual([
    ['工序1 基层处理', 4],
    ['工序3 保护层', undefined],
    ['工序3 保护层', 3],
    ['工序3 保护层', 2],
    ['工序1 基层处理', 1],
  ]);
});

it.each([
  [0, 1],
  [500, 2],
  [560, 2],
  [800, 3],
  [1110, null],
])('from %i the next step is %s', (offset, step) => {
  expect(findNextStep([200, 500, 800, 1100], { offset, height: 600, contentHeight: 1800 })).toBe(step);
});
