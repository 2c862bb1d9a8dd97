import { getBuildingList, getFloorList } from '@/api/projectBasics';
import { isSameId } from '@/core/isSameId';
import type { Building, Floor, Id } from '@/core/types';
import { formatShortDay } from '@/framework/formatTime';
import type { ProjectDetail } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';

/** What every page of a project's buildings is told. */
export interface BuildingParams {
  projectInfo: ProjectDetail;
  item: Building;
}

/** Their floors tell no more than how many there are. */
export const fetchBuildings = async ({ id }: ProjectDetail): Promise<Building[]> =>
  (await getBuildingList(tempProjectTenantId(), id)).data;

export const findBuilding = async (project: ProjectDetail, id: Id): Promise<Building | undefined> =>
  (await fetchBuildings(project)).find(building => isSameId(building.id, id));

/** From below to above. */
export const fetchFloors = async ({ id }: ProjectDetail, buildingId: Id): Promise<Floor[]> =>
  (await getFloorList(tempProjectTenantId(), id, buildingId)).data ?? [];

/** The same building can have its id as a text in one list and as a number in another. */
export const hasBuilding = (buildings: Building[], { id }: Building): boolean =>
  buildings.some(building => isSameId(building.id, id));

export const NO_BUILDING = '楼栋不存在或已被删除';

/** As requests name a day. What is no day, or none on which flats were sold, goes back as it came. */
export const toDay = (time: unknown): string => {
  const day = formatShortDay(time as string);
  return !day || day.startsWith('1970-') ? ((time ?? '') as string) : day;
};

export const countFloors = ({ floors }: Building): string => `已创建${floors?.length ?? 0}个楼层`;
