/*
 * Checks over HTTP-like calls which right opens which route, and how the author of a bill or
 * document is treated differently from others. One table of calls feeds both the people put in by
 * the reset and the test cases, so the two meet by index: p0 holds no right, and the person after
 * him holds the right of the first row. That block resets its server once and runs all rows on the
 * same data. The blocks for bills and documents instead play through short stories in which one
 * person makes something and another tries to change it.
 */
import { hashPassword } from './auth';
import { freshServer, sharedServer } from './testServer';

/**
 * The targets in the table are built from these prefixes and must match the names in the rules
 * letter for letter: a target that the rules don't list is open to nobody, so a slip here shows as
 * a 403 for the person who should get in.
 */
const INTEGRATION = 'Domvale_Integration_';
const QUALITY = `${INTEGRATION}Quality_`;
const HEALTH = 'Domvale_AntiEpidemic_';
const ON_HEALTH = '/health/1001/antiepidemic';
const FORMS = '/vk-business/1001/inspectionForms';
const BOARD = `${INTEGRATION}Dashboard`;
/**
 * A fixed day instead of the current one, so that the calls are the same on every run.
 */
const TODAY = '2026-05-15';
/**
 * Start and end are the same day. The rows that use it test the right and not the figures.
 */
const STATS = `startDate=${TODAY}&endDate=${TODAY}`;
const GARAGE = '/halcyra-statistics/statistics/project/1001/garages';

/** Each call with the one right that opens it. */
const CALLS: [call: string, target: string, right: string, body?: object][] = [
  ['GET /quality/1001/qualityInventory/all', `${QUALITY}Check`, 'BrowseSelf'],
  ['GET /quality/1001/qualityInventory/9001/detail', `${QUALITY}Check`, 'BrowseUnit'],
  ['GET /quality/1001/qualityPractices/9001', `${QUALITY}Check`, 'BrowseUnit'],
  ['GET /safety/1001/safetyInventory/9001/detail', `${INTEGRATION}Safety_Check`, 'BrowseAll'],
  ['GET /measurement/1001/measurementInventory/9001/detail', `${INTEGRATION}Measurement_Check`, 'BrowseAll'],
  ['POST /quality/1001/qualityInspection', `${QUALITY}Check`, 'ModifySelf', { description: '裂缝' }],
  ['POST /quality/1001/qualityAcceptance', `${QUALITY}Accept`, 'ModifySelf', { description: '裂缝' }],
  ['POST /safety/1001/safetyPractices', `${INTEGRATION}Safety_Practice`, 'ModifySelf', {}],
  ['POST /measurement/1001/measurementInspection', `${INTEGRATION}Measurement_Check`, 'ModifySelf', {}],
  [
    'POST /measurement/1001/measurementInspection/9001/qualified',
    `${INTEGRATION}Measurement_Qualify`,
    'ModifyAll',
  ],
  [`GET /quality/1001/stats/flawTrend?${STATS}`, BOARD, 'BrowseAll'],
  [`GET /safety/1001/stats/lurkingPerilTrend?${STATS}`, BOARD, 'BrowseAll'],
  ['POST /model/1001/boards/statistics/files', BOARD, 'BrowseAll', {}],
  ['GET /quality/1001/facilityAcceptance', `${QUALITY}Facility`, 'BrowseGrant'],
  ['GET /quality/1001/facilityAcceptance/9001', `${QUALITY}Facility`, 'BrowseAll'],
  ['GET /quality/1001/facilityAcceptance/fuzzyMatchResults?keywords=', `${QUALITY}Facility`, 'BrowseAll'],
  ['GET /quality/1001/facilityAcceptance/model/1/elements', `${QUALITY}Facility`, 'BrowseAll'],
  ['POST /quality/1001/facilityAcceptance', `${QUALITY}Facility`, 'ModifySelf', {}],
  ['GET /quality/1001/facilityAcceptances', `${QUALITY}Facility`, 'BrowseAll'],
  ['GET /quality/1001/facilityAcceptances/9001/detail', `${QUALITY}Facility`, 'BrowseAll'],
  ['GET /quality/1001/facilityAcceptances/state/summary', `${QUALITY}Facility`, 'BrowseAll'],
  [`GET ${FORMS}`, `${INTEGRATION}InspectionForm_Check`, 'BrowseSelf'],
  [`GET ${FORMS}/9001`, `${INTEGRATION}InspectionForm_Check`, 'BrowseAll'],
  [`GET ${FORMS}/9001/currentProcedure`, `${INTEGRATION}InspectionForm_Check`, 'BrowseAll'],
  [`POST ${FORMS}/9002/records`, `${INTEGRATION}InspectionForm_Check`, 'ModifyAll', {}],
  [`POST ${FORMS}/9002/records/inBatch`, `${INTEGRATION}InspectionForm_Check`, 'ModifyAll', { records: [] }],
  [`DELETE ${FORMS}/9001`, `${INTEGRATION}InspectionForm_Check`, 'DeleteAll'],
  [`GET ${ON_HEALTH}/body/temperature`, `${HEALTH}TemperatureCheck`, 'BrowseAll'],
  [`POST ${ON_HEALTH}/body/temperature`, `${HEALTH}TemperatureCheck`, 'BrowseAll', {}],
  [`GET ${ON_HEALTH}/laborSystem/staff`, `${HEALTH}TemperatureCheck`, 'BrowseAll'],
  [`GET ${ON_HEALTH}/visitor/registration`, `${HEALTH}Visitor_Person`, 'BrowseAll'],
  [`POST ${ON_HEALTH}/visitor/registration`, `${HEALTH}Visitor_Person`, 'BrowseAll', {}],
  [`GET ${ON_HEALTH}/vehicle/registration`, `${HEALTH}Visitor_Vehicle`, 'BrowseAll'],
  [`POST ${ON_HEALTH}/vehicle/registration`, `${HEALTH}Visitor_Vehicle`, 'BrowseAll', {}],
  // Visitors and vehicles share a menu.
  [`GET ${ON_HEALTH}/vehicle/registration`, `${HEALTH}Visitor_Person`, 'ModifySelf'],
  [`POST ${ON_HEALTH}/visitor/registration`, `${HEALTH}Visitor_Vehicle`, 'BrowseAll', {}],
  [`GET ${ON_HEALTH}/disinfection`, `${HEALTH}DisinfectionSterilization`, 'BrowseAll'],
  [`GET ${ON_HEALTH}/disinfection/9001/detail`, `${HEALTH}DisinfectionSterilization`, 'BrowseAll'],
  [`POST ${ON_HEALTH}/disinfection`, `${HEALTH}DisinfectionSterilization`, 'ModifySelf', {}],
  [`GET ${ON_HEALTH}/supply`, `${HEALTH}Supplies_InStock`, 'BrowseAll'],
  [`GET ${ON_HEALTH}/supply?inStorage=false`, `${HEALTH}Supplies_OutStock`, 'BrowseAll'],
  [`GET ${ON_HEALTH}/supply/statistics`, `${HEALTH}Supplies_OutStock`, 'BrowseAll'],
  [`GET ${GARAGE}`, 'Domvale_Project_Build_Node', 'BrowseAll'],
  [`POST ${GARAGE}`, 'Domvale_Project_Build_Node', 'BrowseAll', {}],
  ['POST /basis/masterData/basicData?entityType=X', 'Domvale_Materials_Facility_Dict', 'ModifyAll', {}],
  ['PUT /pmbasic/projects/1001', 'Domvale_Project_List', 'ModifyAll', { code: 'X', name: 'X' }],
  ['POST /pmbasic/projects/1001/buildings', 'Domvale_Project_List', 'ModifyAll', {}],
  ['POST /pmbasic/partners', 'Domvale_MasterData_Partner', 'ModifyAll', {}],
  ['GET /doc/1001/docs/versions/3001/root', 'Domvale_Document', 'BrowseUnit'],
  ['GET /model/1001/docs/versions/3102/root', 'Domvale_Model_Document', 'BrowsePublish'],
];

/**
 * The key is what the rights are granted on, the value lists the rights held there, such as
 * BrowseAll on the dashboard.
 */
type Rights = Record<string, string[]>;

/** People of the first tenant with these rights in its first project; their ids there count from 700. */
const people = (rights: Rights[]) => {
  // Hashed once and shared, since the table makes dozens of accounts and none of the tests needs
  // different passwords.
  const password = hashPassword('abc123');
  // The index ties account, login and membership together: index 2 gives account 102 with login p2
  // and membership 702, which points back to 102. Whoever changes one of the formulas has to
  // change accountId with it.
  return {
    accounts: rights.map((_, index) => ({
      id: 100 + index,
      login: `p${index}`,
      name: `p${index}`,
      password,
    })),
    memberships: rights.map((own, index) => ({
      id: 700 + index,
      accountId: 100 + index,
      tenantId: 9001,
      projectIds: [1001],
      rights: own,
    })),
  };
};

// Each row is asked twice with the same path and body, first by p0 and then by the person with the
// right, so the right is what makes the difference.
describe('a call', () => {
  const server = sharedServer();
  // The empty object in front becomes p0, which moves each row on by one: row 0 belongs to p1. The
  // cases below add the same one to their index.
  beforeAll(() =>
    server.control('reset', people([{}, ...CALLS.map(([, target, right]) => ({ [target]: [right] }))])),
  );

  // A call holds one space, between method and path, so the split gives exactly two parts; a query
  // with a raw space would be cut off. The const assertion keeps the three values a tuple, which
  // can then be spread into the arguments.
  const cases = CALLS.map(([call, target, right, body], index) => {
    const [method, path] = call.split(' ');
    return { call, target, right, login: `p${index + 1}`, ask: [method, path, body] as const };
  });

  it.each(cases)('$call opens to who has $right on $target, and to nobody else', async ({ login, ask }) => {
    // It has to be 403 and not 400, though many bodies are empty: the right must be judged before
    // the fields are, or p0 would learn what is missing instead of being turned away.
    expect((await server.ask('p0', ...ask)).refused).toBe(403);
    // What he sends is incomplete here and there, but nobody sends him away.
    expect([undefined, 400]).toContain((await server.ask(login, ...ask))?.refused);
  });
});

describe('a bill', () => {
  const server = freshServer();
  // With 'Inspection' this gives /quality/1001/qualityInspection.
  const bills = (billType: string) => `/quality/1001/quality${billType}`;

  it('is judged by its own kind, whatever the path says', async () => {
    // p0 may change and delete all inspections but holds nothing on acceptances; p1 has rights on
    // acceptances alone. A server that judged by the path would let p0 through below.
    const mayDelete = { [`${QUALITY}Check`]: ['ModifySelf', 'ModifyAll', 'DeleteAll'] };
    await server.control(
      'reset',
      people([mayDelete, { [`${QUALITY}Accept`]: ['ModifySelf', 'DeleteSelf'] }]),
    );
    // Creating it makes p1 the author, which his DeleteSelf further down depends on.
    const { id } = await server.ask('p1', 'POST', bills('Acceptance'), { description: '裂缝' });
    // Both go to the path of inspections, though the bill is an acceptance. They run at the same
    // time, which does no harm because neither may change anything.
    const attempts = ['DELETE', 'PUT'].map(method =>
      server.ask('p0', method, `${bills('Inspection')}/${id}`, method === 'PUT' ? {} : undefined),
    );
    expect(await Promise.all(attempts)).toMatchObject([{ refused: 403 }, { refused: 403 }]);
    // Nor may its author turn it into a kind that he may not create.
    expect(await server.ask('p1', 'PUT', `${bills('Inspection')}/${id}`, {})).toMatchObject({ refused: 403 });
    // The path is still the wrong one, yet the author gets through with DeleteSelf on acceptances.
    // It also shows that the refused attempts left the bill in place.
    expect(await server.ask('p1', 'DELETE', `${bills('Inspection')}/${id}`)).toMatchObject({ id });
  });
});

describe('documents', () => {
  // The tests rename, delete and copy in the same folder 4000, and two of them make a folder 甲
  // there, so none may build on what another has left.
  const server = freshServer();
  // Changes to entries go to this path, while listing and uploading go to the one below; both mean
  // container 3001.
  const FILES = '/tolvex/doc/containers/3001/files';
  const DOCS = '/doc/1001/docs/versions/3001/files';
  // userPrivilege is what the server says the user may do with the entry. The tests compare it
  // with what the server then really allows.
  type Entry = { fileId: number; name: string; userPrivilege: { update: boolean; delete: boolean } };
  // Without withPrivilege the test would not be asking for userPrivilege, on which the comparisons
  // rest.
  const list = async (user: string, parent = 4000): Promise<Entry[]> =>
    server.ask(user, 'GET', `${DOCS}/children?fileId=${parent}&withPrivilege=true`);
  // The cast hides a missing entry: if the name isn't listed, the test fails where a field of the
  // result is first read.
  const find = async (user: string, name: string, parent?: number) =>
    (await list(user, parent)).find(entry => entry.name === name) as Entry;
  // The names are Chinese and travel in the query, so they have to be encoded.
  const makeFolder = (user: string, name: string, parent = 4000): Promise<Entry> =>
    server.ask(user, 'POST', `${FILES}?parentId=${parent}&fileName=${encodeURIComponent(name)}`);

  it('offer each change to whom it is open', async () => {
    const entries = await list('supervisor');
    // Two different values mean that some entries may be changed and some not. Without this check
    // a list of one sort would pass the loop with half of the rule untested.
    expect(new Set(entries.map(({ userPrivilege }) => userPrivilege.update)).size).toBe(2);
    // One entry after the other, and the rename before the delete: once an entry is removed there
    // is nothing left to rename.
    for (const { fileId, name, userPrivilege } of entries) {
      // The new name is the old one, so the right is tested without changing the list that the
      // loop goes through.
      const renamed = await server.ask(
        'supervisor',
        'POST',
        `${FILES}/rename?fileId=${fileId}&targetName=${encodeURIComponent(name)}`,
      );
      // The name stands on both sides so that a failure tells which entry it was.
      expect([name, renamed.refused]).toEqual([name, userPrivilege.update ? undefined : 403]);
      // A delete that succeeds may answer with nothing, hence the optional access to its refusal
      // below.
      const removed = await server.ask('supervisor', 'DELETE', `${FILES}?fileId=${fileId}`);
      expect([name, removed?.refused]).toEqual([name, userPrivilege.delete ? undefined : 403]);
    }
  });

  it('keep the file of somebody else from a new revision', async () => {
    const entries = await list('supervisor');
    // The dot in the name picks files and leaves out folders. The first one found may be updated
    // by the supervisor, the second may not.
    const [own, others] = [true, false].map(
      wanted =>
        entries.find(entry => /\./.test(entry.name) && entry.userPrivilege.update === wanted) as Entry,
    );
    // Asking to upload under a name that the folder already has means a new revision of that file.
    const upload = ({ name }: Entry) =>
      server.ask('supervisor', 'POST', `${DOCS}/upload/operateCode`, {
        parentId: 4000,
        fileName: name,
        size: 1,
      });
    // The user's own file is granted a code of hex digits, so the refusal that follows is not one
    // of uploads in general.
    expect((await upload(own)).data).toMatch(/^[0-9a-f]+$/);
    expect(await upload(others)).toMatchObject({
      refused: 403,
      message: expect.stringContaining('不能覆盖'),
    });
    // Nor does a copy of the same name replace it.
    const folder = await makeFolder('supervisor', '甲');
    // The detour gives the supervisor a file of his own that bears the name of somebody else's: he
    // copies his file into his folder, renames the copy there, and copies it back to where the
    // name is taken.
    await server.ask(
      'supervisor',
      'POST',
      `${FILES}/copy?fileId=${own.fileId}&targetParentId=${folder.fileId}`,
    );
    // The copy has an id of its own, which is looked up in the new folder by the name it still
    // has.
    const copy = await find('supervisor', own.name, folder.fileId);
    await server.ask(
      'supervisor',
      'POST',
      `${FILES}/rename?fileId=${copy.fileId}&targetName=${encodeURIComponent(others.name)}`,
    );
    // A batch answers with lists of what worked and what didn't, so the refusal is looked for
    // under failure and not as a status.
    expect(
      await server.ask('supervisor', 'POST', `${FILES}/copy/batch`, {
        fileIds: [copy.fileId],
        targetParentId: 4000,
      }),
    ).toMatchObject({ success: [], failure: [{ message: expect.stringContaining('不能覆盖') }] });
  });

  it('do not go with the folder of somebody else', async () => {
    const folder = await makeFolder('supervisor', '甲');
    // The folder belongs to the supervisor, but what lies in it now belongs to the owner.
    const inner = await makeFolder('owner', '乙', folder.fileId);
    const remove = () =>
      server.ask('supervisor', 'DELETE', `${FILES}/batch`, { fileIds: [folder.fileId], purge: true });
    // His own folder stays because deleting it would take the other person's folder along.
    expect(await remove()).toMatchObject({ success: [], failure: [{ message: '文件夹中有他人创建的文件' }] });
    // The list has to agree with the refusal: he may still rename the folder, but delete is no
    // longer offered.
    expect((await find('supervisor', '甲')).userPrivilege).toMatchObject({ update: true, delete: false });
    // In the trash it is out of his reach too.
    await server.ask('owner', 'DELETE', `${FILES}?fileId=${folder.fileId}`);
    // The answer isn't looked at here. Whether the attempt failed shows after the recovery, which
    // could not bring back what had been purged.
    await server.ask('supervisor', 'DELETE', `${FILES}/trash?fileId=${folder.fileId}`);
    await server.ask('owner', 'POST', `${FILES}/trash/recovery?fileId=${folder.fileId}`);
    // The same id proves that the inner folder itself came back and was not made anew.
    expect((await list('owner', folder.fileId)).map(({ fileId }) => fileId)).toEqual([inner.fileId]);
  });
});
