/*
 * Draws the choices of the first step of a safety bill: place, building, type of hazard and the
 * hazards themselves. The options come from the draft and the current choice from the selection,
 * and nothing is stored here. A choice goes up through onChange as only the fields that it
 * changes, and the new selection comes back in the props.
 */
import { BuildingSelectRow } from '@/bills/create/BuildingSelectRow';
import type { FirstStepRowsProps } from '@/bills/create/CreateKind';
import { chooseBuilding } from '@/bills/create/selection';
import type { DictItem, Segment } from '@/core/types';
import { ActionSheetSelectRow } from '@/ui/rows/ActionSheetSelectRow';
import { HazardsRow } from './hazards/HazardsRow';
import { isInBuilding, type SafetySelection } from './safetyCreateData';

interface DictRowProps {
  title: string;
  dataList: unknown;
  value: Partial<DictItem>;
  showStar?: boolean;
  onChange(entry: DictItem): void;
}

/**
 * The title and the star pass straight through to the sheet row; the rest is fitted to what that
 * row expects.
 */
const DictRow = ({ dataList, value, onChange, ...props }: DictRowProps) => {
  // Options that have not arrived yet give an empty list, so the row can be drawn before the draft
  // is complete.
  const entries = (dataList as DictItem[] | undefined) ?? [];
  // The choice is found by its code and not by identity, so a selection restored from elsewhere
  // still matches; no match gives -1. A callback without an entry is ignored and leaves the
  // earlier choice as it is.
  return (
    <ActionSheetSelectRow
      {...props}
      initial
      showRequired
      dataList={entries}
      selectIndex={entries.findIndex(({ code }) => code === value.code)}
      selectCallback={entry => entry && onChange(entry)}
    />
  );
};

/**
 * The building row appears only while isInBuilding accepts the selection. A building goes through
 * chooseBuilding together with the current selection, whereas the other rows report their single
 * field.
 */
export const SafetyFirstStepRows = (props: FirstStepRowsProps<SafetySelection>) => {
  const { navigation, draft, selection, stars, onChange } = props;
  return (
    <>
      <DictRow
        title="地点"
        dataList={draft.locations}
        value={selection.selectedLocation}
        showStar={stars.showLocationStar}
        onChange={selectedLocation => onChange({ selectedLocation })}
      />
      {isInBuilding(selection) && (
        <BuildingSelectRow
          value={selection.selectedBuilding}
          selectedSegment={selection.selectedSegment as Partial<Segment>}
          dataList={draft.buildings}
          showStar={stars.showBuildingStar}
          selectCallback={building => onChange(chooseBuilding(selection, building))}
        />
      )}
      <DictRow
        title="隐患类型"
        dataList={draft.lurkingPerilTypes}
        value={selection.selectedLurkingPerilType}
        showStar={stars.showSecurityTypeStar}
        onChange={selectedLurkingPerilType => onChange({ selectedLurkingPerilType })}
      />
      <HazardsRow
        navigation={navigation}
        hazards={selection.lurkingPerilItems}
        showStar={stars.showCheckpointStar}
        onChange={lurkingPerilItems => onChange({ lurkingPerilItems })}
      />
    </>
  );
};
