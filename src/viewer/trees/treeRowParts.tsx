/*
 * Holds the folder icon and the styles that tree rows share.
 */
import { StyleSheet } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';

export const FolderIcon = ({ isOpen }: { isOpen: boolean }) => (
  <Icon name={isOpen ? 'icon_modeltree_folder_open' : 'icon_modeltree_folder_close'} size={16} />
);

/**
 * `inside` wraps the children of each open folder, so its padding adds up: a node two levels down
 * stands 58 further in than the top row.
 */
export const rowStyles = StyleSheet.create({
  row: {
    minHeight: AppTheme.touchSize,
    paddingLeft: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
  },
  text: { flex: 1, fontSize: 14, color: '#000000' },
  marked: { color: AppTheme.primaryColor },
  /** Rows whose mark has no room of its own. */
  padded: { paddingRight: AppTheme.pageMargin },
  inside: { paddingLeft: 29, backgroundColor: '#F8F8F8' },
});
