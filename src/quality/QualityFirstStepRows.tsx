/*
 * Puts the check point and the building into the first step of a quality bill. Both rows read from
 * the selection and report only the fields they change through onChange.
 */
import { BuildingSelectRow } from '@/bills/create/BuildingSelectRow';
import type { FirstStepRowsProps, Selection } from '@/bills/create/CreateKind';
import type { Choice } from '@/bills/create/Draft';
import { chooseBuilding } from '@/bills/create/selection';
import type { Segment } from '@/core/types';
import { CheckPointRow } from './CheckPointRow';

/**
 * Two fields, because the text may part from the pick. Picking 裂缝 sets both; typing on to 裂缝2
 * changes checkPointName alone, and CheckPointRow hides the standards until the text equals the
 * picked name again.
 */
export interface QualitySelection extends Selection {
  pickedCheckPoint: Choice;
  checkPointName: string;
}

export const QualityFirstStepRows = (props: FirstStepRowsProps<QualitySelection>) => {
  const { navigation, draft, selection, stars, onChange } = props;
  return (
    <>
      <CheckPointRow
        navigation={navigation}
        picked={selection.pickedCheckPoint}
        text={selection.checkPointName}
        showStar={stars.showCheckpointStar}
        onPick={({ id, name }) => onChange({ pickedCheckPoint: { id, name }, checkPointName: name ?? '' })}
        onChangeText={checkPointName => onChange({ checkPointName })}
      />
      <BuildingSelectRow
        value={selection.selectedBuilding}
        selectedSegment={selection.selectedSegment as Partial<Segment>}
        dataList={draft.buildings}
        showStar={stars.showBuildingStar}
        selectCallback={building => onChange(chooseBuilding(selection, building))}
        bottomSeparator="none"
      />
    </>
  );
};
