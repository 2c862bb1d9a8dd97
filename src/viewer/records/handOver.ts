import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import {
  type PageType,
  type RecordFeature,
  type RelevantBlueprint,
  type RelevantModel,
  readPageType,
} from '@/services/bimPages';
import type { WorkPart } from './PartialPicker';
import { recordKinds } from './recordKinds';

export interface Pick {
  relevantModel?: RelevantModel;
  relevantBlueprint?: RelevantBlueprint;
}

interface Options {
  navigation: Navigation;
  pageType: PageType;
  selectedPartial?: WorkPart;
  /** New equipment takes its element from the store. */
  transformInfo(model: RelevantModel): void;
}

/** A measurement is always one of an element, and of a part of the works. */
const findMissing = ({ relevantModel }: Pick, { pageType, selectedPartial }: Options): string | undefined => {
  const { purpose, feature } = readPageType(pageType);
  if (feature !== 'MEASUREMENT' || !relevantModel || purpose === 'edit') return undefined;
  if (purpose === 'records' && !selectedPartial) return '请先选择分部分项工程';
  return relevantModel.elementId ? undefined : '请先选择构件';
};

const beginRecord = (feature: RecordFeature, pick: Pick, options: Options) => {
  const { navigation, pageType, selectedPartial, transformInfo } = options;
  if (feature === 'EQUIPMENT') {
    transformInfo(pick.relevantModel ?? {});
    return storage.replaceNext(navigation, 'EquipmentDetailPage');
  }
  const more = feature === 'MEASUREMENT' ? { selectedPartial, pageType } : {};
  const { placedPage, createPage = placedPage } = recordKinds[feature];
  // A point on a drawing says less than an element: the form may have to ask something first.
  const page = pick.relevantBlueprint ? createPage : placedPage;
  storage.pushNext(navigation, page, { ...pick, ...more });
};

/** Brings what was picked to the form that asked for it, or begins a new record with it. */
export const handOver = (pick: Pick, options: Options): void => {
  const missing = findMissing(pick, options);
  if (missing) return Toast.info(missing);
  const { navigation, pageType } = options;
  const { purpose, feature } = readPageType(pageType);
  if (!feature) return storage.goBack(navigation);
  if (purpose === 'records') return beginRecord(feature, pick, options);
  const { relevantModel, relevantBlueprint } = pick;
  if (relevantModel) storage.bimFileChooseCallback(relevantModel, '模型文件');
  else storage.bimFileChooseCallback(relevantBlueprint, '图纸文件');
  // Other files may have been opened since the user left the form.
  if (purpose === 'new') storage.pop(navigation, recordKinds[feature].placedPage);
  else storage.goBack(navigation);
};
