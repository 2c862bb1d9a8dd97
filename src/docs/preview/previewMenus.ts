import { features } from '@/core/features';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import type { FileOption } from '@/services/DocEntry';
import type { MenuEntry } from '@/ui/bars/showMenu';
import { ShareManager } from '../share/ShareManager';
import type { OpenType } from './convertOpenType';

export interface PreviewedFile extends FileOption {
  type: OpenType;
  /** The view point of a markup, when the file was opened from there. */
  xdata?: string;
}

/** Markups are drawn in the viewers of these; other documents only download. */
const canBeMarked = ({ type, name }: PreviewedFile) =>
  type !== 'doc' || /\.(pdf|docx?|dwg)$/i.test(name ?? '');

const canBeShared = ({ userPrivilege }: PreviewedFile) =>
  features.hasDocExtMenus() && !!userPrivilege?.download && OfflineStateUtil.isOnLine();

const openMarkups = (navigation: Navigation, file: PreviewedFile) => {
  const { containerId: modelVersionId, fileId, versionIndex, integrateId, sourceId } = file;
  const { name, type, moduleCode, baseUrl } = file;
  const place = { modelVersionId, fileId, versionIndex, integrateId, sourceId };
  storage.pushNext(navigation, 'DocMarkupPage', { ...place, name, type, moduleCode, baseUrl });
};

export const PreviewMenus = {
  /** What can be done with an open file. One that was opened from a markup is there for the markup alone. */
  getMenus(navigation: Navigation, file: PreviewedFile): MenuEntry[] {
    const { containerId = '', fileId, name, xdata } = file;
    if (xdata) return [];
    const markups: MenuEntry = {
      text: '查看批注',
      icon: 'icon_preview_menu_markup',
      onPress: () => openMarkups(navigation, file),
    };
    const share: MenuEntry = {
      text: '分享',
      icon: 'icon_preview_menu_share',
      onPress: () => ShareManager.share(containerId, fileId ?? '', name ?? ''),
    };
    return [...(canBeMarked(file) ? [markups] : []), ...(canBeShared(file) ? [share] : [])];
  },
};
