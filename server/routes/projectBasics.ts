/*
 * Registers the calls that list, show, create, change and remove projects, and the calls for the
 * partners of a tenant. Changes to an existing project run through changeProject, which checks the
 * right, finds the record and answers with a freshly signed picture address. Creating one is a
 * chain in fixed order: the project is inserted first because openProjectTo and equipProject need
 * its id, then it is opened to the caller and filled with its first unit, procedures and
 * documents.
 */
import { findAttachment } from '../attachments';
import type { Account } from '../auth';
import { followWork } from '../createPerson';
import { dictionary } from '../dictionaries';
import { addDocuments } from '../documents/addDocuments';
import { closeProject, openProjectTo } from '../members';
import { signAddress } from '../objects';
import { buildingsOf, describeBuilding, type Partner, segmentsOf } from '../organisation';
import type { Fields, Stored } from '../records';
import { refuse } from '../refuse';
import { requireRight } from '../rights';
import { type Call, type Router, requireFields, toPage } from '../routing';
import { addProcedures } from '../seed/inspectionForms';

const PROJECT_RIGHTS = 'Domvale_Project_List';
const PARTNER_RIGHTS = 'Domvale_MasterData_Partner';

/** Newest first. */
const projectsOf = ({ records, caller, scope }: Call): Stored<Fields>[] =>
  records
    .of('projects')
    .list(scope)
    .filter(({ id }) => caller.projectIds.includes(id))
    .sort((one, other) => other.createTime - one.createTime);

/**
 * Callers read the result without a check, so a missing project has to end the call here.
 */
const findProject = ({ records, scope, params }: Call): Stored<Fields> =>
  records.of('projects').get(params.project, { tenantId: scope.tenantId }) ?? refuse(404, '项目不存在');

/**
 * The address is signed for each answer and put on a copy, so nothing is stored here. If no
 * attachment is found, attachmentInfo goes out undefined, even when the record holds one.
 */
const withPicture = ({ records, scope, request }: Call, project: Stored<Fields>) => {
  const { tenantId } = scope;
  const picture = findAttachment(records, { tenantId }, project.attachmentInfo?.objectId ?? '');
  const url = picture && signAddress(request, picture.object, picture.name);
  return { ...project, attachmentInfo: url && { ...project.attachmentInfo, url } };
};

/**
 * buildingIds is text joined by commas, so ids are compared as whole strings: '3,12' becomes ['3',
 * '12'], which matches building 12 but neither 1 nor 2. A building named by several segments
 * appears under each of them.
 */
const segmentsWithBuildings = ({ records, scope }: Call) => {
  const buildings = buildingsOf(records, scope).map(describeBuilding);
  return segmentsOf(records, scope).map(segment => {
    const ids = segment.buildingIds.split(',');
    return { ...segment, buildings: buildings.filter(({ id }) => ids.includes(String(id))) };
  });
};

const DICTIONARIES = [
  ['BusinessTypeDict', 'projectTypeCode', 'projectTypeName'],
  ['RegionDict', 'regionCode', 'regionName'],
  ['ProjectStageDict', 'projectStatusCode', 'projectStatusName'],
];

/** The app sends a new project with codes alone. */
const withNames = ({ records, scope }: Call, body: Fields): Fields => {
  // The dictionary's name wins over one sent in the body; the body's name stays only when the code
  // has no entry with a name.
  const names = DICTIONARIES.map(([entityType, code, name]) => {
    const entry = dictionary(records, scope, entityType).find(({ props }) => props.code === body[code]);
    return [name, entry?.props.name ?? body[name]];
  });
  return { ...body, ...Object.fromEntries(names) };
};

/**
 * The right is checked before the lookup, so a caller without it is refused whether or not the
 * project exists.
 */
const changeProject = (call: Call, changes: Fields) => {
  requireRight(call.caller, PROJECT_RIGHTS, 'edit');
  return withPicture(call, call.records.of('projects').update(findProject(call).id, changes));
};

/**
 * Nobody could add these in the app: the tenant's own unit, with whoever makes the project, the procedures, and the
 * folder of the documents.
 */
const equipProject = ({ records, caller }: Call, projectId: number) => {
  const { tenantId, id: userId, name, phone, role: title } = caller;
  const own = records.of<Partner>('partners').find('code', 'NBDW', { tenantId });
  const loginName = records.of<Account>('accounts').get(caller.accountId)?.login;
  // id and userId are both the caller's id: the member calls find a member by id but spot
  // duplicates by userId.
  const maker = { id: userId, userId, loginName, name, phone, title, authPeriod: -1, active: true };
  // Without such a partner the project gets no unit here, while the steps below still run.
  if (own)
    records
      .of('units')
      .insert(
        { coperationId: own.id, coperationAuthEnum: 'NBDW', coperationRoles: [maker] },
        { tenantId, projectId },
      );
  followWork(records, userId);
  addProcedures(records, { tenantId, projectId });
  addDocuments(records, { tenantId, projectId });
};

const addProjects = ({ get, post, put, delete: remove }: Router) => {
  get('/pmbasic/projects/available', call => {
    const keyword = call.query.get('nameKeyword') ?? '';
    return toPage(
      projectsOf(call).filter(({ name }) => name.includes(keyword)),
      call.query,
    );
  });
  get('/pmbasic/projects/available/simple', call => {
    // Codes may be repeated, joined by commas, or both: 'A,B' and 'C' become A, B and C. With no
    // parameter the list stays empty and the filter lets every project through.
    const codes = call.query.getAll('projectStatusCodes').flatMap(code => code.split(','));
    return projectsOf(call).filter(
      ({ projectStatusCode }) => codes.length === 0 || codes.includes(projectStatusCode),
    );
  });
  get('/pmbasic/projects/:project', call => ({
    ...withPicture(call, findProject(call)),
    segments: segmentsWithBuildings(call),
  }));
  post('/pmbasic/projects', call => {
    const { records, caller, scope, body } = call;
    requireRight(caller, PROJECT_RIGHTS, 'edit');
    requireFields(body, 'code', 'name');
    // The body is spread first, so an id or createTime it carries is overridden. createTime comes
    // from the server's clock and decides the order in projectsOf.
    const project = records
      .of('projects')
      .insert({ ...withNames(call, body), id: undefined, createTime: Date.now() }, scope);
    openProjectTo(records, caller.id, project.id);
    equipProject(call, project.id);
    return project;
  });
  put('/pmbasic/projects/:project', call => {
    requireFields(call.body, 'code', 'name');
    return changeProject(call, withNames(call, call.body));
  });
  remove('/pmbasic/projects/:project', call => {
    requireRight(call.caller, PROJECT_RIGHTS, 'delete');
    // The id is taken before the removal, since closeProject still needs it afterwards, and an
    // unknown project is refused before anything is removed.
    const { id } = findProject(call);
    call.records.of('projects').remove(id);
    closeProject(call.records, id);
  });
  post('/pmbasic/projects/:project/effectPicture', call => {
    requireFields(call.body, 'objectId');
    return changeProject(call, { attachmentInfo: call.body });
  });
  // Taking the picture off is an edit of the project, so it needs the 'edit' right and not
  // 'delete'.
  remove('/pmbasic/projects/:project/effectPicture', call =>
    changeProject(call, { attachmentInfo: undefined }),
  );
};

const addPartners = ({ get, post, put }: Router) => {
  const findPartner = ({ records, scope, params }: Call) =>
    records.of<Partner>('partners').get(params.partner, scope) ?? refuse(404, '合作单位不存在');
  get('/pmbasic/partners', ({ records, scope, query }) => toPage(records.of('partners').list(scope), query));
  get('/pmbasic/partners/:partner', findPartner);
  post('/pmbasic/partners', ({ records, scope, caller, body }) => {
    requireRight(caller, PARTNER_RIGHTS, 'edit');
    requireFields(body, 'code', 'name');
    return records.of('partners').insert({ ...body, id: undefined }, scope);
  });
  put('/pmbasic/partners/:partner', call => {
    requireRight(call.caller, PARTNER_RIGHTS, 'edit');
    requireFields(call.body, 'name');
    // findPartner runs before the update, so an unknown id ends in a 404 with nothing written.
    return call.records.of('partners').update(findPartner(call).id, call.body);
  });
};

export const projectBasicsRoutes = (router: Router): void => {
  addProjects(router);
  addPartners(router);
};
