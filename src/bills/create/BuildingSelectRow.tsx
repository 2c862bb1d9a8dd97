/*
 * Lets the user pick a building for a bill from a sheet, narrowed down by the chosen segment.
 */
import { isSameId } from '@/core/isSameId';
import type { Building, Segment } from '@/core/types';
import { ActionSheetSelectRow } from '@/ui/rows/ActionSheetSelectRow';
import type { Separator } from '@/ui/rows/SeparatorView';
import type { Choice } from './Draft';
import { buildingsOf } from './places';

interface Props {
  value: Choice;
  selectedSegment: Partial<Segment>;
  /** All buildings of the project. */
  dataList?: Building[];
  showStar?: boolean;
  bottomSeparator?: Separator;
  selectCallback(building: Building): void;
}

/** Offers the buildings of the chosen segment, or all of them while it names none. */
export const BuildingSelectRow = ({ value, selectedSegment, dataList = [], ...props }: Props) => {
  const inSegment = buildingsOf(selectedSegment, dataList);
  // The index below counts within this list, not within `dataList`: a building that is third of
  // all may be first in its segment and then has index 0. If the chosen one is not offered, the
  // index is -1.
  const offered = inSegment.length > 0 ? inSegment : dataList;
  return (
    <ActionSheetSelectRow
      {...props}
      title="单体"
      initial
      showRequired
      dataList={offered}
      selectIndex={offered.findIndex(({ id }) => isSameId(id, value.id))}
      selectCallback={building => building && props.selectCallback(building)}
    />
  );
};
