/*
 * Sets how the folders of a project's documents behave: in rows, with the rights that
 * features.docOptionRight leaves, and with further menu entries. The entry for transfers is shared
 * with designStore.
 */
import { features } from '@/core/features';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { MenuEntry } from '@/ui/bars/showMenu';
import { NoDataView } from '@/ui/states/NoDataView';
import { DocTaskDot } from '../transfer/DocTaskDot';
import { openTransfers } from '../transfer/openTransfers';
import type { DocFolder } from './DocFolder';
import type { DocStore } from './DocStore';

/** Leads to the uploads and downloads, with a dot while there are any. */
export const transferEntry = (navigation: Navigation): MenuEntry => ({
  text: '传输列表',
  icon: 'icon_doc_exchange',
  badge: <DocTaskDot />,
  onPress: () => openTransfers(navigation),
});

const extendMenuItems = (navigation: Navigation, folder: DocFolder): MenuEntry[] => {
  if (!features.hasDocExtMenus()) return [];
  // Answers a handler, so the page is pushed on the press and not while the menu is built. The new
  // page gets the folder's params, from which the lists read `containerId`, but not the carried
  // files, which would otherwise go along.
  const open = (page: RouteName, title: string) => () =>
    storage.pushNext(navigation, page, { ...folder, title, carried: undefined });
  return [
    transferEntry(navigation),
    { text: '收藏列表', icon: 'icon_doc_main_fav', onPress: open('DocProjectFavListView', '收藏列表') },
    { text: '回收站', icon: 'icon_doc_markup_delete', onPress: open('DocProjectTrashListView', '回收站') },
  ];
};

/** The documents of a project. */
export const projectStore: DocStore = {
  page: 'DocProjectFileListView',
  purges: false,
  processUserPrivilege: features.docOptionRight,
  extendMenuItems,
  hasTiles: () => false,
  renderEmptyView: () => <NoDataView type={NoDataView.TYPE_NO_DATA_DOC} />,
};
