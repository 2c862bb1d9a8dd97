/*
 * Checks which projects may be saved, with which message, and what is put into the body.
 */
import { ALL_NAMES, checkProject, toProjectBody } from './projectFields';

const project = {
  id: 7,
  code: 'BJ-3',
  name: '三期',
  projectName: '滨江花园',
  projectTypeCode: 'House',
  regionCode: 'East',
  parentDeptId: 1,
};

// A name of 2 or 20 characters passes, 1 or 21 does not. With two faults at once the missing field
// is reported first.
it.each([
  [{}, ''],
  [{ name: '期'.repeat(20) }, ''],
  [{ name: '期' }, '分期名称长度需要在2和20之间！'],
  [{ name: '期'.repeat(21) }, '分期名称长度需要在2和20之间！'],
  [{ projectName: '', name: '期' }, '请先编辑必填字段，再保存！'],
  [{ parentDeptId: undefined }, '请先编辑必填字段，再保存！'],
])('a project with %j is told "%s"', (changes, fault) => {
  expect(checkProject({ ...project, ...changes })).toBe(fault);
});

it('sends what the form knows, and nothing that nobody filled in', () => {
  const { id: _, ...fields } = project;
  // Going through JSON drops the undefined fields, as sending would.
  expect(JSON.parse(JSON.stringify(toProjectBody(project, ALL_NAMES)))).toEqual(fields);
});
