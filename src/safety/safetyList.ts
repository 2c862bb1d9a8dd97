/*
 * Extends the safety entry of `billKinds` with what lists need: a slice name, labels, a search
 * page and two functions that fit list data to other calls.
 */
import { submitFromList } from '@/bills/create/submitFromList';
import { billKinds } from '@/bills/kinds';
import type { ListKind } from '@/bills/list/ListKind';
import { SearchHistory } from '@/core/SearchHistory';
import { TYPE_CODE_QUALITY_ACCEPTANCE, TYPE_CODE_QUALITY_PRACTICE } from '@/framework/constants';
import { safetyCreate } from './safetyCreate';

/** Safety bills in lists, cards and searches. */
export const safetyList: ListKind = {
  ...billKinds.safety,
  slice: 'safetyListReducer',
  atCheckpoint: ({ id, name }) => ({ checkpointId: id, checkpointName: name }),
  // The inner name is the imported function and not this property, so the call does not recurse.
  submitFromList: (id, inspectionType) => submitFromList(safetyCreate, id, inspectionType),

  flags: { [TYPE_CODE_QUALITY_ACCEPTANCE]: '隐蔽验收', [TYPE_CODE_QUALITY_PRACTICE]: '优秀做法' },
  title: '安全隐患',
  searchPage: 'SafetySearchPage',

  historyType: SearchHistory.SEARCH_TYPE_SAFETY,
  searchHint: '地点/隐患项目/隐患类型/构件名称',
};
