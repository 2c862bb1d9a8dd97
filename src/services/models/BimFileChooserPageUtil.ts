import { filterByBuilding, filterByFileId, filterBySpecial, sortData } from './fileFilters';
import { downloadAllBluePrints, downloadAllModels, downloadModelAndBlueprint } from './fileTrees';
import { isQualityModelUpdate, isQualityModelUpdateByFileId } from './modelUpdates';

/** What the choosers of models and drawings need. */
export const BimFileChooserPageUtil = {
  isQualityModelUpdate,
  isQualityModelUpdateByFileId,
  downloadModelAndBlueprint,
  downloadAllModels,
  downloadAllBluePrints,
  sortData,
  filterByFileId,
  filterBySpecial,
  filterByBuilding,
};
