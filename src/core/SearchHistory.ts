/*
 * Keeps a list of recent keywords per search type in storage, as one comma-separated text. Saving
 * reads the old list, changes it and writes it back whole.
 */
import { storage } from './storage';

const LIMIT = 20;

const SEARCH_TYPES = [
  'SEARCH_TYPE_GLOBAL',
  'SEARCH_TYPE_QUALITY',
  'SEARCH_TYPE_SAFETY',
  'SEARCH_TYPE_SECURITY',
  'SEARCH_TYPE_EQUIPMENT',
  'SEARCH_TYPE_BIM',
  'SEARCH_TYPE_BIM_QUALITY_MODEL',
  'SEARCH_TYPE_BIM_QUALITY_BLUEPRINT',
  'SEARCH_TYPE_BIM_EQUIPMENT_MODEL',
  'SEARCH_TYPE_MEASUREMENT',
] as const;
export type SearchType = (typeof SEARCH_TYPES)[number];

const searchTypes = Object.fromEntries(SEARCH_TYPES.map(type => [type, type])) as {
  [Type in SearchType]: Type;
};

/** The last keywords of each search page, newest first. */
export const SearchHistory = {
  ...searchTypes,
  loadSearchHistory(type: SearchType): string[] {
    const text = storage.loadSearchHistory(type);
    // Splitting an empty text would give one empty keyword, hence the check.
    return text ? text.split(',') : [];
  },
  saveHistory(keyword: string, type: SearchType): string[] {
    // A repeated keyword moves to the front: saving b over a,b,c gives b,a,c.
    const older = SearchHistory.loadSearchHistory(type).filter(known => known !== keyword);
    const history = [keyword, ...older].slice(0, LIMIT);
    storage.setSearchHistory(type, history.join(','));
    return history;
  },
};
