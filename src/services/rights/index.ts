export * from './billRights';
export { getModuleAuthTargets, getOwnAuthTargets } from './getModuleAuthTargets';
export { isScopeOf } from './keptRights';
export { isAuthorityFresh, loadAuthoritys } from './loadAuthoritys';
export * from './moduleRights';
export * from './projectRights';
export * from './rightCodes';
export * from './storedMenus';
