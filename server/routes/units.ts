/*
 * Manages the units of a project and their members, who are not records of their own but a list,
 * coperationRoles, inside each unit. Every call that writes checks the edit right first. Changing
 * or removing units and saving members then write and run followUnits within one transaction, so
 * that access follows the new lists and a caller cannot lock themselves out. Adding a unit skips
 * that step, as it starts without members.
 */
import { type Account, callerOf, inProject } from '../auth';
import { createPerson } from '../createPerson';
import { pick } from '../fields';
import { followMembers, withPeriod } from '../members';
import { type Member, unitsOf } from '../organisation';
import { refuse } from '../refuse';
import { may, requireRight } from '../rights';
import { type Call, type Router, requireFields } from '../routing';
import { findUsers } from './admin';

const PROJECT_RIGHTS = 'Domvale_Project_List';

const UNITS = '/pmbasic/projects/:project/coperationCorps';

/**
 * An id that is not a number becomes NaN, which equals nothing, and so ends in the same 404.
 */
const findUnit = ({ records, scope, params }: Call) =>
  unitsOf(records, scope).find(({ id }) => id === Number(params.unit)) ?? refuse(404, '协作单位不存在');

/** Forms of bills know a unit by its company. Both count their ids from the same start. */
const findUnitOfCompany = (call: Call) =>
  unitsOf(call.records, call.scope).find(({ coperationId }) => coperationId === Number(call.params.unit)) ??
  findUnit(call);

/** After a change of the units, which must leave the project to whoever makes it. */
const followUnits = ({ records, scope, caller }: Call, people: Member[]) => {
  const projectId = scope.projectId as number;
  followMembers(records, scope, people);
  // The caller on the call was built before the change, so their projects and rights are read
  // again. This must run after the write and inside its transaction, because the write has already
  // happened when one of the checks below refuses.
  const changed = callerOf(records, caller.accountId, caller.tenantId);
  // Or nobody might be left who can bring anybody back.
  if (!changed.projectIds.includes(projectId)) refuse(400, '您将因此无法再进入该项目，请由其他成员操作');
  // Still being able to enter the project is not enough: the caller must also keep the edit right
  // inside it.
  if (!may(inProject(changed, projectId), PROJECT_RIGHTS, 'edit'))
    refuse(400, '您将因此无法再管理该项目，请由其他成员操作');
};

const addUnits = ({ get, post, put, delete: remove }: Router) => {
  // id here is the deptId and not the unit's own id, so it does not fit the calls that take :unit.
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
    // Members are sent only for the exact value 'true'; otherwise each unit is copied without
    // them.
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
    // A company may be in a project once, which lets findUnitOfCompany identify a unit by its
    // company. The id is turned into a number here and in the insert, since a stored '7' would
    // never equal 7.
    if (unitsOf(records, scope).some(unit => unit.coperationId === Number(coperationId)))
      refuse(400, '该单位已在项目中');
    const { id } = records
      .of('units')
      .insert({ coperationAuthEnum, coperationId: Number(coperationId), coperationRoles: [] }, scope);
    // Read back through unitsOf, so the answer has the same shape as an entry of the list.
    return unitsOf(records, scope).find(unit => unit.id === id);
  });
  put(`${UNITS}/:unit`, call => {
    requireRight(call.caller, PROJECT_RIGHTS, 'edit');
    requireFields(call.body, 'coperationAuthEnum');
    const { id, coperationRoles } = findUnit(call);
    call.records.inTransaction(() => {
      call.records.of('units').update(id, { coperationAuthEnum: call.body.coperationAuthEnum });
      // The list of members is unchanged, but their unit has another type now, so they are
      // followed all the same.
      followUnits(call, coperationRoles);
    });
    return findUnit(call);
  });
  remove(UNITS, call => {
    requireRight(call.caller, PROJECT_RIGHTS, 'edit');
    const ids = (call.query.get('ids') ?? '').split(',').map(Number);
    // Gathered before the removal, because the members sit inside the units and are needed
    // afterwards. Ids that match no unit of the project are passed over.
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

/**
 * What a request may set on a member. id, userId and loginName are left out, so an edit cannot
 * turn a member into another person.
 */
const MEMBER_FIELDS = ['name', 'phone', 'title', 'roleId', 'authPeriod', 'active'];

const addMembers = ({ get, post, put, delete: remove }: Router) => {
  const saveMembers = (call: Call, coperationRoles: Member[]) => {
    const { id, coperationRoles: before } = findUnit(call);
    call.records.inTransaction(() => {
      call.records.of('units').update(id, { coperationRoles });
      // Both lists are needed: someone taken out is only in the old one, someone added only in the
      // new one. Going from A, B to B, C passes A, B, B, C, so people who stay appear twice.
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
    // An account for the tenant's own unit must exist already. This has to come before
    // createPerson, which can create the missing account.
    if (
      unit.coperationAuthEnum === 'NBDW' &&
      findUsers(records, caller.tenantId, body.loginName).length === 0
    )
      refuse(400, '账号不存在，请先创建账号');
    // People from outside get their account with their first project.
    const { id: userId, accountId } = createPerson(records, caller, body);
    if (unit.coperationRoles.some(member => member.userId === userId)) refuse(400, '该成员已在单位中');
    // active and name are defaults that the picked fields may replace, while id, userId and
    // loginName come last and cannot be overridden. The login is read from the account, not taken
    // from the body.
    const member = withPeriod({
      active: true,
      name: body.name,
      ...pick(body, MEMBER_FIELDS),
      id: userId,
      userId,
      loginName: records.of<Account>('accounts').get(accountId)?.login,
    });
    saveMembers(call, [...unit.coperationRoles, member]);
    return member;
  });
  put(`${UNITS}/:unit/coperationRoles/:member`, call => {
    requireRight(call.caller, PROJECT_RIGHTS, 'edit');
    const members = findUnit(call).coperationRoles;
    const member = members.find(({ id }) => id === Number(call.params.member)) ?? refuse(404, '成员不存在');
    const changed = withPeriod({ ...member, ...pick(call.body, MEMBER_FIELDS) }, member);
    // saveMembers replaces the whole list, so the untouched members are passed along too. The
    // comparison by identity works because member was found in this same array.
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

export const unitRoutes = (router: Router): void => {
  addUnits(router);
  addMembers(router);
};
