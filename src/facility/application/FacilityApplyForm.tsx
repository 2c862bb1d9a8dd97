/*
 * Draws the fields of an application for acceptance: the delivery, its photos, the people, the
 * place of use and the source. It keeps no state of its own. Values come from the application, and
 * an edit goes up through onChange with just the fields that changed, for the parent to merge. The
 * segments and owners to choose from come in choices, which may be absent while they load or after
 * a failure.
 */
import { StyleSheet } from 'react-native';
import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { DescriptionField } from '@/forms/DescriptionField';
import { ActionSheetSelectRow } from '@/ui/rows/ActionSheetSelectRow';
import { InputListRow } from '@/ui/rows/InputListRow';
import { KLVDatePicker } from '@/ui/rows/KLVDatePicker';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SelectRow } from '@/ui/rows/SelectRow';
import { getSpecificationStr } from '../acceptance/billSections';
import { FacilityPhotoRow } from '../FacilityPhotoRow';
import type { Application } from './application';
import { FacilityModelLinkRow } from './FacilityModelLinkRow';
import type { NameRequest } from './FacilityNameEntry';
import { FacilityNotifyUsersRow } from './FacilityNotifyUsersRow';
import type { Choices } from './loadChoices';
import { PersonRow } from './PersonRow';

interface Props {
  navigation: Navigation;
  application: Application;
  /** Nothing until they are loaded. */
  choices?: Choices;
  /**
   * Tells a failed load from one that is still running, since choices may be absent in both cases.
   */
  hasFailed: boolean;
  /**
   * Gets the changed fields only, such as { quantity: '5' }. The parent must merge them into the
   * application, or the other fields would be lost.
   */
  onChange(changes: Partial<Application>): void;
}

/**
 * The row's initial has three values: false while the choices load, true once they are there and
 * undefined after a failure. The failure is asked for first, so it counts even if choices from an
 * earlier load remain.
 */
const SegmentRow = ({ application, choices, hasFailed, onChange }: Props) => {
  // Before the choices arrive the list is empty and findIndex gives -1, so no row is marked, even
  // if the application already has a segment.
  const { segments = [] } = choices ?? {};
  return (
    <ActionSheetSelectRow
      title="标段"
      showRequired
      initial={hasFailed ? undefined : !!choices}
      dataList={segments}
      selectIndex={segments.findIndex(({ id }) => isSameId(id, application.segment?.id))}
      selectCallback={segment => {
        // Without this check, a callback without a segment would wipe out the one chosen before.
        if (!segment) return;
        // Stored outside the form too, because FacilityApplyPage begins a new application with the
        // last segment.
        storage.setLastSegment(segment);
        onChange({ segment });
      }}
      bottomSeparator="indent"
    />
  );
};

/**
 * The rows depend on the chosen material: its specification has a row only once there is one, and
 * its unit stands behind the quantity.
 */
const DeliveryRows = (props: Props) => {
  const { navigation, application, onChange } = props;
  // The date is held in milliseconds, so the Date from the picker goes through getTime. The
  // quantity stays as the text that was typed.
  const { facility, approachDate, quantity } = application;
  // The name list gets this callback in its route parameters. FacilityAddPage takes parameters of
  // the same type, so a newly saved name can come back in the same way as one from the list.
  const request: NameRequest = { callback: entry => onChange({ facility: entry }) };
  return (
    <KLVListRow>
      <SegmentRow {...props} />
      <SelectRow
        title="材设名称"
        content={facility?.name}
        placeholder="必填项"
        bottomSeparator="indent"
        onPress={() => storage.pushNext(navigation, 'FacilityNameListPage', { ...request })}
      />
      {facility && (
        <KLVListRow.Item
          hideArrow
          title="规格型号"
          detail={getSpecificationStr(facility)}
          detailLines={4}
          bottomSeparator="indent"
        />
      )}
      <InputListRow
        title="进场数量"
        placeholder="必填项"
        content={quantity}
        extraText={facility?.unit}
        bottomSeparator="indent"
        onChangeText={text => onChange({ quantity: text })}
      />
      <KLVDatePicker
        title="进场时间"
        date={approachDate}
        textStyle={styles.date}
        onDateChange={date => onChange({ approachDate: date.getTime() })}
      />
    </KLVListRow>
  );
};

/**
 * Receiver and supervisor are picked through PersonRow, each from its own type of unit. The owner
 * comes from the loaded choices, so of these rows only that one has to show whether loading is
 * under way or has failed.
 */
const PeopleRows = ({ navigation, application, choices, hasFailed, onChange }: Props) => {
  const { receiver, supervisor, owner, notificationUsers } = application;
  // An empty list stands in until the owners are loaded; the row then has nothing to offer and no
  // selected index.
  const { owners = [] } = choices ?? {};
  return (
    <KLVListRow>
      <PersonRow
        navigation={navigation}
        title="接收人"
        unitType="SGDW"
        person={receiver}
        onChange={person => onChange({ receiver: person })}
      />
      <PersonRow
        navigation={navigation}
        title="监理"
        unitType="JLDW"
        person={supervisor}
        onChange={person => onChange({ supervisor: person })}
      />
      <ActionSheetSelectRow
        title="建设方验收人"
        initial={hasFailed ? undefined : !!choices}
        dataList={owners}
        selectIndex={owners.findIndex(({ userId }) => userId === owner?.userId)}
        selectCallback={person => onChange({ owner: person })}
        bottomSeparator="indent"
      />
      <FacilityNotifyUsersRow
        navigation={navigation}
        users={notificationUsers}
        onChange={users => onChange({ notificationUsers: users })}
      />
    </KLVListRow>
  );
};

/**
 * The names are fields of the application, which are read and changed by them. With as const they
 * stay literal types, so a misspelt one fails to compile at application[name].
 */
const SOURCE_ROWS = [
  ['brand', '品牌'],
  ['manufacturer', '厂家'],
  ['supplier', '供应商'],
] as const;

/**
 * The last row is recognised by the name supplier and has no separator. If another source is added
 * after it, that condition has to move along.
 */
const UseRows = ({ navigation, application, onChange }: Props) => (
  <KLVListRow>
    <InputListRow
      title="使用部位"
      content={application.position}
      bottomSeparator="indent"
      onChangeText={position => onChange({ position })}
    />
    <FacilityModelLinkRow
      navigation={navigation}
      relevantModel={application.relevantModel}
      onChange={relevantModel => onChange({ relevantModel })}
    />
    {SOURCE_ROWS.map(([name, title]) => (
      <InputListRow
        key={name}
        title={title}
        placeholder="选填"
        content={application[name]}
        bottomSeparator={name === 'supplier' ? 'none' : 'indent'}
        onChangeText={text => onChange({ [name]: text })}
      />
    ))}
  </KLVListRow>
);

/** What has come to the site, for whom, and who is to accept it. */
export const FacilityApplyForm = (props: Props) => {
  // Each group gets all the props and reports through the same onChange, so a new field needs no
  // wiring here if it belongs to an existing group.
  const { application, onChange } = props;
  return (
    <>
      <DeliveryRows {...props} />
      <FacilityPhotoRow
        title="进场材料及运输车辆照片信息"
        files={application.files}
        onChange={files => onChange({ files })}
      />
      <PeopleRows {...props} />
      <UseRows {...props} />
      <KLVListRow style={styles.description}>
        <DescriptionField
          label="补充说明"
          placeholder="补充说明..."
          maxLength={250}
          text={application.description}
          onChange={description => onChange({ description })}
        />
      </KLVListRow>
    </>
  );
};

const styles = StyleSheet.create({
  date: { alignItems: 'flex-end' },
  description: { paddingBottom: 10 },
});
