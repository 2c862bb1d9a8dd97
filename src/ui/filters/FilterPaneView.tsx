import { type OverlayKey, overlay } from '@/framework/overlay';
import { FilterPane } from './FilterPane';
import type { FilterGroup, FilterInfo, FilterItem } from './filterGroups';

let openPane: OverlayKey | null = null;

export const FilterPaneView = {
  /** `onItem` answers the group as it shall look after the tap; `onEnd` gets nothing when the pane was dismissed. */
  showFilterRight<Info extends FilterInfo>(
    info: Info,
    onEnd: (info?: Info) => void,
    onItem: (group: FilterGroup, item: FilterItem) => FilterGroup,
  ): void {
    overlay.hide(openPane);
    let confirmed: Info | undefined;
    const confirm = (groups: FilterGroup[]) => {
      confirmed = { ...info, groups };
      overlay.hide(pane);
    };
    const pane = overlay.show(<FilterPane groups={info.groups ?? []} onItem={onItem} onConfirm={confirm} />, {
      place: 'right',
      onClosed: () => onEnd(confirmed),
    });
    openPane = pane;
  },
};
