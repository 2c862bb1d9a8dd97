export * from './billRights';
export { getModuleAuthTargets } from './getModuleAuthTargets';
export { isAuthorityFresh, loadAuthoritys } from './loadAuthoritys';
export * from './moduleRights';
export * from './projectRights';
export * from './rightCodes';
export * from './storedMenus';
