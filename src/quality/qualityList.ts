/*
 * Adapts the general quality bill kind to lists by spreading it first, so that the fields written
 * after it win, and adds the list's own slice, labels, search settings and checkpoint filter.
 */
import { submitFromList } from '@/bills/create/submitFromList';
import { billKinds } from '@/bills/kinds';
import type { ListKind } from '@/bills/list/ListKind';
import { SearchHistory } from '@/core/SearchHistory';
import { TYPE_CODE_QUALITY_ACCEPTANCE, TYPE_CODE_QUALITY_PRACTICE } from '@/framework/constants';
import { qualityCreate } from './qualityCreate';

/** Quality bills in lists, cards and searches. */
export const qualityList: ListKind = {
  ...billKinds.quality,
  slice: 'qualityList',
  atCheckpoint: ({ id }) => ({ qualityCheckpointId: id }),
  // The inner call is the imported function, not this property, and it is bound to the quality
  // create form.
  submitFromList: (id, inspectionType) => submitFromList(qualityCreate, id, inspectionType),

  flags: { [TYPE_CODE_QUALITY_ACCEPTANCE]: '隐蔽验收', [TYPE_CODE_QUALITY_PRACTICE]: '优秀做法' },
  title: '质检清单',
  searchPage: 'QualitySearchPage',

  historyType: SearchHistory.SEARCH_TYPE_QUALITY,
  searchHint: '请输入构件名称/质检项',
};
