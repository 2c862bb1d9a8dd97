import type { GridItem } from '@/ui/lists/KLVGridItem';
import type { ActionKey } from './privileges';

/** Each action as the user sees it. */
export const paneItems: Record<ActionKey, GridItem> = {
  newfolder: { name: '新建', source: 'icon_doc_new_folder' },
  takephoto: { name: '拍照', source: 'icon_doc_take_photo' },
  image: { name: '照片', source: 'icon_doc_add_picture' },
  video: { name: '视频', source: 'icon_doc_add_video' },
  all: { name: '全部', source: 'icon_doc_add_all' },
  download: { name: '下载', source: 'icon_doc_pane_download' },
  share: { name: '分享', source: 'icon_doc_pane_share' },
  delete: { name: '删除', source: 'icon_doc_pane_delete' },
  copyto: { name: '复制到', source: 'icon_doc_pane_copy' },
  moveto: { name: '移动到', source: 'icon_doc_pane_move' },
  favorite: { name: '收藏', source: 'icon_doc_pane_fav' },
  'favorite-cancel': { name: '取消收藏', source: 'icon_doc_pane_fav_click' },
  rename: { name: '重命名', source: 'icon_doc_pane_rename' },
  recovery: { name: '还原', source: 'icon_doc_pane_recovery' },
  destroy: { name: '彻底删除', source: 'icon_doc_pane_destroy' },
};
