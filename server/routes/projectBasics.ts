import { findAttachment } from '../attachments';
import { type Account, callerOf, inProject, type Membership } from '../auth';
import { createPerson, followWork } from '../createPerson';
import { dictionary } from '../dictionaries';
import { pick } from '../fields';
import { signAddress } from '../objects';
import {
  buildingsOf,
  describeBuilding,
  type Member,
  membersOf,
  type Partner,
  segmentsOf,
  unitsOf,
} from '../organisation';
import type { Fields, Records, Stored } from '../records';
import { refuse } from '../refuse';
import { may, requireRight } from '../rights';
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

const findProject = ({ records, scope, params }: Call): Stored<Fields> =>
  records.of('projects').get(params.project, { tenantId: scope.tenantId }) ?? refuse(404, '项目不存在');

const withPicture = ({ records, scope, request }: Call, project: Stored<Fields>) => {
  const { tenantId } = scope;
  const picture = findAttachment(records, { tenantId }, project.attachmentInfo?.objectId ?? '');
  const url = picture && signAddress(request, picture.object, picture.name);
  return { ...project, attachmentInfo: url && { ...project.attachmentInfo, url } };
};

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
  const names = DICTIONARIES.map(([entityType, code, name]) => {
    const entry = dictionary(records, scope, entityType).find(({ props }) => props.code === body[code]);
    return [name, entry?.props.name ?? body[name]];
  });
  return { ...body, ...Object.fromEntries(names) };
};

const changeProject = (call: Call, changes: Fields) => {
  requireRight(call.caller, PROJECT_RIGHTS, 'edit');
  return withPicture(call, call.records.of('projects').update(findProject(call).id, changes));
};

const changeProjects = (records: Records, membershipId: number, change: (ids: number[]) => number[]) => {
  const memberships = records.of<Membership>('memberships');
  const { projectIds } = memberships.get(membershipId) ?? {};
  if (projectIds) memberships.update(membershipId, { projectIds: change(projectIds) });
};

const openProjectTo = (records: Records, membershipId: number, projectId: number) =>
  changeProjects(records, membershipId, ids => [...new Set([...ids, projectId])]);

const closeProjectTo = (records: Records, membershipId: number, projectId: number) =>
  changeProjects(records, membershipId, ids => ids.filter(id => id !== projectId));

const closeProject = (records: Records, projectId: number) => {
  for (const { id, projectIds } of records.of<Membership>('memberships').list()) {
    if (!projectIds.includes(projectId)) continue;
    closeProjectTo(records, id, projectId);
    followWork(records, id);
  }
};

/**
 * After a change of the units: a project is open to those of its people who are enabled in one of them, and what they
 * do in the tenant follows.
 */
const followUnits = ({ records, scope, caller }: Call, people: Member[]) => {
  const active = membersOf(records, scope).filter(member => member.active);
  for (const { userId = 0 } of people) {
    const isIn = active.some(member => member.userId === userId);
    // Or nobody might be left who can bring anybody back.
    if (!isIn && userId === caller.id) refuse(400, '您将因此无法再进入该项目，请由其他成员操作');
    (isIn ? openProjectTo : closeProjectTo)(records, userId, scope.projectId as number);
    followWork(records, userId);
  }
  const isManaging = may(
    inProject(callerOf(records, caller.accountId, caller.tenantId), scope.projectId as number),
    PROJECT_RIGHTS,
    'edit',
  );
  if (!isManaging) refuse(400, '您将因此无法再管理该项目，请由其他成员操作');
};

/** Nobody could add these in the app: the tenant's own unit, with whoever makes the project, and the procedures. */
const equipProject = ({ records, caller }: Call, projectId: number) => {
  const { tenantId, id: userId, name, phone, role: title } = caller;
  const own = records.of<Partner>('partners').find('code', 'NBDW', { tenantId });
  const loginName = records.of<Account>('accounts').get(caller.accountId)?.login;
  const maker = { id: userId, userId, loginName, name, phone, title, authPeriod: -1, active: true };
  if (own)
    records
      .of('units')
      .insert(
        { coperationId: own.id, coperationAuthEnum: 'NBDW', coperationRoles: [maker] },
        { tenantId, projectId },
      );
  followWork(records, userId);
  addProcedures(records, { tenantId, projectId });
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
    const { id } = findProject(call);
    call.records.of('projects').remove(id);
    closeProject(call.records, id);
  });
  post('/pmbasic/projects/:project/effectPicture', call => {
    requireFields(call.body, 'objectId');
    return changeProject(call, { attachmentInfo: call.body });
  });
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
    return call.records.of('partners').update(findPartner(call).id, call.body);
  });
};

const UNITS = '/pmbasic/projects/:project/coperationCorps';

const findUnit = ({ records, scope, params }: Call) =>
  unitsOf(records, scope).find(({ id }) => id === Number(params.unit)) ?? refuse(404, '协作单位不存在');

/** Forms of bills know a unit by its company. Both count their ids from the same start. */
const findUnitOfCompany = (call: Call) =>
  unitsOf(call.records, call.scope).find(({ coperationId }) => coperationId === Number(call.params.unit)) ??
  findUnit(call);

const addUnits = ({ get, post, put, delete: remove }: Router) => {
  get('/pmbasic/projects/:project/supporters', ({ records, scope, query }) =>
    unitsOf(records, scope, query.getAll('deptTypeEnums')).map(unit => ({
      id: unit.deptId,
      deptId: unit.deptId,
      coperationId: unit.coperationId,
      code: unit.coperationCode,
      name: unit.coperationName,
      deptTypeEnum: unit.coperationAuthEnum,
    })),
  );
  get(`${UNITS}/list`, ({ records, scope, query }) => {
    const units = unitsOf(records, scope, query.getAll('coperationTypes'));
    return query.get('withMember') === 'true'
      ? units
      : units.map(({ coperationRoles: _members, ...unit }) => unit);
  });
  post(UNITS, ({ records, scope, caller, body }) => {
    requireRight(caller, PROJECT_RIGHTS, 'edit');
    requireFields(body, 'coperationAuthEnum', 'coperationId');
    const { coperationAuthEnum, coperationId } = body;
    if (!records.of('partners').get(coperationId, { tenantId: scope.tenantId }))
      refuse(400, '合作单位不存在');
    if (unitsOf(records, scope).some(unit => unit.coperationId === Number(coperationId)))
      refuse(400, '该单位已在项目中');
    const { id } = records
      .of('units')
      .insert({ coperationAuthEnum, coperationId: Number(coperationId), coperationRoles: [] }, scope);
    return unitsOf(records, scope).find(unit => unit.id === id);
  });
  put(`${UNITS}/:unit`, call => {
    requireRight(call.caller, PROJECT_RIGHTS, 'edit');
    requireFields(call.body, 'coperationAuthEnum');
    const { id, coperationRoles } = findUnit(call);
    call.records.inTransaction(() => {
      call.records.of('units').update(id, { coperationAuthEnum: call.body.coperationAuthEnum });
      followUnits(call, coperationRoles);
    });
    return findUnit(call);
  });
  remove(UNITS, call => {
    requireRight(call.caller, PROJECT_RIGHTS, 'edit');
    const ids = (call.query.get('ids') ?? '').split(',').map(Number);
    const gone = unitsOf(call.records, call.scope).filter(({ id }) => ids.includes(id));
    call.records.inTransaction(() => {
      for (const { id } of gone) call.records.of('units').remove(id);
      followUnits(
        call,
        gone.flatMap(({ coperationRoles }) => coperationRoles),
      );
    });
  });
};

/** The tenant's id of an account, if it has one. */
const findUserId = (records: Records, tenantId: number, loginName: string): number | undefined => {
  const account = records
    .of<Account>('accounts')
    .list()
    .find(({ login }) => login === loginName);
  return records
    .of<Membership>('memberships')
    .list()
    .find(one => one.accountId === account?.id && one.tenantId === tenantId)?.id;
};

const MEMBER_FIELDS = ['name', 'phone', 'title', 'roleId', 'authPeriod', 'active'];

const addMembers = ({ get, post, put, delete: remove }: Router) => {
  const saveMembers = (call: Call, coperationRoles: Member[]) => {
    const { id, coperationRoles: before } = findUnit(call);
    call.records.inTransaction(() => {
      call.records.of('units').update(id, { coperationRoles });
      followUnits(call, [...before, ...coperationRoles]);
    });
  };

  get(`${UNITS}/:unit/coperationRoles`, call =>
    findUnitOfCompany(call).coperationRoles.filter(
      ({ active }) => active || call.query.get('active') !== 'true',
    ),
  );
  post(`${UNITS}/:unit/coperationRoles`, call => {
    const { records, body, caller } = call;
    requireRight(caller, PROJECT_RIGHTS, 'edit');
    requireFields(body, 'loginName', 'name');
    const unit = findUnit(call);
    const known = findUserId(records, caller.tenantId, body.loginName);
    if (!known && unit.coperationAuthEnum === 'NBDW') refuse(400, '账号不存在，请先创建账号');
    // People from outside get their account with their first project.
    const userId = known ?? createPerson(records, caller, body).id;
    if (unit.coperationRoles.some(member => member.userId === userId)) refuse(400, '该成员已在单位中');
    const member: Member = {
      active: true,
      name: body.name,
      ...pick(body, MEMBER_FIELDS),
      id: userId,
      userId,
      loginName: body.loginName,
    };
    saveMembers(call, [...unit.coperationRoles, member]);
    return member;
  });
  put(`${UNITS}/:unit/coperationRoles/:member`, call => {
    requireRight(call.caller, PROJECT_RIGHTS, 'edit');
    const members = findUnit(call).coperationRoles;
    const member = members.find(({ id }) => id === Number(call.params.member)) ?? refuse(404, '成员不存在');
    const changed = { ...member, ...pick(call.body, MEMBER_FIELDS) };
    saveMembers(
      call,
      members.map(one => (one === member ? changed : one)),
    );
    return changed;
  });
  remove(`${UNITS}/:unit/coperationRoles`, call => {
    requireRight(call.caller, PROJECT_RIGHTS, 'edit');
    const ids = (call.query.get('coperationRoleIds') ?? '').split(',').map(Number);
    saveMembers(
      call,
      findUnit(call).coperationRoles.filter(({ id }) => !ids.includes(id)),
    );
  });
};

export const projectBasicsRoutes = (router: Router): void => {
  addProjects(router);
  addPartners(router);
  addUnits(router);
  addMembers(router);
};
