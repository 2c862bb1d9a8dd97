import type { CoperationCorp } from '@/core/types';
import { type IconName, toIconName } from '@/ui/icons/icons';

/** What a company from outside can be in a project. */
export const CORPS_TYPE_ENUM = [
  { coperationAuthEnum: 'JLDW', name: '监理单位' },
  { coperationAuthEnum: 'SGDW', name: '施工单位' },
  { coperationAuthEnum: 'SJDW', name: '设计单位' },
];

export const toUnitIcon = ({ coperationAuthEnum }: CoperationCorp): IconName =>
  toIconName(`icon_dept_${coperationAuthEnum?.toLowerCase()}`) ?? 'icon_project_partner';

interface UnitGroup {
  title: string;
  /** Stands in place of the units. */
  empty: string;
  units: CoperationCorp[];
}

/** By the company behind it; its type alone says what it does here. */
const isOwnUnit = ({ coperationCode }: CoperationCorp) => coperationCode === 'NBDW';

/** The tenant's own unit, and the companies from outside. */
export const groupUnits = (units: CoperationCorp[]): UnitGroup[] => [
  { title: '内部单位', empty: '暂无内部协作单位', units: units.filter(isOwnUnit) },
  { title: '外部单位', empty: '暂无外部协作单位', units: units.filter(unit => !isOwnUnit(unit)) },
];
