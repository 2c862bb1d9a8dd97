import { connect } from 'react-redux';
import { BillCard } from '@/bills/list/BillCard';
import { toBillEntry } from '@/bills/list/billEntry';
import { deleteData, submitData } from '@/bills/list/listActions';
import type { BillListRow } from '@/core/billTypes';
import { qualityList } from './qualityList';

interface Props {
  record: BillListRow;
  submitData(kind: typeof qualityList, bill: BillListRow): void;
  deleteData(kind: typeof qualityList, bill: BillListRow): void;
}

const QualityListRowView = ({ record, submitData, deleteData }: Props) => (
  <BillCard
    kind={qualityList}
    entry={toBillEntry(record)}
    onSubmit={bill => submitData(qualityList, bill)}
    onDelete={bill => deleteData(qualityList, bill)}
  />
);

/** A quality bill where other features show some. */
export const QualityListRow = connect(null, { submitData, deleteData })(QualityListRowView);
