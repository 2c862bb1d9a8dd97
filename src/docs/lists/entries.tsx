import { formatUnixtimestamp } from '@/framework/formatTime';
import type { DocFileItem } from '@/services/documents/docsListService';
import { DocBigItemView } from './DocBigItemView';
import { DocFileItemView, DocListItemView } from './DocListItemView';
import type { Entry } from './Entry';

/** A file keeps its place in the list when it gets a new revision. */
const newestTime = ({ folder, createTime, modifyTime }: DocFileItem) =>
  folder ? createTime : Math.max(createTime, modifyTime ?? 0);

export const renderRow = ({ item, selected, onPress, onSelect, onMore }: Entry) => (
  <DocListItemView name={item.name} selected={selected} onSelect={onSelect} onMore={onMore}>
    <DocFileItemView
      content={item.name}
      details={formatUnixtimestamp(newestTime(item))}
      ext={item.folder ? 'folder' : item.name}
      onPress={onPress}
    />
  </DocListItemView>
);

/** Another revision has another picture. */
export const renderTile = (entry: Entry) => (
  <DocBigItemView key={`${entry.item.versionIndex}_${entry.item.convertStatus}`} {...entry} />
);
