/*
 * Lays out a whole record in three sections and supplies the buttons below it. A tap on a
 * section's header hands the name of its step to the caller, which opens that step. Whether
 * headers react and which buttons appear depends on the user's rights and on the record still
 * being an own draft.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { EquipmentRecord } from '@/api/equipment';
import { askToDelete } from '@/forms/askToDelete';
import { FormFooter } from '@/forms/FormFooter';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { BimFileEntry } from '@/services/BimFileEntry';
import { isEquipmentDelete, isEquipmentModify } from '@/services/rights';
import { ButtonRow } from '@/ui/buttons/ButtonRow';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { FormFieldKit } from '@/ui/rows/FormFieldKit';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { QualifiedMark } from './EquipmentListItem';
import { type EditType, isOwnDraft } from './equipmentRecord';

interface Props {
  record: EquipmentRecord;
  onEdit(editType: EditType): void;
}

interface SectionProps extends Props {
  title: string;
  /**
   * The step that the header opens, handed to onEdit as it is.
   */
  editType: EditType;
  mark?: ReactNode;
  children: ReactNode;
}

const Section = ({ record, title, editType, mark, onEdit, children }: SectionProps) => {
  // Both are needed: the right to modify, and a record that is still an own draft. Otherwise the
  // header gets no click handler and the section is for reading only.
  const isEditable = isEquipmentModify() && isOwnDraft(record);
  return (
    <KLVListRow>
      <FormFieldKit
        showType="headerInfo"
        leftTitle={title}
        content={<View style={styles.mark}>{mark}</View>}
        onClick={isEditable ? () => onEdit(editType) : undefined}
      />
      {children}
    </KLVListRow>
  );
};

/**
 * Titles serve as keys, so they must differ within one group. An undefined or null value leaves
 * its row in place with blank content instead of printing the word.
 */
const Facts = ({ rows }: { rows: [title: string, value: unknown][] }) =>
  rows.map(([title, value]) => (
    <FormFieldKit key={title} leftTitle={title} content={value ? String(value) : ''} />
  ));

const ElementRow = ({ elementName, elementId, strovaFileId }: EquipmentRecord) => {
  // Opens the model at the element by its id and file; the row reacts only if the element has a
  // name.
  const open = () => BimFileEntry.showModelFromDetail(null, { elementId, strovaFileId });
  return (
    <FormFieldKit
      showType="link"
      leftTitle="构件位置："
      content={elementName}
      onClick={elementName ? open : undefined}
    />
  );
};

/** All that is known of a record; what may still be changed opens its step. */
export const EquipmentOverview = (props: Props) => {
  const { record } = props;
  // A record without files is treated like one with an empty list: the photo section then has just
  // its header. One file is shown as a single image, two or more as a group.
  const files = record.files ?? [];
  return (
    <>
      <Section {...props} title="基本信息" editType="base" mark={<QualifiedMark {...record} />}>
        <Facts
          rows={[
            ['验收单位：', record.acceptanceCompanyName],
            ['批次编号：', record.batchCode],
            ['进场日期：', formatUnixtimestampSimple(record.approachDate)],
            ['材设编码：', record.facilityCode],
            ['材设名称：', record.facilityName],
          ]}
        />
      </Section>
      <Section {...props} title="其他信息" editType="other">
        <Facts
          rows={[
            ['进场数量：', record.quantity],
            ['单位：', record.unit],
            ['规格：', record.specification],
            ['型号：', record.modelNum],
          ]}
        />
        <ElementRow {...record} />
        <Facts
          rows={[
            ['厂家：', record.manufacturer],
            ['品牌：', record.brand],
            ['供应商：', record.supplier],
          ]}
        />
      </Section>
      <Section {...props} title="现场照片" editType="image">
        {files.length === 1 && <FormFieldKit showType="image" url={files[0]} />}
        {files.length > 1 && <FormFieldKit showType="images" urls={files} />}
      </Section>
    </>
  );
};

interface ButtonProps {
  record: EquipmentRecord;
  onSave(): void;
  onDelete(): void;
}

export const OverviewButtons = ({ record, onSave, onDelete }: ButtonProps) => {
  // A record that was never saved has no id, and so nothing that could be deleted.
  const mayDelete = !!record.id && isEquipmentDelete();
  // The footer is left out as a whole if it would have no button. Deleting and saving hang on
  // separate rights, so either button can stand alone.
  if (!isOwnDraft(record) || !(mayDelete || isEquipmentModify())) return null;
  return (
    <FormFooter>
      <ButtonRow>
        {mayDelete && <ButtonView type="quiet" text="删除" onClick={() => askToDelete(onDelete)} />}
        {isEquipmentModify() && <ButtonView text="保存" style={styles.button} onClick={onSave} />}
      </ButtonRow>
    </FormFooter>
  );
};

const styles = StyleSheet.create({
  mark: { alignItems: 'flex-end' },
  button: { boxShadow: 'none' },
});
