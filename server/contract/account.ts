/*
 * Maps calls, written as method and path, to the shape their answer must take before it goes out.
 * Fields that a shape doesn't name are dropped, so a new field reaches the app only once it is
 * named here. The keys have to match the routes letter for letter, as the contract's test compares
 * both in either direction. Two shapes also change values: one evens out the steps of a password
 * reset, the other redirects the address of the drawings.
 */
import { type Contract, claiming, NOTHING, OPEN, page, record, type Shape } from './shapes';

const TENANT = record('id tenantId tenantName');
const PERSON = record('id userId loginName name phone');
/**
 * Roles are answered in this shape too, so a field added for departments would show up there as
 * well.
 */
const DEPARTMENT = record('id name');

/** A step has succeeded with 1 or true, and 200 as a number or a text. */
const STEP: Shape = answer => {
  // Both { success: 1, statusCode: 200 } and { success: true, statusCode: '200' } end as success
  // true with '200'. A missing errorMessage stays undefined and so doesn't appear in the JSON.
  const { success, statusCode, errorMessage } = answer as Record<string, unknown>;
  return { errorMessage, statusCode: String(statusCode), success: !!success };
};

/**
 * Four calls with one shape, such as 'POST /account/forgot/check'; they are spread into the
 * contract below.
 */
const RESET = Object.fromEntries(
  ['check', 'code', 'verify', 'reset'].map(step => [`POST /account/forgot/${step}`, STEP]),
);

/** Where this server has its drawings. */
export const OWN_DRAWINGS = '/plans/blueprints';

/**
 * Replaces exactly '/drawing' and lets other values through, so the same shape can stand for a
 * model's address too.
 */
const ADDRESS: Shape = address => (address === '/drawing' ? OWN_DRAWINGS : address);

const MENU = record('id parentId name code type path moduleCode ignoreAuth isModule showType icon');

const MESSAGE = record(
  'id messageType content sendTime creatorId creatorName beRead targetId targetType link',
);

/** The sign-in, what the user may see, the people of the tenant, and his messages. */
export const account: Contract = {
  'POST /account/token': record('access_token'),
  'POST /account/innerToken': OPEN,
  // The tenants are named when they are asked for.
  'GET /account/info': record('klvAccountId username initPassword', {
    accountInfo: record('name phone klvAccountId'),
  }),
  'GET /account/tenants': TENANT,
  'PUT /account/password': NOTHING,
  'POST /account/feedbacks': NOTHING,
  'POST /account/forgot/picture': record('uri signupKey'),
  'GET /account/forgot/picture/:key': claiming('image/png', OPEN),
  ...RESET,

  'GET /account/modules': record('moduleCodes'),
  'GET /account/authTargets': record('authTargetCode actionRights'),
  'GET /app/portals/menus/byPortalType': MENU,
  'GET /app/modules': record('code name', {
    extData: record('refModules type state', { baseUrl: ADDRESS }),
  }),
  'GET /app/moduleAuths/tags/modules': record('code tags'),
  'GET /basis/sysconfig/configs/:name': record('', {
    data: record('', { drawingBaseUrl: ADDRESS, modelBaseUrl: ADDRESS }),
  }),
  'GET /app/config.html': claiming('text/html', record('private-version')),
  'GET /app/private36.html': claiming('text/html', OPEN),
  'GET /app/private12.html': claiming('text/html', OPEN),
  'GET /app/sysinfo': record('sysValue'),

  'GET /admin/auths/authTargetRights/:target': record('actionRights'),
  'GET /admin/depts/memberslist': PERSON,
  'GET /admin/depts/all': DEPARTMENT,
  'GET /admin/depts/children': DEPARTMENT,
  'POST /admin/depts/:dept/members': PERSON,
  'GET /admin/users/loginName': PERSON,
  'GET /admin/roles/list': DEPARTMENT,

  'POST /notification/notifications/devices': NOTHING,
  'GET /message/messages': page(MESSAGE),
  'GET /message/messages/summary': record('messageType count'),
  'PUT /message/messages/allRead': NOTHING,
  'PUT /message/messages/:message/read': NOTHING,
};
