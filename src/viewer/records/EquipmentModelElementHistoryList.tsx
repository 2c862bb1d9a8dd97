/*
 * Sets up a list page that loads the records of one facility in the current project and draws each
 * with a row component looked up by name.
 */
import type { EquipmentRecord } from '@/api/equipment';
import { elementRecordsPage } from '@/bills/list/elementRecordsPage';
import type { Id } from '@/core/billTypes';
import { findViewByKey } from '@/core/findPage';
import { storage } from '@/core/storage';
import { equipmentDetail } from '@/services/equipmentService';

/** The arrivals of equipment at one element of a model. */
export const EquipmentModelElementHistoryList = elementRecordsPage<{ facilityId: Id }, EquipmentRecord>({
  load: async ({ facilityId }) => (await equipmentDetail(storage.loadProject(), facilityId))?.data,
  renderRow: record => {
    const Row = findViewByKey('EquipmentListItem');
    // The update time is part of the key, so a changed record gets a fresh row.
    return Row ? <Row key={`${record.id}-${record.updateTime}`} record={record} /> : null;
  },
});
