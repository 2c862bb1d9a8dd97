/*
 * Runs the rights service against a test server and checks what its questions answer as loads
 * succeed, fail, overlap or are overtaken by another user, project or tenant. The usual order is
 * to sign in with server.enter, load a scope with loadAuthoritys and then fetch a module's rights
 * with getModuleAuthTargets; the answers are read from storage afterwards. Faults given to
 * server.control change how a path responds, and its log shows which requests were really made.
 */
import { storage } from '@/core/storage';
import { QC_STATE_STAGED, QC_STATE_UNRECTIFIED } from '@/framework/constants';
import { freshServer } from '../../../server/testServer';
import * as rights from '.';

const server = freshServer();
const HUB = 'Domvale_Shortcut_For_Mobile';
const QUALITY = 'Domvale_Integration_Quality_Manage_For_Mobile';
const FIRST = 1001;
const SECOND = 1002;

/**
 * Gives the logged paths with that beginning, repeats included, so that tests can count requests
 * as well as compare them.
 */
const requests = async (start: string) =>
  (await server.control('log'))
    .map(({ path }: { path: string }) => path)
    .filter((path: string) => path.startsWith(start));

// The last two columns ask about deleting an inspection in two states. The supervisor may delete a
// staged one but not one that awaits rectification; of the four logins the owner alone may delete
// both.
it.each([
  ['supervisor', { create: true, rectify: false, review: true, draft: true, submitted: false }],
  ['contractor', { create: false, rectify: true, review: false, draft: false, submitted: false }],
  ['viewer', { create: false, rectify: false, review: false, draft: false, submitted: false }],
  ['owner', { create: true, rectify: true, review: true, draft: true, submitted: true }],
])('knows what the %s may do', async (login, expected) => {
  await server.enter(login);
  // Nothing is loaded yet, so the module is absent. This shows that the true at the end comes from
  // the load.
  expect(rights.isQualityShow()).toBe(false);
  expect(await rights.loadAuthoritys(FIRST)).toBe(true);
  await rights.getModuleAuthTargets(FIRST, HUB);
  expect({
    create: rights.isQualityCreate(),
    rectify: rights.isCreateRectify(),
    review: rights.isCreateReview(),
    draft: rights.isQualityDelete('inspection', QC_STATE_STAGED),
    submitted: rights.isQualityDelete('inspection', QC_STATE_UNRECTIFIED),
  }).toEqual(expected);
  // Browsing is open to all four logins, so the differences above lie in the actions alone.
  expect([rights.isQualityBrowser(), rights.isQualityShow()]).toEqual([true, true]);
});

it('asks for the rights of a module once for each load of the scope', async () => {
  await server.enter('supervisor');
  await rights.loadAuthoritys(FIRST);
  // A tile is tapped while the home page still loads them.
  await Promise.all([rights.getModuleAuthTargets(FIRST, HUB), rights.getModuleAuthTargets(FIRST, QUALITY)]);
  const asked = await requests('/account/authTargets');
  expect(asked.length).toBeGreaterThan(1);
  // The two overlapping calls want some of the same rights. A repeated request would make the set
  // smaller than the list: three paths with one repeated would leave two.
  expect(new Set(asked).size).toBe(asked.length);
  // The module's rights are already stored, so the answer is an empty list without a request. The
  // same goes for the unknown code X, and the unchanged log below proves both.
  expect(await rights.getModuleAuthTargets(FIRST, QUALITY)).toEqual([]);
  expect(await rights.getModuleAuthTargets(FIRST, 'X', '0', true)).toEqual([]);
  expect(await requests('/account/authTargets')).toEqual(asked);
  // A new load of the scope makes the rights due again. Just one request is added, as only this
  // module is asked for.
  await rights.loadAuthoritys(FIRST);
  await rights.getModuleAuthTargets(FIRST, QUALITY);
  expect(await requests('/account/authTargets')).toHaveLength(asked.length + 1);
});

const CHECK = 'Domvale_Integration_Quality_Check';
const AUTH_TARGETS = '/account/authTargets';
const LOST = { path: AUTH_TARGETS, drop: true };
/**
 * A status of 400 with this body means a passing trouble, not a refusal, so it must not cost
 * anybody a right.
 */
const BUSY = { status: 400, body: { code: 'BUSINESS_EXCEPTION', message: '系统繁忙' } };
const ONLY_LOOK = [{ authTargetCode: CHECK, actionRights: ['BrowseAll'] }];

// The pairs stand for browsing and creating. Failures that say nothing about rights leave both as
// they were, while a real answer counts: a shorter list, an empty one, a 403, or a module list
// without the module. In the last row the rights request is lost as well, so the right must go
// because the module has gone.
it.each([
  ['the answer gets lost', LOST, [true, true]],
  ['the server fails', { path: AUTH_TARGETS, status: 500 }, [true, true]],
  ['the server is busy', { path: AUTH_TARGETS, ...BUSY }, [true, true]],
  [
    'a part of the server is away, and its gateway knows no address',
    { path: AUTH_TARGETS, status: 404 },
    [true, true],
  ],
  ['the right is taken away', { path: AUTH_TARGETS, body: ONLY_LOOK }, [true, false]],
  ['there is no right left', { path: AUTH_TARGETS, body: [] }, [false, false]],
  ['the module is refused', { path: AUTH_TARGETS, status: 403 }, [false, false]],
  ['the module is gone', [{ path: '/account/modules', body: { moduleCodes: [HUB] } }, LOST], [false, false]],
])('after another start somebody may do what he could before, until %s', async (_, fault, expected) => {
  await server.enter('supervisor');
  await rights.loadAuthoritys(FIRST);
  await rights.getModuleAuthTargets(FIRST, QUALITY);
  await rights.loadAuthoritys(FIRST);
  // Loading the scope anew keeps the earlier rights usable until the module's own request is
  // answered.
  expect([rights.isQualityBrowser(), rights.isQualityCreate()]).toEqual([true, true]);

  await server.control('faults', fault);
  await rights.loadAuthoritys(FIRST);
  // The call may reject under some of these faults; what matters here is what stays stored.
  await rights.getModuleAuthTargets(FIRST, QUALITY).catch(() => undefined);
  expect([rights.isQualityBrowser(), rights.isQualityCreate()]).toEqual(expected);

  // Once the server answers normally again, the next load brings back whatever the fault had taken
  // away.
  await server.control('faults', []);
  await rights.loadAuthoritys(FIRST);
  await rights.getModuleAuthTargets(FIRST, QUALITY);
  expect(rights.isQualityCreate()).toBe(true);
});

it('asks again for rights of which a new phone knows nothing', async () => {
  await server.enter('supervisor');
  await rights.loadAuthoritys(FIRST);
  // With times at 1 the first request fails and the next succeeds. Nothing is stored to fall back
  // on, so the single call below has to end with the right in place.
  await server.control('faults', { path: AUTH_TARGETS, status: 500, times: 1 });
  await rights.getModuleAuthTargets(FIRST, QUALITY);
  expect(rights.isQualityCreate()).toBe(true);
});

it('keeps what an older app has stored', async () => {
  await server.enter('supervisor');
  await rights.loadAuthoritys(FIRST);
  await rights.getModuleAuthTargets(FIRST, QUALITY);
  // Removing these two notes imitates the storage of an older app. The rights themselves stay and
  // have to survive a lost answer without the notes.
  for (const note of ['namedTargets', 'tenantId']) storage.setActionRights(note, null);
  await server.control('faults', LOST);
  await rights.loadAuthoritys(FIRST);
  await rights.getModuleAuthTargets(FIRST, QUALITY);
  expect(rights.isQualityCreate()).toBe(true);
  await server.control('faults', []);
  await server.control('faults', { path: AUTH_TARGETS, body: [] });
  // No load of the scope comes in between, so the lost answer must have left the module due for
  // asking. The empty list that now arrives is a real answer and removes the right.
  await rights.getModuleAuthTargets(FIRST, QUALITY);
  expect(rights.isQualityCreate()).toBe(false);
});

it('takes a right away only when no module grants it any more', async () => {
  await server.enter('owner');
  await rights.loadAuthoritys(FIRST);
  // The names become Domvale_Construction_Model_For_Mobile and
  // Domvale_Construction_Model_View_For_Mobile, two modules that both grant the right to browse
  // models.
  const [model, view] = ['Model', 'Model_View'].map(name => `Domvale_Construction_${name}_For_Mobile`);
  for (const code of [model, view]) await rights.getModuleAuthTargets(FIRST, code);
  await rights.loadAuthoritys(FIRST);
  await server.control('faults', { path: AUTH_TARGETS, body: [] });
  await rights.getModuleAuthTargets(FIRST, model);
  // The first module has just answered with nothing, but the second still grants the right from
  // before; it falls only when that one answers with nothing too.
  expect(rights.isDocModelBrowser()).toBe(true);
  await rights.getModuleAuthTargets(FIRST, view);
  expect(rights.isDocModelBrowser()).toBe(false);
});

it('gives nobody in one portal the rights that he has in that of another tenant', async () => {
  const PLAN = 'Domvale_Project_Internal_Node_For_Mobile';
  await server.enter('owner', 0, 9002);
  await rights.loadAuthoritys('enterprise');
  await rights.getModuleAuthTargets('enterprise', PLAN);
  // Loading again for the same tenant keeps the right, so its loss further down is due to the
  // change of tenant.
  await rights.loadAuthoritys('enterprise');
  expect(rights.isInternalNodeModifyAll()).toBe(true);
  // Both tenants use the same scope name, enterprise, so what was stored for 9002 must not be
  // taken for a right in 9001.
  storage.saveLastTenant(9001);
  await rights.loadAuthoritys('enterprise');
  expect(rights.isInternalNodeModifyAll()).toBe(false);
});

it('gives the rights of a running request to the project that was asked about', async () => {
  await server.enter('supervisor');
  await rights.loadAuthoritys(FIRST);
  await rights.loadAuthoritys(SECOND);
  // The delay of 200 ms keeps the request open while the current project changes from the first to
  // the second.
  await server.control('faults', { path: '/account/authTargets', delayMs: 200 });
  const running = rights.getModuleAuthTargets(FIRST, QUALITY);
  storage.saveProject(SECOND, '');
  await running;
  expect(rights.isQualityCreate()).toBe(false);
  // The second project must not be marked as loaded either, or it would never ask for its own
  // rights.
  expect(rights.getModuleInfoByCode(QUALITY).loaded).toBe(false);
  storage.saveProject(FIRST, '');
  expect(rights.isQualityCreate()).toBe(true);
});

it('drops what arrives for a user who has signed out', async () => {
  await server.enter('owner');
  await server.control('faults', { path: '/app/modules', delayMs: 500 });
  const running = rights.loadAuthoritys(FIRST);
  // After 100 ms the load is under way, and the delay of 500 ms is meant to hold its answer back
  // until the viewer has signed in. The empty object below is what getMenuInfoById gives when no
  // menu is stored.
  await new Promise(done => setTimeout(done, 100));
  await server.enter('viewer');
  await running;
  expect(rights.getMenuInfoById('root')).toEqual({});
});

// Each row breaks another request of the same load. Whichever fails, the load answers false and
// leaves the stored modules and rights untouched, not half replaced.
it.each([
  ['the menus', '/app/portals'],
  ['the module codes', '/account/modules'],
  ['the modules', '/app/modules'],
])('keeps what the project had when %s cannot be loaded', async (_, path) => {
  await server.enter('supervisor');
  await rights.loadAuthoritys(FIRST);
  await rights.getModuleAuthTargets(FIRST, QUALITY);
  await server.control('faults', { path, status: 500 });
  expect(await rights.loadAuthoritys(FIRST)).toBe(false);
  expect([rights.isQualityShow(), rights.isQualityCreate()]).toEqual([true, true]);
});

const MODULES = '/account/modules';
const NO = { status: 403, body: { message: '您没有该项目的权限' } };

// The flag tells whether the project counts as refused; the load itself answers false in every
// row. Only a 403 for the module codes that carries the server's own message counts. A 403 with an
// HTML page comes from a proxy, and other errors say nothing about access. In the second row the
// refusal comes late, after the other requests have failed, and must still be noticed.
it.each([
  ['no to its modules', [{ path: MODULES, ...NO }], true],
  [
    'no to them, and is away for the rest',
    [
      { path: MODULES, delayMs: 200, ...NO },
      { path: '/app', status: 503 },
    ],
    true,
  ],
  ['no to its menus', [{ path: '/app/portals/menus', ...NO }], false],
  ['no to the names of its modules', [{ path: '/app/modules', ...NO }], false],
  ['that it is busy', [{ path: MODULES, ...BUSY }], false],
  ['that it knows no such address', [{ path: MODULES, status: 404 }], false],
  ['an error of its own', [{ path: MODULES, status: 500 }], false],
  ['nothing, but a proxy says no', [{ path: MODULES, status: 403, body: '<html>Forbidden</html>' }], false],
  ['nothing', [{ path: MODULES, drop: true }], false],
])('takes a project for refused when the server says %s: %j', async (_, faults, expected) => {
  await server.enter('supervisor');
  await rights.loadAuthoritys(FIRST);
  await server.control('faults', faults);
  expect([await rights.loadAuthoritys(FIRST), storage.isScopeRefused(FIRST)]).toEqual([false, expected]);
  expect(storage.isScopeRefused(SECOND)).toBe(false);
  await server.control('faults', []);
  // A refusal is not final: the next load that succeeds clears it.
  expect([await rights.loadAuthoritys(FIRST), storage.isScopeRefused(FIRST)]).toEqual([true, false]);
});

it('refuses a project only to whom the server has refused it', async () => {
  await server.enter('supervisor');
  // The refusal is meant for the supervisor but arrives when the viewer is signed in, who must not
  // inherit it.
  await server.control('faults', { path: MODULES, delayMs: 200, ...NO });
  const running = rights.loadAuthoritys(FIRST);
  await server.enter('viewer');
  await running;
  expect(storage.isScopeRefused(FIRST)).toBe(false);
});

it('loads a tenant without an enterprise portal, asking for no modules', async () => {
  await server.enter('supervisor');
  // Having no portal is a valid result, so the load answers true with empty menus and does not
  // request modules. Tenant 9002 has a portal and shows the difference.
  expect(await rights.loadAuthoritys('enterprise', 9001)).toBe(true);
  expect(storage.getAppMenus('enterprise')).toEqual({});
  expect(await requests('/app/modules')).toEqual([]);
  expect(await rights.loadAuthoritys('enterprise', 9002)).toBe(true);
  expect(Object.keys(storage.getAppMenus('enterprise'))).not.toEqual([]);
});

it('keeps the menus of the enterprise portal while another tenant is looked into', async () => {
  await server.enter('supervisor', 0, 9002);
  await rights.loadAuthoritys('enterprise');
  // The chosen tenant is still 9002; the load for 9001 must not overwrite the menus stored for it.
  await rights.loadAuthoritys('enterprise', 9001);
  expect(rights.getMenuInfoById('root', 'enterprise').name).toBe('企业门户');
});

it('asks for rights again that could not be loaded offline', async () => {
  await server.enter('supervisor');
  await rights.loadAuthoritys(FIRST);
  // False means offline: the flag says whether the device is online. The call made in that state
  // must not mark the module as loaded, or the later one would return without asking.
  storage.setOfflineState(false);
  await rights.getModuleAuthTargets(FIRST, QUALITY);
  storage.setOfflineState(true);
  await rights.getModuleAuthTargets(FIRST, QUALITY);
  expect(rights.isQualityCreate()).toBe(true);
});

it('hides online-only menus offline', async () => {
  await server.control('reset', {
    menus: [
      { id: 1, name: '门户' },
      { id: 2, parentId: 1, name: '文档中心', code: 'Domvale_Document_For_Mobile' },
    ],
  });
  await server.enter('supervisor');
  await rights.loadAuthoritys(FIRST);
  // Menu 2 carries a code listed in onlineOnlyMenuCodes and disappears offline; menu 1 has no code
  // and stays.
  expect([rights.checkOnline(2, true), rights.checkOnline(2, false), rights.checkOnline(1, false)]).toEqual([
    true,
    false,
    true,
  ]);
});

// Just one closing slash is cut off, so an address ending in two keeps one. Without data from the
// tenant the built-in paths apply.
it.each([
  [{ drawingBaseUrl: 'https://a/d/', modelBaseUrl: 'https://a/m//' }, ['https://a/d', 'https://a/m/']],
  [undefined, ['/drawing', '/model']],
])('keeps the document addresses %j of the tenant', async (data, expected) => {
  await server.control('faults', { path: '/basis/sysconfig', body: { data } });
  await server.enter('supervisor');
  await rights.loadAuthoritys(FIRST);
  expect([storage.drawingBaseUrl(), storage.modelBaseUrl()]).toEqual(expected);
});

// The columns are models, project documents and statistics. Each code opens one more than the row
// before, since the three checks ask for increasingly wide browsing.
it.each([
  ['BrowsePublish', [true, false, false]],
  ['BrowseUnit', [true, true, false]],
  ['BrowseAll', [true, true, true]],
])('takes %s for what it is', (code, expected) => {
  for (const target of ['Domvale_Model_Document', 'Domvale_Document', 'Domvale_Integration_Dashboard'])
    storage.setActionRights(target, [code]);
  expect([rights.isDocModelBrowser(), rights.isDocProjectBrowser(), rights.isStatisticsBrowser()]).toEqual(
    expected,
  );
});

it.each([
  ['another tenant', () => rights.setTempProjectTenantId(9002)],
  ['another user', () => storage.logout()],
])('forgets what somebody may do with partner units before %s comes', async (_, change) => {
  await server.enter('owner');
  // This has to come first: loadPartnerAuthority drops an answer for a tenant other than the one
  // set here.
  rights.setTempProjectTenantId(9001);
  await rights.loadPartnerAuthority(9001);
  expect(rights.isHasModifyAll(storage.partnerRights)).toBe(true);
  change();
  // A failed load keeps the known rights, so with the server down they can only be gone if the
  // change itself cleared them.
  await server.control('faults', { path: '/', status: 502 });
  await rights.loadPartnerAuthority(9001);
  expect(rights.isHasModifyAll(storage.partnerRights)).toBe(false);
});

it('reads the rights on plan nodes from the enterprise portal', () => {
  storage.saveProject(1001, '');
  // The last argument files the right under the enterprise scope although project 1001 is current.
  storage.setActionRights('Domvale_Project_Internal_Node', ['ModifyAll'], true, 'enterprise');
  expect(rights.isInternalNodeModifyAll()).toBe(true);
});
