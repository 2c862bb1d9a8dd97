/*
 * Lists the items of one work and leads to the form of one of them or to the result. The page
 * takes the records from the store by the key of the work, and a plain view without state draws
 * them. Editing a card first puts its index into the store and then opens the form with the same
 * key.
 */
import { Component } from 'react';
import { connect } from 'react-redux';
import type { MeasurementItemRecord } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { MeasurementItemCard } from '../detail/MeasurementItemCard';
import { openResult } from '../edit/openResult';
import { editRecord, type MeasurementState } from '../measurementSlices';

interface ListProps {
  records: MeasurementItemRecord[];
  editRecord(index: number): void;
  openResult(): void;
}

const MeasurementRecordListView = ({ records, ...actions }: ListProps) => (
  <FormPage
    footer={
      <FormFooter>
        <ActionButton text="实测结果" onPress={actions.openResult} />
      </FormFooter>
    }
  >
    {records.map((record, index) => (
      <MeasurementItemCard
        key={record.itemId}
        record={record}
        isOk={record.isOk}
        onEdit={() => actions.editRecord(index)}
      />
    ))}
  </FormPage>
);

interface Props {
  navigation: Navigation;
  state: MeasurementState['measurementRecord'];
  editRecord(key: string, index: number): void;
}

/** The items of the bill that was opened last, whatever is opened later. */
class MeasurementRecordListPageView extends Component<Props> {
  private work = this.props.state.opened;

  private editRecord = (index: number) => {
    // The index has to be the position in the `records` of this work, because `next` adds 1 to the
    // stored one to reach the following item.
    this.props.editRecord(this.work, index);
    storage.pushNext(this.props.navigation, 'MeasurementRecordAddPage', { work: this.work });
  };

  render() {
    const { navigation, state } = this.props;
    // A key without a work in the store gives an empty list.
    const { records = [] } = state.works[this.work] ?? {};
    return (
      <MeasurementRecordListView
        records={records}
        editRecord={this.editRecord}
        openResult={() => openResult(navigation, records, { work: this.work })}
      />
    );
  }
}

const mapState = ({ measurementRecord }: MeasurementState) => ({ state: measurementRecord });

/**
 * The title is attached to what `connect` returns, since that is the exported component, not the
 * inner class.
 */
export const MeasurementRecordListPage = Object.assign(
  connect(mapState, { editRecord })(MeasurementRecordListPageView),
  { navigationOptions: { title: '开始测量' } },
);
