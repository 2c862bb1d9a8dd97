import type { DocVersion } from '@/api/documents';
import { storage } from '@/core/storage';
import { type DocType, toDocType } from '@/framework/constants';
import { loadAvailableDesignPhase } from '@/services/designPhases';
import { getDocsVersions } from '@/services/documents/docsRootService';
import { getModuleInfoByCode, listModuleCodes } from '@/services/rights';

/** As the modules of the server name them. */
export type DesignType = 'MODEL' | 'DRAWING';

export interface Stage {
  name: string;
  code: string;
  type: DesignType;
  docType: DocType;
  baseUrl: string;
}

/** Whether the current project offers models or drawings to the user at all. */
export const hasDesigns = (type: DesignType): boolean =>
  listModuleCodes().some(code => getModuleInfoByCode(code).extData?.type === type);

export const fetchStage = async (type: DesignType): Promise<Stage[]> =>
  (await loadAvailableDesignPhase([`${type}_FOR_MOBILE`])).map(({ name, code, baseUrl }) => ({
    name,
    code,
    type,
    docType: toDocType(type),
    baseUrl,
  }));

/** The newest first. */
export const fetchVersion = async ({ baseUrl }: Stage): Promise<DocVersion[]> =>
  (await getDocsVersions(storage.loadProject(), baseUrl)).reverse();
