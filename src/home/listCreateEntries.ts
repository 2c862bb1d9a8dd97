import { storage } from '@/core/storage';
import { isEquipmentCreate, isMeasurementCreate, isQualityCreate, isSafetyCreate } from '@/services/rights';
import type { IconName } from '@/ui/icons/icons';

interface CreateEntry {
  text: string;
  icon: IconName;
  page: string;
  isOffered(): boolean;
}

const entries: CreateEntry[] = [
  { text: '质检单', icon: 'icon_create_quality', page: 'NewPage', isOffered: isQualityCreate },
  {
    text: '安全隐患单',
    icon: 'icon_security_new_create',
    page: 'SafetyCreatePage',
    isOffered: isSafetyCreate,
  },
  {
    text: '材设单',
    icon: 'icon_create_facility',
    page: 'FacilityApplyPage',
    isOffered: () => !!storage.isSGDW() && isEquipmentCreate(),
  },
  {
    text: '实测实量单',
    icon: 'icon_measurement',
    page: 'MeasurementPartialPage',
    isOffered: isMeasurementCreate,
  },
];

/** The kinds of bill that the user may create in the current project. */
export const listCreateEntries = (): CreateEntry[] => entries.filter(({ isOffered }) => isOffered());
