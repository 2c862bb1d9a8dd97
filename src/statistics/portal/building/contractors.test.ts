/*
 * Checks who may report on a step and what happens when the data behind that decision cannot be
 * loaded. The people and segments are loaded from the test server into storage, where the
 * functions under test then look them up.
 */
import { type BuildingPlanNode, getBuildNodes, type NodeState } from '@/api/plan';
import { storage } from '@/core/storage';
import { freshServer } from '../../../../server/testServer';
import {
  getAllCompanyAndPersons,
  getBuildContractorCode,
  getProjectSegments,
  hasAuthority,
} from './contractors';

const server = freshServer('contractor');
const TARGET = 'Domvale_Project_Build_Node';

/**
 * No steps are passed to getProjectSegments, so it regards the segments as known and lets a failed
 * request pass. The last test passes the step for that reason.
 */
const loadNode = async (): Promise<BuildingPlanNode> => {
  const [node] = (await getBuildNodes()).data.content;
  await Promise.all([getAllCompanyAndPersons(node.projectId), getProjectSegments(node.projectId)]);
  return node;
};

// The first row meets all conditions. Each of the others breaks one: the step is finished, the
// right is only to browse, the unit is another, or the user does not belong to it.
it.each<[string, string[], string, NodeState, boolean]>([
  ['contractor', ['ModifyAll'], 'SG-01', 'UNFINISHED', true],
  ['contractor', ['ModifyAll'], 'SG-01', 'DELAY_FINISHED', false],
  ['contractor', ['BrowseAll'], 'SG-01', 'IN_PROGRESS', false],
  ['contractor', ['ModifyAll'], 'SG-02', 'IN_PROGRESS', false],
  ['supervisor', ['ModifyAll'], 'SG-01', 'IN_PROGRESS', false],
])(
  'lets %s with %j report to %s on a step that is %s: %s',
  async (username, rights, code, state, isAllowed) => {
    await server.enter(username);
    storage.setActionRights(TARGET, rights, true, storage.enterprise);
    expect(hasAuthority({ ...(await loadNode()), state }, code)).toBe(isAllowed);
  },
);

it('still knows the contractor when the server does not answer', async () => {
  const node = await loadNode();
  await server.control('faults', { path: '/pmbasic/projects', status: 500 });
  // The first load has filled the storage, so this one must neither reject nor empty it.
  await loadNode();
  expect(getBuildContractorCode(node)).toBe('SG-01');
  expect(storage.getCompanies(node.projectId)).not.toEqual([]);
});

it('does not hide from the contractor that nobody could tell who he is', async () => {
  // Without this right a failed request would be passed over, as the user could not report on
  // steps anyway.
  storage.setActionRights(TARGET, ['ModifyAll'], true, storage.enterprise);
  // Fetched directly and not by loadNode, which would note the people and the segments before the
  // fault is set.
  const [node] = (await getBuildNodes()).data.content;
  await server.control('faults', { path: '/pmbasic/projects', status: 500 });
  await expect(getAllCompanyAndPersons(node.projectId)).rejects.toBeDefined();
  await expect(getProjectSegments(node.projectId, [node])).rejects.toBeDefined();
});
