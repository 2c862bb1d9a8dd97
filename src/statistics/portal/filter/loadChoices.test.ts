/*
 * Checks that the loaders offer usable choices whatever form the server answers in. Each case sets
 * the answer for one path on a test server and then calls the loader itself, so the checks of the
 * form and the way back to the user's own stages run together.
 */
import { freshServer } from '../../../../server/testServer';
import { loadDepartments, loadPlanProjects } from './loadChoices';

const server = freshServer('owner');
const answer = (name: string, body: unknown) =>
  server.control('faults', { path: `/plan/statistic/planTasks/${name}`, body });

const OWN_STAGES = [
  {
    projectName: '滨江花园',
    stages: [
      { id: 1001, name: '滨江一期' },
      { id: 1002, name: '滨江二期' },
    ],
  },
];
const stage = { id: 1, name: '一期' };

// One wrong part rejects the whole answer: with segments given as texts, even the well-formed
// project and stage around them are not used. An empty list is a valid answer and stays empty.
it.each<[string, unknown, unknown]>([
  ['ours', [{ projectName: '广场', stages: [stage] }], [{ projectName: '广场', stages: [stage] }]],
  ['empty', [], []],
  ['other names', [{ project: '广场', children: [stage] }], OWN_STAGES],
  ['texts as stages', [{ projectName: '广场', stages: ['一期'] }], OWN_STAGES],
  ['texts as segments', [{ projectName: '广场', stages: [{ ...stage, segments: ['A'] }] }], OWN_STAGES],
  ['a record', { projects: ['广场'] }, OWN_STAGES],
  ['nothing', 'null', OWN_STAGES],
])('offers projects and stages when the answer is %s', async (_form, body, projects) => {
  await answer('filter', body);
  expect(await loadPlanProjects()).toEqual(projects);
});

it('offers the user his own stages when he may not ask for those of the plan', async () => {
  await server.control('faults', { path: '/plan/statistic/planTasks/filter', status: 403 });
  expect(await loadPlanProjects()).toEqual(OWN_STAGES);
});

it.each([
  [[{ id: 11, name: '工程管理部' }], ['工程管理部']],
  [[{ responsibleDeptId: 11 }], []],
  [{ 11: '工程管理部' }, []],
])('reads departments from %j', async (body, names) => {
  await answer('responsibleDepts', body);
  expect((await loadDepartments()).map(({ name }) => name)).toEqual(names);
});
