import type { Caller } from './auth';
import type { Records, Scope, Stored } from './records';

/** JLDW supervises, SGDW constructs, SJDW designs, JSDW builds, NBDW is the tenant's own unit. */
export type UnitType = 'JLDW' | 'SGDW' | 'SJDW' | 'JSDW' | 'NBDW';

export interface Partner {
  code: string;
  name: string;
  alias?: string;
  [field: string]: unknown;
}

export interface Member {
  id: number;
  /** The user's id within the tenant: the same as `Caller.id`. */
  userId?: number;
  name: string;
  loginName?: string;
  phone?: string;
  title?: string;
  roleId?: number;
  /** In days; none or -1 until the project ends. */
  authPeriod?: number | string;
  /** The day on which the period was set. */
  since?: number;
  active: boolean;
}

interface StoredUnit {
  coperationId: number;
  coperationAuthEnum: UnitType;
  coperationRoles: Member[];
}

/** A company's part in one project. Bills name it by `deptId`, which it keeps in every project. */
export interface Unit extends StoredUnit {
  id: number;
  deptId: number;
  coperationCode: string;
  coperationName: string;
}

export interface Floor {
  id: number;
  code: string;
  name: string;
  orderNum: number;
}

export interface Building {
  code: string;
  name: string;
  floors: Floor[];
  [field: string]: unknown;
}

export interface Segment {
  name: string;
  simpleName?: string;
  /** Joined by ",". */
  buildingIds: string;
  coperationCorpId?: number | string;
  contractorCode?: string;
  contractorName?: string;
}

export const unitsOf = (records: Records, scope: Scope, types: string[] = []): Unit[] =>
  records
    .of<StoredUnit>('units')
    .list(scope)
    .filter(unit => types.length === 0 || types.includes(unit.coperationAuthEnum))
    .map(unit => {
      const partner = records.of<Partner>('partners').get(unit.coperationId);
      return {
        ...unit,
        deptId: unit.coperationId,
        coperationCode: partner?.code ?? '',
        coperationName: partner?.name ?? '',
        coperationRoles: unit.coperationRoles.map(member => ({ ...member, coperationCorpId: unit.id })),
      };
    });

/** The members of all units of a project, or of the one that `deptId` names. */
export const membersOf = (records: Records, scope: Scope, deptId?: number | string): Member[] =>
  unitsOf(records, scope)
    .filter(unit => deptId === undefined || unit.deptId === Number(deptId))
    .flatMap(unit => unit.coperationRoles);

/** The users who are enabled in a unit of the project. */
export const activeIdsOf = (records: Records, scope: Scope): Set<number | undefined> =>
  new Set(
    records
      .of<StoredUnit>('units')
      .list(scope)
      .flatMap(({ coperationRoles }) => coperationRoles)
      .filter(({ active }) => active)
      .map(({ userId }) => userId),
  );

/** What the caller is in the project, as its bills name it. */
export const postOf = (records: Records, scope: Scope, { id, unitId, role = '' }: Caller): string =>
  membersOf(records, scope, unitId).find(({ userId, active }) => active && userId === id)?.title ?? role;

export const buildingsOf = (records: Records, scope: Scope): Stored<Building>[] =>
  records.of<Building>('buildings').list(scope);

/** The app reads the kind of a building among its further data. */
export const describeBuilding = (building: Stored<Building>) => ({
  ...building,
  extData: { ext_buildingBusinessCode: building.businessCode },
});

export const floorsOf = (records: Records, scope: Scope, buildingId: number | string): Floor[] =>
  records.of<Building>('buildings').get(buildingId, scope)?.floors ?? [];

export const segmentsOf = (records: Records, scope: Scope): Stored<Segment>[] =>
  records.of<Segment>('segments').list(scope);

/** The figures of a building that are not kept follow from its floors. */
export const standardOf = ({ floors }: Pick<Building, 'floors'>) => {
  const undergroundNumber = floors.filter(({ code }) => code.startsWith('B')).length;
  const overgroundNumber = floors.length - undergroundNumber;
  return {
    assembleRatio: 30,
    overgroundNumber,
    undergroundNumber,
    unit: 2,
    houseNumber: overgroundNumber * 4,
    houseType: '三室两厅',
    overgroundArea: overgroundNumber * 620,
    undergroundArea: undergroundNumber * 900,
    totalArea: overgroundNumber * 620 + undergroundNumber * 900,
    saleableArea: overgroundNumber * 520,
    basicTypeName: '桩基础',
  };
};
