/*
 * Opens the page for a new equipment record and offers a search button that leads to the search
 * page; while offline the button's component yields no element, so nothing is drawn in its place.
 */
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { BarItems } from '@/ui/bars/BarItems';

export const openNewRecord = (navigation: Navigation) => storage.pushNext(navigation, 'EquipmentDetailPage');

/** Only the server can search. */
export const SearchButton = ({ navigation }: { navigation: Navigation }) =>
  OfflineStateUtil.isOnLine() && (
    <BarItems.RightBarItem
      imageSource="icon_main_search"
      label="搜索"
      onPress={() => storage.pushNext(navigation, 'EquipmentSearchPage')}
    />
  );
