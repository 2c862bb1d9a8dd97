/*
 * Checks how `groupReports` gathers entries by department and when it lets the user file a report.
 */
import { groupReports } from './weeklyReportService';

const WEEK = '2024-05-11';
/**
 * A date with a time but no zone is read as local time. A bare '2024-05-11' would be midnight in
 * UTC, which is still the day before in zones west of it.
 */
const at = (day: string) => new Date(`${day}T00:00:00`).getTime();
const dept = (responsibleDeptId: number) => ({
  responsibleDeptId,
  responsibleDeptName: `部门${responsibleDeptId}`,
});
const report = (id: number, deptId: number, day: string) => ({
  ...dept(deptId),
  id,
  description: '完成',
  fillInTime: at(day),
  startTime: at(day),
});

// Department 2 comes twice but makes one group, with its reports in the order they came.
it('gathers the reports of a department, and keeps departments without one', () => {
  const entries = [dept(1), report(8, 2, WEEK), report(9, 2, '2024-05-04')];
  const groups = groupReports(entries, WEEK, () => true);
  expect(
    groups.map(({ responsibleDeptId, children }) => [responsibleDeptId, children.map(({ id }) => id)]),
  ).toEqual([
    [1, []],
    [2, [8, 9]],
  ]);
});

it.each([
  ['a member before the report of the week', '2024-05-04', true, true],
  ['a member after it', WEEK, true, false],
  ['nobody else', '2024-05-04', false, false],
])('lets report: %s', (_name, day, isMember, hasReport) => {
  expect(groupReports([report(8, 2, day)], WEEK, () => isMember)[0].hasReport).toBe(hasReport);
});
