import { BillRow } from '@/bills/list/BillRow';
import type { BillListRow } from '@/core/billTypes';
import { qualityList } from './qualityList';

/** A quality bill where other features show some. */
export const QualityListRow = ({ record }: { record: BillListRow }) => (
  <BillRow kind={qualityList} record={record} />
);
