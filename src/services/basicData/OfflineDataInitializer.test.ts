/*
 * Compares what bill forms read with a network and without one after a download of basic data.
 * `ask` puts each question of `reads` in the current mode, `offline` changes the mode for one
 * call, and `init` starts a download. `enter` runs before each test: it empties the storage, signs
 * in and loads the rights. Faults set on the server then drop, refuse or delay requests, and the
 * tests check which answers survive, what is named as missing and what is asked again.
 */
import { storage } from '@/core/storage';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { basicDataKeys } from '@/offline/basicDataKeys';
import { freshServer } from '../../../server/testServer';
import { getPmbasicSpecialty } from '../dictionaries';
import { getDocsVersionLastReleased, getDocsVersions } from '../documents/docsRootService';
import * as measurement from '../measurementService';
import { floorMappingsJobsResult, getModelHistoryElementProperty } from '../models/modelService';
import * as basics from '../projectBasics';
import * as quality from '../qualityService';
import { DOMVALE_MODULE_CODE, loadAuthoritys } from '../rights';
import * as safety from '../safetyService';
import { getMaximumSegments } from '../segments';
import { BasicInfoManager } from './BasicInfoManager';
import { hasBasicData } from './basicDataFlag';
import type { CacheProgress } from './CacheRun';
import { OfflineDataInitializer } from './OfflineDataInitializer';

// Nobody waits for a signal that the test has cut.
jest.mock('@/core/sleep', () => ({ sleep: async () => undefined }));

const PROJECT = 1001;
const server = freshServer();

/** Every question that the forms, lists and pages of bills ask in both modes. */
const reads: Record<string, () => Promise<unknown>> = {
  'the segments': () => getMaximumSegments(PROJECT),
  'the buildings': () => basics.getPmbasicBuildings(PROJECT),
  'the floors': () => basics.getFloorsByBuilding(6),
  'the floors of the models': () => floorMappingsJobsResult(PROJECT, 3102, 5),
  'the specialties': () => getPmbasicSpecialty(),
  'the newest models': () => getDocsVersionLastReleased(PROJECT, '/model'),
  'the versions of the models': () => getDocsVersions(PROJECT, '/model'),
  'the versions of the drawings': () => getDocsVersions(PROJECT, '/drawing'),
  'the projects': () => basics.getProjectsAvailable(0, 20, '', 9001),

  'the units that inspect quality': () => quality.getInspectionCompanies(PROJECT),
  'the units that construct': () => quality.getSupporters(PROJECT),
  'the units that supervise': () => basics.getCompaniesList(PROJECT, 'JLDW'),
  'the people of a unit': () => basics.getPersonList(PROJECT, 2),
  'a unit without people': () => basics.getPersonList(PROJECT, 3),
  'who can be sent a copy': () => basics.getCoperationCorpsList(PROJECT, ['NBDW', 'JLDW'], true),
  'the owner’s people': () => basics.getCoperationCorpsList(PROJECT, ['NBDW'], true),
  'the check points': () => quality.getCheckPoints(PROJECT),
  'the standards of a check point': () => quality.getStandardsItems(2),
  'the user’s kind of unit': () => quality.getQualityInventoryCurrentDeptType(PROJECT),

  'the units that inspect safety': () => safety.getSafetyInspectionCompanies(PROJECT),
  'the places of hazards': () => safety.getSafetyLocation(),
  'the kinds of hazards': () => safety.getSafetyType(),
  'the hazards': () => safety.getSafetyLurkingPerilItems(),
  'a hazard': () => safety.getSafetyLurkingPerilItem(2),

  'the parts of the works': () => measurement.getPartials(),
  'the kinds of units that measure': () => measurement.getMeasurementDictDeptTypes(PROJECT),
  'the user’s kind of them': () => measurement.getMeasurementDictCurrentDeptType(PROJECT),
  'the items to measure': () => measurement.getMeasurementItems(),
  'the kinds of elements': () => measurement.getElementTypeList(PROJECT),
};

/**
 * The answers are filed by the name of the question, so a failed comparison shows which one
 * differs; a single read that throws fails the whole round.
 */
const ask = async () => {
  const answers: Record<string, unknown> = {};
  for (const [name, read] of Object.entries(reads)) answers[name] = await read();
  return answers;
};

const openModules = () => {
  const modules = Object.fromEntries(Object.values(DOMVALE_MODULE_CODE).map(module => [module.code, module]));
  storage.setActionRights('availableModules', [modules]);
};

/**
 * The reset has to come first, or it would wipe the sign-in and the rights that the later steps
 * store.
 */
const enter = async (username = 'supervisor', projectId = PROJECT) => {
  storage.resetData();
  storage.setOfflineState(true);
  await server.enter(username, projectId);
  await loadAuthoritys(projectId);
  openModules();
};

const init = (onProgress?: (progress: CacheProgress) => void) =>
  OfflineDataInitializer.initOfflineData(onProgress);

/**
 * The flag reads the other way round from its name: `false` means no network here, `true` means
 * the server may be asked. It is set back even when the read throws, since some tests expect a
 * rejection and go on online.
 */
const offline = async <Result>(read: () => Promise<Result>): Promise<Result> => {
  storage.setOfflineState(false);
  try {
    return await read();
  } finally {
    storage.setOfflineState(true);
  }
};

beforeEach(async () => {
  // Pictures would still come in while the device is emptied for the next test.
  await server.control('faults', { path: '/tolvex/doc/viewing', status: 404 });
  await enter();
});

it('answers without the server what the server answered', async () => {
  const steps: CacheProgress[] = [];
  expect(await init(progress => steps.push(progress))).toEqual([]);
  // A request raises the total when it is queued and the done count when it settles, even if it
  // fails, so a finished run ends with both equal. The bound of 40 rules out a run that asked for
  // next to nothing.
  const { done, total } = steps.at(-1) as CacheProgress;
  expect([done, done > 40]).toEqual([total, true]);
  const online = await ask();
  // A question without an answer online would prove nothing when compared below, so null is ruled
  // out first.
  for (const [name, answer] of Object.entries(online)) expect([name, answer]).not.toEqual([name, null]);

  // With the connections cut, the offline answers can only come from the device.
  await server.control('faults', { path: '/', drop: true });
  expect(await offline(ask)).toEqual(online);
});

it('has all that a form needs before it asks where the floors of hundreds of buildings lie in the models', async () => {
  const path = `/model/${PROJECT}/models/versions/3102/integrations/floorMappings`;
  await server.control('faults', { path, status: 502 });
  expect(await init()).toEqual([]);
  const manager = new BasicInfoManager();
  // The first write sets `hasGaps` to true before the floors are asked for, and only a floors step
  // that ends without a loss sets it to false.
  expect([await hasBasicData(), await manager.hasGaps()]).toEqual([true, true]);
});

it('tells that a list has never come, without which no form opens', async () => {
  await server.control('faults', { path: `/pmbasic/projects/${PROJECT}/segments`, drop: true });
  expect(await init()).toEqual(['标段']);
  expect(await new BasicInfoManager().findMissing()).toBe('标段');
  await server.control('faults', []);
  await init();
  // This takes more than the segments: `findMissing` goes on to the buildings and then to
  // standards that have never come.
  expect(await new BasicInfoManager().findMissing()).toBeUndefined();
});

describe('a later download', () => {
  let first: Record<string, unknown>;
  const POINTS = `/quality/${PROJECT}/checkpoints`;
  const SUPPORTERS = `/pmbasic/projects/${PROJECT}/supporters?deptTypeEnums=SGDW`;

  beforeEach(async () => {
    await init();
    // What the device answers after one complete download is the baseline for both tables of cases
    // below.
    first = await offline(ask);
  });

  // A run holds its answers and writes them in one transaction once the needed lists are in, so a
  // rejection before that leaves the older rows alone. The supporters may be missing, as the next
  // table shows, but a 401 on them still ends the run.
  it.each([
    ['the check points are refused', { path: POINTS, status: 500 }],
    ['the network goes', { path: POINTS, drop: true }],
    ['the token has run out', { path: SUPPORTERS, status: 401 }],
  ])('that breaks off because %s leaves everything as it was', async (_, fault) => {
    await server.control('faults', fault);
    await expect(init()).rejects.toThrow();
    expect(await offline(ask)).toEqual(first);
  });

  // `send` has two pauses and so up to three tries, which is enough for two broken connections. A
  // 403 adds no name to the missing ones, while a 500 does.
  it.each([
    ['a connection breaks twice', { path: POINTS, drop: true, times: 2 }, []],
    ['a list never comes', { path: SUPPORTERS, drop: true }, ['参建单位']],
    ['a list is refused', { path: SUPPORTERS, status: 500 }, ['参建单位']],
    ['the user may not see a list', { path: SUPPORTERS, status: 403 }, []],
  ])('goes on when %s', async (how, fault, missing) => {
    await server.control('faults', fault);
    expect(await init()).toEqual(missing);
    // Only a list that got no answer sets `hasLost`; a refusal is an answer, so it leaves no gap
    // to be filled by another run.
    expect(await new BasicInfoManager().hasGaps()).toBe(how === 'a list never comes');
    // A run writes only the keys it has answers for, so the supporters of the first download are
    // still there.
    expect(await offline(ask)).toEqual(first);
  });
});

describe('the standards, of which there are thousands', () => {
  const STANDARDS = '/quality/acceptanceStandard/templates';
  const isThere = (id: number) => new BasicDataCache().getStandards(id).then(answer => answer !== null);
  const countAsked = async (): Promise<number> => {
    const log: { path: string }[] = await server.control('log');
    return log.filter(({ path }) => path.startsWith(STANDARDS)).length;
  };
  // The log also holds the requests of earlier runs, hence the difference.
  const countIn = async (run: () => Promise<unknown>) => {
    const before = await countAsked();
    await run();
    return (await countAsked()) - before;
  };

  it('come after all that a form needs, and the next run asks only for the missing ones', async () => {
    // The closing slash keeps the fault to check point 2, away from ids that merely begin with
    // that digit.
    await server.control('faults', { path: `${STANDARDS}/2/`, drop: true });
    expect(await init()).toEqual(['质检标准']);
    expect([await hasBasicData(), await isThere(2), await isThere(3)]).toEqual([true, false, true]);
    await expect(offline(() => quality.getStandardsItems(2))).rejects.toThrow('该检查点的质检标准未缓存');
    const manager = new BasicInfoManager();
    expect(await manager.findMissing()).toBe('质检标准');
    expect(await manager.hasOpenStandards()).toBe(true);
    await server.control('faults', []);
    // The unfinished run left its starting time in `standardsSince`. The next one takes that over
    // and skips what was stored after it, so of ten standards only number 2 is asked for.
    expect(await countIn(init)).toBe(1);
    expect([await manager.hasOpenStandards(), await isThere(2)]).toEqual([false, true]);
  });

  it('are renewed in the background after a month, and at once for a user who asks for them', async () => {
    await init();
    const manager = new BasicInfoManager();
    // Holds nothing up, but passing any pace makes `downloadBasicInfo` leave out the standards,
    // which `downloadStandards` then looks after.
    const rest = async () => undefined;
    const inBackground = () =>
      manager.downloadBasicInfo(undefined, rest).then(() => manager.downloadStandards(rest));
    expect(await countIn(inBackground)).toBe(0);
    // One day past the 30 that a stored standard lasts, so the background run asks for this one
    // and not for the other nine.
    const updateTime = Date.now() - 31 * 86_400_000;
    await new BasicDataCache().updateData({ key: basicDataKeys.standards(2), updateTime });
    expect(await countIn(inBackground)).toBe(1);
    // The background run closed the open download, so `since` is now the present moment and all
    // ten standards count as old.
    expect(await countIn(init)).toBe(10);
  });
});

it('keeps to the tables of its project when the user opens another one', async () => {
  // Not awaited, so that the project changes while requests are still under way.
  const run = init();
  storage.saveProject(1002, '');
  await run;
  expect(await offline(() => getMaximumSegments(1002))).toBeNull();
  storage.saveProject(PROJECT, '');
  expect(await offline(ask)).toEqual(await ask());
});

it('stops when somebody else signs in, whose answers must not be mixed in', async () => {
  // The expectation is attached before the other user signs in, so the rejection is already
  // handled when it comes.
  const end = expect(init()).rejects.toThrow();
  await server.enter('viewer', PROJECT);
  await end;
  expect(await offline(() => getMaximumSegments(PROJECT))).toBeNull();
  // Both accounts are looked at, because the broken run may have stored nothing under either.
  await server.enter('supervisor', PROJECT);
  expect(await offline(() => getMaximumSegments(PROJECT))).toBeNull();
});

it('takes no answer from a form that asks for the same', async () => {
  // The delay keeps the form's request open while the run asks for the same segments.
  await server.control('faults', { path: `/pmbasic/projects/${PROJECT}/segments`, delayMs: 300 });
  const form = getMaximumSegments(PROJECT);
  const run = init();
  expect((await form)?.data).toHaveLength(2);
  await run;
});

it('brings the bills that lie on a file', async () => {
  // Neither file has a `folder`, with which both downloads would return at once.
  const [model, drawing] = [4101, 4201].map(fileId => ({ fileId, name: '', versionIndex: 1 }));
  await init();
  const manager = new BasicInfoManager();
  await manager.downloadModelHistoryByItem(model, 3102);
  await manager.downloadBlueprintHistoryByItem(drawing);
  const placed: (() => Promise<{ data: unknown } | null>)[] = [
    () => quality.getElements(PROJECT, 4101),
    () => safety.getSafetyElements(PROJECT, 4101),
    () => measurement.getElementIdsByModelId(PROJECT, 4101, 1),
    () => measurement.getListByElementIds(PROJECT, 4101, 1, ['1003', '1002']),
    () => quality.getBluePrintDots(PROJECT, 4201),
    () => safety.getSafetyBluePrintDots(PROJECT, 4201),
    () => measurement.getMeasurementInventoryDrawingPositions(PROJECT, 4201),
    () => getModelHistoryElementProperty(PROJECT, 3102, 4101, 1004),
  ];
  for (const read of placed) {
    const online = await read();
    // Two empty lists would match without showing that any bill was stored.
    expect(online?.data).not.toEqual([]);
    expect(await offline(read)).toEqual(online);
  }
});
