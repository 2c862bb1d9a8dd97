import { getBuildingList } from '@/api/projectBasics';
import type { Building, Id } from '@/core/types';
import type { ProjectDetail } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';

/** What every page of a project's buildings is told. */
export interface BuildingParams {
  projectInfo: ProjectDetail;
  item: Building;
}

/** With their floors. */
export const fetchBuildings = async ({ id }: ProjectDetail): Promise<Building[]> =>
  (await getBuildingList(tempProjectTenantId(), id)).data;

export const fetchBuilding = async (project: ProjectDetail, id: Id): Promise<Building | undefined> =>
  (await fetchBuildings(project)).find(building => building.id === id);

export const NO_BUILDING = '楼栋不存在或已被删除';

export const countFloors = ({ floors }: Building): string => `已创建${floors?.length ?? 0}个楼层`;
