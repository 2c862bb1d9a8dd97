/*
 * Tells a client which menus and modules to show and which actions the caller has rights to.
 * modulesOf is the common filter: it keeps the modules of the tenant that the caller's rights
 * open. The account calls first pass the caller through inScope, so that the rights are those he
 * has in the project asked for.
 */
import { type Caller, inProject } from '../auth';
import type { Fields, Records } from '../records';
import { refuse } from '../refuse';
import { rightsOf } from '../rights';
import type { Router } from '../routing';
import type { AppModule } from '../seed/menus';

const ENTERPRISE = 'enterprise';

/**
 * Splits a value such as "a,,b" into a and b. A missing or empty value gives an empty list, and
 * with it no modules.
 */
const listOf = (query: URLSearchParams, name: string) => (query.get(name) ?? '').split(',').filter(Boolean);

/** The caller as he is in the scope, once he may enter it. */
const inScope = (caller: Caller, scope: string | null): Caller => {
  if (scope === ENTERPRISE) return caller;
  // A missing scope becomes 0 and text that is no number becomes NaN; either is refused like any
  // project that the caller does not belong to.
  if (!caller.projectIds.includes(Number(scope))) refuse(403, '您没有该项目的权限');
  return inProject(caller, Number(scope));
};

/** A module opens to whoever has any right in it; one without targets only leads to others. */
const modulesOf = (records: Records, caller: Caller) =>
  records
    .of<AppModule>('modules')
    .list({ tenantId: caller.tenantId })
    .filter(
      ({ targets = [] }) =>
        targets.length === 0 || targets.some(target => rightsOf(caller, target).length > 0),
    );

/**
 * Targets and tags decide what is shown and are taken out of the answer.
 */
const toAnswer = ({ targets, tags, ...module }: Fields) => module;

export const menuRoutes = ({ get }: Router): void => {
  get('/basis/sysconfig/configs/:name', () => ({
    data: { drawingBaseUrl: '/drawing', modelBaseUrl: '/model' },
  }));

  // A menu without a portalType counts as 'project'. Only the query is put in lower case, so
  // stored types must be in lower case to match.
  get('/app/portals/menus/byPortalType', ({ query, records, scope }) =>
    records
      .of('menus')
      .list({ tenantId: scope.tenantId })
      .filter(({ portalType = 'project' }) => portalType === query.get('portalType')?.toLowerCase()),
  );

  get('/app/modules', ({ query, records, caller }) => {
    const codes = listOf(query, 'codes');
    return modulesOf(records, caller)
      .filter(({ code }) => codes.includes(code))
      .map(toAnswer);
  });

  get('/app/moduleAuths/tags/modules', ({ query, records, caller }) => {
    const wanted = listOf(query, 'tags');
    return modulesOf(records, caller)
      .filter(({ tags = [] }) => tags.some(tag => wanted.includes(tag)))
      .map(({ code, tags }) => ({ code, tags }));
  });

  get('/account/modules', ({ query, records, caller }) => {
    const modules = modulesOf(records, inScope(caller, query.get('scope')));
    return { moduleCodes: modules.map(({ code }) => code) };
  });

  get('/account/authTargets', call => {
    const { query, records } = call;
    const caller = inScope(call.caller, query.get('scope'));
    // A module that is unknown or closed to the caller gives an empty list, not a refusal.
    const module = modulesOf(records, caller).find(({ code }) => code === query.get('moduleCode'));
    return (module?.targets ?? []).map(authTargetCode => ({
      authTargetCode,
      actionRights: rightsOf(caller, authTargetCode),
    }));
  });
};
