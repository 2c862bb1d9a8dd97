/*
 * Turns an Entry into a list row or a picture tile, handing its handlers on.
 */
import { DocBigItemView } from './DocBigItemView';
import { DocFileItemView, DocListItemView } from './DocListItemView';
import type { Entry } from './Entry';

/**
 * A folder passes the word 'folder' as `ext`, so that one named a.pdf is not taken for a PDF.
 */
export const renderRow = ({ item, selected, onPress, onSelect, onMore }: Entry) => (
  <DocListItemView name={item.name} selected={selected} onSelect={onSelect} onMore={onMore}>
    <DocFileItemView
      content={item.name}
      details={item.createTimeShow}
      ext={item.folder ? 'folder' : item.name}
      onPress={onPress}
    />
  </DocListItemView>
);

/** Another revision has another picture. */
export const renderTile = (entry: Entry) => (
  <DocBigItemView key={`${entry.item.versionIndex}_${entry.item.convertStatus}`} {...entry} />
);
