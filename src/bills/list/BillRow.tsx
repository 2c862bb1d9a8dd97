/*
 * Draws a single bill as a card and wires its buttons to the store's submit and delete actions.
 */
import { connect } from 'react-redux';
import type { BillListRow } from '@/core/billTypes';
import { BillCard } from './BillCard';
import { toBillEntry } from './billEntry';
import type { ListKind } from './ListKind';
import { deleteData, submitData } from './listActions';

interface Props {
  kind: ListKind;
  record: BillListRow;
  submitData(kind: ListKind, bill: BillListRow): void;
  deleteData(kind: ListKind, bill: BillListRow): void;
}

/**
 * Both callbacks close over the record as it came in and ignore the bill that the card passes, so
 * the actions never receive the entry's display fields.
 */
const BillRowView = ({ kind, record, submitData, deleteData }: Props) => (
  <BillCard
    kind={kind}
    entry={toBillEntry(record)}
    onSubmit={() => submitData(kind, record)}
    onDelete={() => deleteData(kind, record)}
  />
);

/** A bill outside the paged lists. */
export const BillRow = connect(null, { submitData, deleteData })(BillRowView);
