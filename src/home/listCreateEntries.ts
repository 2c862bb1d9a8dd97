import { type BillKind, billKinds } from '@/bills/kinds';
import { storage } from '@/core/storage';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { isEquipmentCreate } from '@/services/rights';
import type { IconName } from '@/ui/icons/icons';

interface CreateEntry {
  text: string;
  icon: IconName;
  page: RouteName;
  isOffered(): boolean;
}

const equipment: CreateEntry = {
  text: '材设单',
  icon: 'icon_create_facility',
  page: 'FacilityApplyPage',
  // Its choices are only on the server.
  isOffered: () => OfflineStateUtil.isOnLine() && !!storage.isSGDW() && isEquipmentCreate(),
};

const toEntry = ({ menu, createPage, mayCreate }: BillKind): CreateEntry => ({
  ...menu,
  page: createPage,
  isOffered: () => mayCreate(),
});

const { quality, safety, ...others } = billKinds;
const entries = [toEntry(quality), toEntry(safety), equipment, ...Object.values(others).map(toEntry)];

/** The kinds of bill that the user may create in the current project. */
export const listCreateEntries = (): CreateEntry[] => entries.filter(({ isOffered }) => isOffered());
