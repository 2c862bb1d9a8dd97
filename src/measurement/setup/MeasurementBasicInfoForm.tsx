/*
 * Draws the form in which a new measurement is set up: where it takes place, what is measured and
 * who takes part. It keeps no state of its own; values come in through basicInfo, and changes
 * leave through onChange as partial updates or, for a picked model element, through onElement.
 * Some rows open a sheet or a picker that answers by callback. Others push a page that works on
 * the same store, so its result comes back as a new basicInfo.
 */
import { StyleSheet } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { BimFileEntry } from '@/services/BimFileEntry';
import type { RelevantBlueprint, RelevantModel } from '@/services/bimPages';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SelectRow } from '@/ui/rows/SelectRow';
import { TagListEditor } from '@/ui/rows/TagListEditor';
import type { Area, BasicInfo } from '../measurementSlices';
import { AreaPickerSheet } from './AreaPickerSheet';
import { findItemGroups } from './itemGroups';

interface Props {
  navigation: Navigation;
  basicInfo: BasicInfo;
  /**
   * Takes just the fields that change; the owner merges them into the rest.
   */
  onChange(fields: Partial<BasicInfo>): void;
  onElement(element: RelevantModel): void;
  onStart(): void;
}

/**
 * Missing names are dropped before joining, so a building "A" without a floor gives "A" with no
 * trailing spaces, and with floor "3F" it gives "A  3F". With neither, the result is an empty
 * string.
 */
const nameArea = ({ selectedBuilding, selectedFloor }: Area): string =>
  [selectedBuilding?.name, selectedFloor?.name].filter(Boolean).join('  ');

const PlaceRows = ({ navigation, basicInfo, onChange, onElement }: Props) => {
  const { selectedPartial, buildings, areaInfo, relevantModel, relevantBlueprint } = basicInfo;
  // The sheet starts from the present area and hands back a whole areaInfo, which replaces the old
  // one.
  const chooseArea = () =>
    AreaPickerSheet.show(buildings, areaInfo, changed => onChange({ areaInfo: changed }));
  const chooseElement = () => {
    const { selectedBuilding, selectedFloor } = areaInfo;
    // This callback is one slot shared with choosePoint. It is set right before the picker opens,
    // so that the pick lands in the field whose row was tapped and not in the one tapped earlier.
    storage.bimFileChooseCallback = pick => onElement(pick as RelevantModel);
    // Besides the element chosen so far, the picker gets the building, floor and part of the
    // works. Building and floor may still be undefined here, since the row can be tapped before an
    // area is chosen.
    BimFileEntry.chooseModelFromMeasurementNew(navigation, relevantModel, {
      buildingId: selectedBuilding?.id,
      buildingName: selectedBuilding?.name,
      selectedFloor,
      selectedPartial,
    });
  };
  const choosePoint = () => {
    // Takes over the same slot as chooseElement, but a point on a drawing is patched in directly
    // and does not go through onElement.
    storage.bimFileChooseCallback = pick => onChange({ relevantBlueprint: pick as RelevantBlueprint });
    BimFileEntry.chooseBlueprintFromMeasurementNew(navigation, relevantBlueprint);
  };
  return (
    <KLVListRow>
      <KLVListRow.Item
        hideArrow
        title="分部分项工程"
        detail={selectedPartial?.name}
        detailLines={4}
        bottomSeparator="indent"
      />
      <SelectRow
        title="实测区域"
        content={nameArea(areaInfo)}
        placeholder="必填项"
        bottomSeparator="indent"
        onPress={chooseArea}
      />
      <SelectRow
        title="实测部位"
        content={relevantModel.elementName}
        placeholder="请关联模型构件"
        bottomSeparator="indent"
        onPress={chooseElement}
      />
      <SelectRow
        title="构件类型"
        content={basicInfo.selectedElementType?.name}
        placeholder="未选择"
        bottomSeparator="indent"
        onPress={() => storage.pushNext(navigation, 'MeasurementElementTypePage')}
      />
      <SelectRow
        title="图纸定位"
        content={relevantBlueprint.drawingName}
        placeholder="请在图纸上打点"
        bottomSeparator="none"
        onPress={choosePoint}
      />
    </KLVListRow>
  );
};

/**
 * Deleting a tag compares by reference, so the entry handed to onDelete has to be the very object
 * out of selectedItems; an equal copy would remove nothing.
 */
const ItemsRow = ({ navigation, basicInfo, onChange }: Props) => {
  const { itemNodes, selectedPartial, selectedElementType, selectedItems } = basicInfo;
  const add = () => {
    // Worked out at the tap, from the current part and element type, with the same call
    // MeasurementItemListPage makes, so that page opens only when it has items to show. Groups of
    // 0 and 3 items open it; two empty groups, or no group, lead to the toast.
    const groups = findItemGroups(itemNodes, selectedPartial?.id, selectedElementType?.elementTypeId);
    if (groups.some(({ items }) => items.length > 0)) storage.pushNext(navigation, 'MeasurementItemListPage');
    else Toast.info('未获取到测量细项');
  };
  return (
    <KLVListRow>
      <SelectRow
        title="实测细项"
        content={selectedItems.length > 0 ? `已选${selectedItems.length}项` : ''}
        placeholder="必填项"
        bottomSeparator={selectedItems.length > 0 ? 'indent' : 'none'}
        onPress={add}
      />
      {selectedItems.length > 0 && (
        <TagListEditor
          dataList={selectedItems}
          getText={({ name }) => name}
          onDelete={deleted => onChange({ selectedItems: selectedItems.filter(item => item !== deleted) })}
          style={styles.tags}
        />
      )}
    </KLVListRow>
  );
};

export const MeasurementBasicInfoForm = (props: Props) => {
  // The props are passed on whole to both row groups, which share the Props type and pick out what
  // they need.
  const { navigation, basicInfo, onStart } = props;
  return (
    <FormPage
      footer={
        <FormFooter>
          <ActionButton text="开始测量" onPress={onStart} />
        </FormFooter>
      }
    >
      <PlaceRows {...props} />
      <ItemsRow {...props} />
      <KLVListRow>
        <SelectRow
          title="实测参与方"
          content={basicInfo.selectedParticipants.map(({ name }) => name).join('  ')}
          placeholder="必填项"
          bottomSeparator="none"
          onPress={() => storage.pushNext(navigation, 'MeasurementParticipantPage')}
        />
      </KLVListRow>
    </FormPage>
  );
};

const styles = StyleSheet.create({
  tags: { padding: AppTheme.pageMargin },
});
