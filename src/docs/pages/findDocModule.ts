/*
 * Goes from a menu to its module code, and from that to the module's address and type; without a
 * menu the code stays undefined.
 */
import type { Id } from '@/core/types';
import { type DocType, toDocType } from '@/framework/constants';
import { getMenuInfoById, getModuleInfoByCode } from '@/services/rights';

export interface DocModule {
  moduleCode?: string;
  baseUrl?: string;
  docType: DocType;
}

/** The module behind a menu, as far as the server tells. */
export const findDocModule = (menuId?: Id): DocModule => {
  const { moduleCode } = menuId === undefined ? {} : getMenuInfoById(menuId);
  const { baseUrl, type } = getModuleInfoByCode(moduleCode).extData ?? {};
  // An empty address becomes undefined, so that the callers' defaults take over.
  return { moduleCode, baseUrl: baseUrl || undefined, docType: toDocType(type) };
};
