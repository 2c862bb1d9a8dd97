/*
 * Draws the input steps of an equipment record and the buttons that lead through them. Nothing
 * entered is stored here: each input reports a partial record through onChange, and the caller
 * merges it and passes the new record down. The buttons are a separate component, since they
 * belong to the page's footer, and take their text and state from the place in the form.
 */
import { StyleSheet, Text } from 'react-native';
import type { PickedFile } from '@/api/attachment';
import type { InspectionCompany } from '@/api/billCalls';
import type { EquipmentRecord } from '@/api/equipment';
import { DateUtil } from '@/core/DateUtil';
import { isSameId } from '@/core/isSameId';
import { FormFooter } from '@/forms/FormFooter';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { SelectActionSheet } from '@/ui/overlays/SelectActionSheet';
import { ImageChooserView } from '@/ui/pictures/ImageChooserView';
import { FormFieldKit } from '@/ui/rows/FormFieldKit';
import { KLVDatePicker } from '@/ui/rows/KLVDatePicker';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SeparatorView } from '@/ui/rows/SeparatorView';
import { check, type EditType, type FormPlace } from './equipmentRecord';

interface StepProps {
  record: EquipmentRecord;
  /**
   * Gets just the fields that changed; the caller must keep the others.
   */
  onChange(changes: Partial<EquipmentRecord>): void;
}

/**
 * TextField reads and writes these as strings, so only fields edited as text belong here.
 */
type TextName =
  | 'batchCode'
  | 'facilityCode'
  | 'facilityName'
  | 'quantity'
  | 'unit'
  | 'specification'
  | 'modelNum'
  | 'manufacturer'
  | 'brand'
  | 'supplier';

interface TextProps extends StepProps {
  name: TextName;
  title: string;
  placeholder?: string;
}

const TextField = ({ record, onChange, name, title, placeholder }: TextProps) => {
  // Picks one of two existing components. As a field's name does not change, its type stays the
  // same between renders and the input is not mounted again while the user types.
  const Input = name === 'quantity' ? FormFieldKit.NumericTextInput : FormFieldKit.EquipmentInfoItemTextInput;
  return (
    <>
      <SeparatorView type="indent" />
      <Input
        leftTitle={title}
        placeholder={placeholder}
        content={record[name] as string}
        onChangeText={text => onChange({ [name]: text })}
      />
    </>
  );
};

const BaseStep = (props: StepProps & { companies: InspectionCompany[] }) => {
  const { record, companies, onChange } = props;
  const chooseCompany = () => {
    // With no companies to choose from, a message takes the place of an empty sheet.
    if (companies.length === 0) return Toast.info('无可用的验收单位列表', 1);
    // The current company is found by id. If none matches, findIndex gives -1 and no item is
    // preselected.
    SelectActionSheet.show({
      title: '选择验收单位',
      items: companies,
      selectedIndex: companies.findIndex(({ id }) => isSameId(id, record.acceptanceCompanyId)),
      getItemText: ({ name }) => name,
      // Id and name are set together, because the form row and the overview print the stored name
      // and do not look it up by id.
      onSelected: ({ id, name }) => onChange({ acceptanceCompanyId: id, acceptanceCompanyName: name }),
    });
  };
  // Only the date goes through a conversion: the picker gets a time made from the stored value,
  // and its choice is stored as milliseconds.
  return (
    <>
      <FormFieldKit
        showType="info"
        leftTitle="验收单位："
        content={record.acceptanceCompanyName}
        onClick={chooseCompany}
      />
      <TextField {...props} name="batchCode" title="批次编号：" placeholder="必填项" />
      <SeparatorView type="indent" />
      <KLVDatePicker
        title="进场日期："
        date={DateUtil.toTime(record.approachDate)}
        titleStyle={styles.title}
        contentStyle={styles.value}
        onDateChange={date => onChange({ approachDate: date.getTime() })}
      />
      <TextField {...props} name="facilityCode" title="材设编码：" placeholder="必填项" />
      <TextField {...props} name="facilityName" title="材设名称：" placeholder="必填项" />
    </>
  );
};

/**
 * None of these fields is marked as required. The element's place is only shown here and has no
 * handler; it enters the record from outside this step.
 */
const OtherStep = (props: StepProps) => (
  <>
    <TextField {...props} name="quantity" title="进场数量：" />
    <TextField {...props} name="unit" title="单位：" />
    <TextField {...props} name="specification" title="规格：" />
    <TextField {...props} name="modelNum" title="型号：" />
    <SeparatorView type="indent" />
    <FormFieldKit leftTitle="构件位置：" content={props.record.elementName} />
    <TextField {...props} name="manufacturer" title="厂家：" />
    <TextField {...props} name="brand" title="品牌：" />
    <TextField {...props} name="supplier" title="供应商：" />
  </>
);

/**
 * The chooser reports its files as one list, which replaces the old list. The switch is on unless
 * the field is exactly false, so a record on which nobody touched it counts as qualified.
 */
const ImageStep = ({ record, onChange }: StepProps) => (
  <>
    <ImageChooserView
      files={record.files as PickedFile[]}
      style={styles.photos}
      onChange={files => onChange({ files })}
    />
    <KLVListRow.SwitchItem
      title="验收合格:"
      switchValue={record.qualified !== false}
      topSeparator="indent"
      onValueChange={qualified => onChange({ qualified })}
    />
  </>
);

/**
 * Needs a text for each step that EquipmentSteps can show, as it is looked up by the step's name.
 */
const HINTS = {
  base: '请依次完成下列内容输入',
  other: '请根据需要选择完成下列内容输入',
  image: '您可记录现场图片',
};

interface Props extends StepProps {
  /**
   * The overview is no input step; the caller must draw it itself for 'confirm'.
   */
  editType: Exclude<EditType, 'confirm'>;
  companies: InspectionCompany[];
}

/** One of the steps in which a record is written down. */
export const EquipmentSteps = ({ editType, ...props }: Props) => (
  // Inputs keep what they began with: each step has its own.
  <KLVListRow key={editType}>
    <Text style={styles.hint}>{HINTS[editType]}</Text>
    {editType === 'base' && <BaseStep {...props} />}
    {editType === 'other' && <OtherStep {...props} />}
    {editType === 'image' && <ImageStep {...props} />}
  </KLVListRow>
);

interface ButtonProps {
  record: EquipmentRecord;
  place: FormPlace;
  onNext(): void;
  onSkip(): void;
}

/**
 * A place with isSingle is one step opened from the overview: { editType: 'other', isSingle: true
 * } shows 确定 and no way to skip, while { editType: 'other' } in the full run shows 下一步 and 跳过.
 */
export const StepButtons = ({ record, place, onNext, onSkip }: ButtonProps) => (
  <FormFooter>
    <ActionButton
      text={place.isSingle ? '确定' : '下一步'}
      isDisabled={() => place.editType === 'base' && !check(record)}
      onPress={onNext}
    />
    {place.editType === 'other' && !place.isSingle && (
      <ButtonView type="outline" text="跳过" style={styles.skip} onClick={onSkip} />
    )}
  </FormFooter>
);

const styles = StyleSheet.create({
  hint: {
    paddingVertical: 12,
    paddingHorizontal: AppTheme.pageMargin,
    fontSize: 14,
    lineHeight: 20,
    color: AppTheme.labelTextActionColor,
  },
  // As wide as those of the inputs.
  title: { minWidth: 85 },
  value: { color: AppTheme.secondTextColor },
  photos: { paddingHorizontal: AppTheme.pageMargin, paddingBottom: AppTheme.pageMargin },
  skip: { marginBottom: 8, borderWidth: 0 },
});
