/*
 * Builds the header of a folder for two modes, browsing and choosing a place for carried files.
 * Both results are partial options of the kind showHeader completes, and both take their left side
 * from backAndAdd.
 */
import type { ReactNode } from 'react';
import type { Navigation } from '@/core/Navigation';
import { BarItems } from '@/ui/bars/BarItems';
import { roomForButtons } from '@/ui/bars/roomForButtons';
import type { showMenu } from '@/ui/bars/showMenu';
import type { CarriedFiles, DocFolder } from './DocFolder';
import { backAndAdd, type HeaderOptions } from './headers';

interface Browser {
  navigation: Navigation;
  folder: DocFolder;
  /**
   * When given, it replaces the HeaderTitle that showHeader sets by default.
   */
  renderTitle?(): ReactNode;
  /** Missing where the user may add nothing. */
  onAdd?(): void;
  /**
   * Typed after showMenu's first parameter, so that what the press delivers can be passed on to
   * it.
   */
  onMenu(button: Parameters<typeof showMenu>[0]): void;
}

export const browserHeader = ({ navigation, folder, renderTitle, onAdd, onMenu }: Browser): HeaderOptions => {
  const title = folder.title ?? '项目文档';
  // With the title alone, showHeader's defaults apply: its plain left bar and nothing on the
  // right.
  if (folder.isReadOnly) return { title };
  return {
    title,
    ...(renderTitle && { headerTitle: renderTitle }),
    headerLeft: backAndAdd(
      navigation,
      onAdd && { label: '添加', icon: 'icon_module_create_white', onPress: onAdd },
    ),
    headerRight: () => (
      <BarItems>
        <BarItems.RightBarItem imageSource="icon_doc_more_white" label="更多" onPress={onMenu} />
      </BarItems>
    ),
  };
};

/** While the user looks for a place for files. */
export const carryHeader = (
  navigation: Navigation,
  { kind }: CarriedFiles,
  onAddFolder?: () => void,
): HeaderOptions => ({
  title: kind === 'move' ? '选择移动位置' : '选择复制位置',
  // The second button has a word as well.
  ...roomForButtons(3),
  headerLeft: backAndAdd(
    navigation,
    onAddFolder && {
      label: '新建文件夹',
      text: '新建',
      icon: 'icon_doc_new_folder',
      onPress: onAddFolder,
    },
  ),
});
