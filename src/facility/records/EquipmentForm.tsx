import { Component } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { connect } from 'react-redux';
import type { EquipmentRecord } from '@/api/equipment';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { askToGiveUp } from '@/forms/askToGiveUp';
import { FormPage } from '@/forms/FormPage';
import { newRepeatKey } from '@/forms/newRepeatKey';
import { isWriting } from '@/forms/oneWrite';
import { takeBack } from '@/forms/takeBack';
import { type Write, write } from '@/forms/write';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import type { RelevantModel } from '@/services/bimPages';
import { equipmentDelete } from '@/services/equipmentService';
import { isEquipmentCreate } from '@/services/rights';
import { BarItems } from '@/ui/bars/BarItems';
import { askToSave } from './askToSave';
import { EquipmentOverview, OverviewButtons } from './EquipmentOverview';
import { EquipmentSteps, StepButtons } from './EquipmentSteps';
import {
  clearOtherFields,
  type FormPlace,
  findNextPlace,
  findPlaceBefore,
  isEditInfoChange,
} from './equipmentRecord';
import { fetchElementFields, type LoadedRecord } from './loadRecord';
import { type OpenRecord, type Purpose, sendRecord } from './sendRecord';

interface Props extends LoadedRecord {
  navigation: Navigation;
  routeName: string;
  pickedElement: RelevantModel;
  write: Write;
}

interface State {
  record: EquipmentRecord;
  /** As it was loaded or saved last. */
  oldData: EquipmentRecord;
  place: FormPlace;
}

/** A record without a company gets the first one. */
const startRecord = ({ record, companies: [company] }: LoadedRecord): EquipmentRecord =>
  record.committed || record.acceptanceCompanyId || !company
    ? record
    : { ...record, acceptanceCompanyId: company.id, acceptanceCompanyName: company.name };

/** Leads a new record through its steps; one that exists already opens with the overview. */
class EquipmentFormView extends Component<Props, State> {
  private start = startRecord(this.props);
  state: State = {
    record: this.start,
    oldData: this.start,
    place: { editType: this.props.record.id ? 'confirm' : 'base' },
  };
  private open: OpenRecord = { repeatKey: newRepeatKey() };
  private stopBack: (() => void) | null = null;

  componentDidMount() {
    const { navigation, routeName } = this.props;
    this.stopBack = takeBack(navigation, routeName, this.goBack);
    this.showSubmit();
  }

  componentDidUpdate(previous: Props, { place }: State) {
    if (place !== this.state.place) this.showSubmit();
    if (previous.pickedElement !== this.props.pickedElement) this.takeElement(this.props.pickedElement);
  }

  componentWillUnmount() {
    this.stopBack?.();
    this.stopBack = null;
  }

  private takeElement = async (pick: RelevantModel) => {
    const fields = await fetchElementFields(pick);
    if (this.stopBack && pick === this.props.pickedElement) this.change(fields);
  };

  private showSubmit() {
    const { record, place } = this.state;
    const isOffered = place.editType === 'confirm' && !record.committed && isEquipmentCreate();
    if (isOffered) OfflineStateUtil.showOfflineAlert();
    this.props.navigation.setOptions({
      headerRight: () =>
        isOffered && (
          <BarItems>
            <BarItems.RightBarItem
              text="提交"
              textStyle={styles.submit}
              onPress={() => this.send('submit')}
            />
          </BarItems>
        ),
    });
  }

  private change = (changes: Partial<EquipmentRecord>) =>
    this.setState(({ record }) => ({ record: { ...record, ...changes } }));

  private goTo = (place: FormPlace) => {
    Keyboard.dismiss();
    this.setState({ place });
  };

  private next = () => {
    const { place, record } = this.state;
    if (place.editType === 'image' && place.skip) this.setState({ record: clearOtherFields(record) });
    this.goTo(findNextPlace(place));
  };

  private leave = () => storage.goBack(this.props.navigation);

  private goBack = () => {
    if (isWriting()) return;
    const { place, record, oldData } = this.state;
    const before = findPlaceBefore(place);
    if (before) return this.goTo(before);
    if (record.committed || !isEditInfoChange(record, oldData)) return this.leave();
    if (place.editType === 'confirm') askToSave({ onLeave: this.leave, onSave: () => this.send('save') });
    // The first step has not yet all that a record needs to be saved.
    else askToGiveUp(this.leave);
  };

  private send = (purpose: Purpose) => {
    const isSubmit = purpose === 'submit';
    Keyboard.dismiss();
    this.props.write({
      failure: isSubmit ? '提交失败' : '保存失败',
      send: () => sendRecord(this.state.record, purpose, this.open),
      onDone: ({ record, notice }) => {
        this.setState({ record, oldData: record });
        if (isSubmit || notice) this.close();
        Toast.info(notice ?? (isSubmit ? '提交成功' : '保存成功'), notice ? 3 : 1);
      },
    });
  };

  /** Unless the user was taken elsewhere meanwhile, say by a message that he opened. */
  private close() {
    const { navigation } = this.props;
    if (navigation.isFocused()) storage.goBack(navigation);
  }

  private delete = () => {
    const { id = '' } = this.state.record;
    this.props.write({
      failure: '删除失败',
      send: () => equipmentDelete(storage.loadProject(), id),
      onDone: () => {
        this.close();
        Toast.info('删除成功', 1);
      },
    });
  };

  private renderButtons() {
    const { record, place } = this.state;
    if (place.editType !== 'confirm') {
      const skip = () => this.goTo({ editType: 'image', skip: true });
      return <StepButtons record={record} place={place} onNext={this.next} onSkip={skip} />;
    }
    return <OverviewButtons record={record} onSave={() => this.send('save')} onDelete={this.delete} />;
  }

  render() {
    const { record, place } = this.state;
    return (
      <FormPage footer={this.renderButtons()}>
        {place.editType === 'confirm' ? (
          <EquipmentOverview record={record} onEdit={editType => this.goTo({ editType, isSingle: true })} />
        ) : (
          <EquipmentSteps
            editType={place.editType}
            record={record}
            companies={this.props.companies}
            onChange={this.change}
          />
        )}
      </FormPage>
    );
  }
}

export const EquipmentForm = connect(null, { write })(EquipmentFormView);

const styles = StyleSheet.create({
  submit: { fontWeight: '600', color: AppTheme.primaryColor },
});
