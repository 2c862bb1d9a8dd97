/*
 * Edits one equipment record, either step by step or from an overview, and saves, submits or
 * deletes it. State holds the record, the version loaded or saved last, and the place in the form.
 * Input from the steps and fields of a picked element merge into the record through one method.
 * The place decides what is drawn, which footer buttons show and whether the header offers to
 * submit. Sending and deleting both run through the write prop, and a finished send makes the
 * server's answer the new starting point.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { connect } from 'react-redux';
import type { EquipmentRecord } from '@/api/equipment';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { askToGiveUp } from '@/forms/askToGiveUp';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { leaveForm } from '@/forms/LeaveGuard';
import { OwnChanges } from '@/forms/OwnChanges';
import { type Write, write } from '@/forms/write';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { screenChanged } from '@/platform/tapEcho';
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
  isOwnDraft,
  OWN_FIELDS,
  toBody,
} from './equipmentRecord';
import { fetchElementFields, type LoadedRecord } from './loadRecord';
import { type Purpose, sendRecord } from './sendRecord';

interface Props extends LoadedRecord {
  navigation: Navigation;
  /**
   * Compared by identity: another object here makes the form fetch that element's fields.
   */
  pickedElement: RelevantModel;
  write: Write;
}

interface State {
  record: EquipmentRecord;
  /** As it was loaded or saved last. */
  oldData: EquipmentRecord;
  /**
   * Replaced by a new object on each move, which is how componentDidUpdate notices the move.
   */
  place: FormPlace;
}

/** A record without a company gets the first one. */
const startRecord = ({ record, companies: [company] }: LoadedRecord): EquipmentRecord =>
  !isOwnDraft(record) || record.acceptanceCompanyId || !company
    ? record
    : { ...record, acceptanceCompanyId: company.id, acceptanceCompanyName: company.name };

/** Leads a new record through its steps; one that exists already opens with the overview. */
class EquipmentFormView extends Component<Props, State> {
  /**
   * The fields up to own are set in this order because each needs those above it: state reads
   * start and kept, and own reads state.
   */
  private start = startRecord(this.props);
  private kept = new KeptForm<State>('EquipmentDetailPage', this.props.record.id);
  /**
   * Kept state wins over the props, and with it come the step and the old data of that time.
   */
  state: State = this.kept.state ?? {
    record: this.start,
    // What is filled in for the user is new to a record that the server has.
    oldData: this.props.record.id ? this.props.record : this.start,
    place: { editType: this.props.record.id ? 'confirm' : 'base' },
  };
  /**
   * Built from the old data, not from the record: in a restored state the two can already differ.
   */
  private own = new OwnChanges(toBody(this.state.oldData), {}, OWN_FIELDS);
  private isGone = false;

  /** A new record has today's date, unless another day is chosen. */
  private get record(): EquipmentRecord {
    // The date is only added on reading and never put into state by this getter. The spread comes
    // last, so a date that the record already has replaces the default.
    const { record } = this.state;
    return record.id ? record : { approachDate: this.kept.moment, ...record };
  }

  componentDidMount() {
    this.showSubmit();
  }

  componentDidUpdate(previous: Props, { place }: State) {
    // Header options are set by a call and not by render, so they have to be set again after each
    // move.
    if (place !== this.state.place) {
      // 保存 comes up where 下一步 was.
      screenChanged();
      this.showSubmit();
    }
    if (previous.pickedElement !== this.props.pickedElement) this.takeElement(this.props.pickedElement);
  }

  componentWillUnmount() {
    this.isGone = true;
  }

  private takeElement = async (pick: RelevantModel) => {
    // The user may pick again or leave during this wait. If A is picked and then B, a late answer
    // for A no longer matches the prop and is dropped.
    const fields = await fetchElementFields(pick);
    const isWanted = !this.isGone && pick === this.props.pickedElement;
    // Asked after the wait, since the record may have stopped being an own draft in the meantime.
    if (isWanted && isOwnDraft(this.state.record)) this.change(fields);
  };

  private showSubmit() {
    const { record, place } = this.state;
    // Submitting is offered on the overview alone, for an own draft, to users with the right to
    // create.
    const isOffered = place.editType === 'confirm' && isOwnDraft(record) && isEquipmentCreate();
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
    // Skipping only marks the place. The fields are cleared here, when the photo step is left
    // forwards, so going back before that loses nothing. Both setState calls merge, as they touch
    // different keys.
    if (place.editType === 'image' && place.skip) this.setState({ record: clearOtherFields(record) });
    this.goTo(findNextPlace(place));
  };

  private get hasInput(): boolean {
    const { place, record, oldData } = this.state;
    // Compares the record in state, not the getter's: the default date is therefore no input of
    // the user. A first company filled in for a new record is in the old data too and does not
    // count either.
    return !!findPlaceBefore(place) || (isOwnDraft(record) && isEditInfoChange(record, oldData));
  }

  /** The way back leads through the steps of the form. */
  private ask = (leave: () => void) => {
    const { place } = this.state;
    const before = findPlaceBefore(place);
    // Within the steps, going back only moves the form; leave is not called.
    if (before) return this.goTo(before);
    if (place.editType === 'confirm') askToSave({ onLeave: leave, onSave: () => this.send('save') });
    // The first step has not yet all that a record needs to be saved.
    else askToGiveUp(leave);
  };

  /** From here on the form changes this record. */
  private goOnWith(record: EquipmentRecord) {
    // The first save gives a new record its id, and what is kept must then go under that id. With
    // an unchanged id the same kept form stays in use.
    if (record.id !== this.state.record.id) this.kept = new KeptForm('EquipmentDetailPage', record.id);
    this.own = new OwnChanges(toBody(record), {}, OWN_FIELDS);
    // Record and old data become the same object, so nothing counts as changed until the next
    // input.
    this.setState({ record, oldData: record });
  }

  private send = (purpose: Purpose) => {
    const isSubmit = purpose === 'submit';
    Keyboard.dismiss();
    this.props.write({
      failure: isSubmit ? '提交失败' : '保存失败',
      // Reads the record when write calls this, not when the button is tapped. The getter is used
      // so that the default date is sent as well.
      send: () => sendRecord(this.record, purpose, this.kept.attempt, this.own),
      onDone: ({ record, hasOldContent }) => {
        // The answer is taken over before leaving, so the form no longer sees unsaved changes when
        // it closes.
        this.goOnWith(record);
        // A plain save stays on the form. It is left after a submit, and also after a save whose
        // answer is already committed or has old content.
        if (isSubmit || record.committed || hasOldContent) leaveForm(this.props.navigation);
        if (!isSubmit && record.committed) Toast.info('该单据此前已提交成功');
        else Toast.info(isSubmit ? '提交成功' : '保存成功', 1);
      },
    });
  };

  private delete = () => {
    // OverviewButtons offers deletion only for a record with an id, so one is present here.
    const { id = '' } = this.state.record;
    this.props.write({
      failure: '删除失败',
      send: () => equipmentDelete(storage.loadProject(), id),
      onDone: () => {
        leaveForm(this.props.navigation);
        Toast.info('删除成功', 1);
      },
    });
  };

  private renderButtons() {
    const { record } = this;
    const { place } = this.state;
    if (place.editType !== 'confirm') {
      // Goes straight to the photos and notes the skip in the place, where next finds it.
      const skip = () => this.goTo({ editType: 'image', skip: true });
      return <StepButtons record={record} place={place} onNext={this.next} onSkip={skip} />;
    }
    return <OverviewButtons record={record} onSave={() => this.send('save')} onDelete={this.delete} />;
  }

  render() {
    // Steps and overview show the record with its default date, while keep stores the plain state.
    const { record } = this;
    const { place } = this.state;
    return (
      <FormPage
        hasInput={this.hasInput}
        ask={this.ask}
        keep={() => this.kept.keepState(this.state)}
        footer={this.renderButtons()}
      >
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
