import type { Reducer } from 'redux';
import type { Id } from '@/core/billTypes';
import { PAGE_FAILED } from '@/core/updateData';
import type { BillEntry } from './billEntry';
import type { ListKind } from './ListKind';

/** The beginning of a list as it was last seen. */
export interface SeenList {
  /** Tells whose list it is, and of what. */
  query: string;
  rows: BillEntry[];
}

/** Lists of the whole project, of one check point, and of a search. */
type Bucket = 'datas' | 'datas_n' | 'datas_s';
export type BillListState = Record<Bucket, SeenList>;

interface Action {
  type: string;
  bucket: Bucket;
  seen: SeenList;
}

const nothing: SeenList = { query: '', rows: [] };
const initialState: BillListState = { datas: nothing, datas_n: nothing, datas_s: nothing };

const typeOf = ({ name }: Pick<ListKind, 'name'>) => `${name.toUpperCase()}_LIST_DONE`;

export const chooseBucket = (isSearch: boolean, checkpointId?: Id): Bucket => {
  if (checkpointId && String(checkpointId) !== '0') return 'datas_n';
  return isSearch ? 'datas_s' : 'datas';
};

export const listSeen = (kind: ListKind, bucket: Bucket, seen: SeenList): Action => ({
  type: typeOf(kind),
  bucket,
  seen,
});

/** What a list shows when it is opened again, until the server has answered. */
export const billListReducer =
  (kind: Pick<ListKind, 'name'>): Reducer<BillListState> =>
  (state = initialState, action) => {
    if (action.type === PAGE_FAILED) return initialState;
    return action.type === typeOf(kind) ? { ...state, [action.bucket as Bucket]: action.seen } : state;
  };
