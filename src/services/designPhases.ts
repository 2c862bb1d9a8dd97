/*
 * Joins the dictionary of phases, the modules tagged with their codes and the user's module rights
 * into one list. The rights are read from what `./rights` already holds, so they must be loaded
 * before.
 */
import { getBasisModuleAuthsTagsModules, type TaggedModule } from '@/api/basisConfig';
import { loadDesignPhaseDict } from '@/api/dictionaries';
import type { AppModuleInfo } from '@/core/types';
import { getModuleInfoByCode } from './rights';

const DOCUMENT_TAGS = ['MODEL_FOR_MOBILE', 'DRAWING_FOR_MOBILE'];

export interface DesignPhaseModule extends TaggedModule {
  /** The phase's. */
  name: string;
  module: Partial<AppModuleInfo>;
  baseUrl: string;
  type: string;
}

/** The models or drawings of each design phase that the current project offers to the user. */
export const loadAvailableDesignPhase = async (tags = DOCUMENT_TAGS): Promise<DesignPhaseModule[]> => {
  const phases = new Map((await loadDesignPhaseDict()).data.map(({ props }) => [props.code, props.name]));
  const modules = (await getBasisModuleAuthsTagsModules([...phases.keys()])).data ?? [];
  return modules.flatMap(tagged => {
    const own = tagged.tags ?? [];
    const module = getModuleInfoByCode(tagged.code);
    const { baseUrl, type } = module.extData ?? {};
    // The first tag that is a phase's code gives the name, so a module with two phases is listed
    // once.
    const phase = own.find(tag => phases.has(tag));
    // One tag must name a phase and another the kind: with `tags` = ['DRAWING_FOR_MOBILE'], a
    // module tagged only for models drops out.
    const isOffered = phase && baseUrl && type && own.some(tag => tags.includes(tag));
    return isOffered ? [{ ...tagged, name: phases.get(phase) ?? '', module, baseUrl, type }] : [];
  });
};
