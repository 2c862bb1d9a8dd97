import { EquipmentListItem } from './EquipmentListItem';
import { EquipmentSearchPage } from './EquipmentSearchPage';

export const facilityPackage = {
  pages: { EquipmentSearchPage },
  views: { EquipmentListItem },
};
