import type { Id } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import type { BillKind } from './kinds';

/** In place of submitting a draft while newer words of it wait to be saved: they show in its form. */
export const openUnsaved = (
  { editPage }: Pick<BillKind, 'editPage'>,
  id: Id,
  inspectionType?: string,
): void => {
  Toast.info('有未保存的数据，请保存后再提交', 2);
  storage.pushNext(null, editPage, { item: { value: { id, inspectionType } } });
};
