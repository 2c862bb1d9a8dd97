/*
 * Keeps the buildings of a project, their floors and the segments that group them. Floors live as
 * a list inside their building and are saved as a whole, while a segment holds its buildings as
 * comma-separated ids. Nothing but this code ties the two together, so deleting a building also
 * has to take it out of the segments, and saving a segment has to check that its buildings exist
 * and belong to no other. Reading needs no special right here, but every change passes
 * requireManager.
 */
import type { InspectionForm } from '../inspectionForms';
import { type Building, type Floor, floorsOf, type Segment, segmentsOf, standardOf } from '../organisation';
import type { Fields, Stored } from '../records';
import { refuse } from '../refuse';
import { requireRight } from '../rights';
import { type Call, type Router, requireFields } from '../routing';

const BUILDINGS = '/pmbasic/projects/:project/buildings';
const FLOORS = `${BUILDINGS}/:building/floors`;
const SEGMENTS = '/pmbasic/projects/:project/segments';

const requireManager = ({ caller }: Call) => requireRight(caller, 'Domvale_Project_List', 'edit');

/**
 * A missing parameter gives [0] and not an empty list, because an empty string splits into one
 * empty part and Number turns that into 0.
 */
const idsOf = ({ query }: Call, name = 'ids') => (query.get(name) ?? '').split(',').map(Number);

const findBuilding = ({ records, scope, params }: Call): Stored<Building> =>
  records.of<Building>('buildings').get(params.building, scope) ?? refuse(404, '楼栋不存在');

/**
 * Drops the floors, which only the detail list and the single building send along.
 */
const toPlain = ({ floors: _floors, ...building }: Stored<Building>) => building;

const addBuildings = ({ get, post, put, delete: remove }: Router) => {
  get(BUILDINGS, ({ records, scope }) => records.of<Building>('buildings').list(scope).map(toPlain));
  get(`${BUILDINGS}/detail`, ({ records, scope }) => records.of('buildings').list(scope));
  get(`${BUILDINGS}/:building`, findBuilding);
  get(`${BUILDINGS}/:building/buildingStandard`, call => standardOf(findBuilding(call)));
  post(BUILDINGS, call => {
    requireManager(call);
    requireFields(call.body, 'code', 'name');
    // The fixed fields come after the spread body, so a request can't choose its own id, project
    // or floors.
    const { records, scope, body } = call;
    return records
      .of('buildings')
      .insert({ ...body, id: undefined, projectId: scope.projectId, floors: [] }, scope);
  });
  put(`${BUILDINGS}/:building`, call => {
    requireManager(call);
    requireFields(call.body, 'code', 'name');
    // Only these four fields are passed on; floors change through their own routes.
    const { code, name, openingTime, presaleTime } = call.body;
    return call.records
      .of('buildings')
      .update(findBuilding(call).id, { code, name, openingTime, presaleTime });
  });
  remove(BUILDINGS, call => {
    requireManager(call);
    const { records, scope } = call;
    const ids = idsOf(call);
    // remove takes a bare id, so the lookup within the scope is what keeps buildings of other
    // projects from being deleted.
    for (const id of ids) if (records.of('buildings').get(id, scope)) records.of('buildings').remove(id);
    for (const { id, buildingIds } of records.of<Segment>('segments').list(scope)) {
      // A segment with '5,6' keeps '6' once 5 is gone, and one that loses its last building keeps
      // an empty string.
      const left = buildingIds.split(',').filter(buildingId => !ids.includes(Number(buildingId)));
      records.of<Segment>('segments').update(id, { buildingIds: left.join(',') });
    }
  });
};

/**
 * Each change of floors ends here. It replaces the building's whole list and numbers it anew from
 * 1, so the order of the list decides and no gap stays: without the second of three floors, the
 * third gets orderNum 2.
 */
const saveFloors = (call: Call, floors: Fields[]): Floor[] => {
  const numbered = floors.map((floor, index) => ({ ...floor, orderNum: index + 1 })) as Floor[];
  call.records.of<Building>('buildings').update(findBuilding(call).id, { floors: numbered });
  return numbered;
};

/** Floor ids are counted through the whole server, so that no two buildings share one. */
const newFloor = ({ records }: Call, code: string, name: string): Fields => {
  // The empty record is there only to draw an id; code and name are stored in the building.
  const { id } = records.of('floors').insert({});
  return { id, code, name };
};

const addFloors = ({ get, post, put, delete: remove }: Router) => {
  const current = (call: Call) => floorsOf(call.records, call.scope, findBuilding(call).id);
  get(FLOORS, current);
  post(FLOORS, call => {
    requireManager(call);
    requireFields(call.body, 'code', 'name');
    return saveFloors(call, [...current(call), newFloor(call, call.body.code, call.body.name)]);
  });
  put(`${FLOORS}/:floor`, call => {
    requireManager(call);
    requireFields(call.body, 'code', 'name');
    const { code, name } = call.body;
    const floors = current(call);
    // Without this check the mapping below would match no floor, and the request would seem to
    // succeed with nothing changed.
    const known = floors.find(({ id }) => id === Number(call.params.floor)) ?? refuse(404, '楼层不存在');
    return saveFloors(
      call,
      floors.map(floor => (floor === known ? { ...floor, code, name } : floor)),
    );
  });
  remove(FLOORS, call => {
    requireManager(call);
    // Ids that the building doesn't have are passed over.
    const ids = idsOf(call);
    return saveFloors(
      call,
      current(call).filter(({ id }) => !ids.includes(id)),
    );
  });
  post(`${FLOORS}/batch`, call => {
    requireManager(call);
    const total = Number(call.body.totalFloorNum);
    const below = Number(call.body.undergroundFloorNum);
    // Written as the negation of what is allowed, since a missing or unreadable count is NaN,
    // fails every comparison and so is refused too.
    if (!(total > 0 && total <= 300 && below >= 0 && below <= total)) refuse(400, '楼层数不正确');
    if (current(call).length > 0) refuse(400, '该楼栋已有楼层，请刷新后重试');
    // The deepest floor comes first, so the list runs from bottom to top: 5 floors with 2
    // underground become B2, B1, F1, F2, F3.
    const basements = Array.from({ length: below }, (_, index) => below - index);
    return saveFloors(call, [
      ...basements.map(number => newFloor(call, `B${number}`, `地下${number}层`)),
      ...Array.from({ length: total - below }, (_, index) =>
        newFloor(call, `F${index + 1}`, `${index + 1}层`),
      ),
    ]);
  });
  post(`${FLOORS}/batchSave`, call => {
    requireManager(call);
    if (!Array.isArray(call.body)) refuse(400, '缺少楼层');
    const wanted = (call.body as Floor[]).map(({ id }) => Number(id));
    const floors = current(call);
    // Equal length and every known floor among the wanted ones together rule out a missing, an
    // extra and a repeated id: for floors 1, 2, 3 the order 1, 1, 2 fails at 3.
    const isSameSet = wanted.length === floors.length && floors.every(({ id }) => wanted.includes(id));
    if (!isSameSet) refuse(400, '楼层已被修改，请刷新后重试');
    // Only the order is taken from the request; the floors themselves are the stored ones, so no
    // code or name changes here.
    return saveFloors(
      call,
      wanted.map(id => floors.find(floor => floor.id === id) as Floor),
    );
  });
};

const addSegments = ({ get, post, put, delete: remove }: Router) => {
  const withBuildings = ({ records, scope }: Call, segment: Stored<Segment>) => {
    const ids = segment.buildingIds.split(',').map(Number);
    const buildings = records.of<Building>('buildings').list(scope);
    return { ...segment, buildings: buildings.filter(({ id }) => ids.includes(id)).map(toPlain) };
  };
  // Checks the right and the body for both adding and changing a segment, and returns only the
  // fields that may be stored.
  const fieldsOf = (call: Call): Segment => {
    requireManager(call);
    requireFields(call.body, 'name', 'simpleName', 'buildings');
    const { name, simpleName, buildings, coperationCorpId, contractorCode, contractorName } = call.body;
    const ids = (buildings as { id: number }[]).map(({ id }) => String(id));
    // The list is read within the scope, so a building of another project counts as gone.
    const known = call.records.of('buildings').list(call.scope);
    if (ids.some(id => !known.some(building => String(building.id) === id)))
      refuse(400, '所选楼栋已不存在，请重新选择');
    // A segment may keep its own buildings when it is changed. When one is added there is no id in
    // the path, Number gives NaN, which differs from every id, and so all segments are checked.
    const isElsewhere = ({ id, buildingIds }: Stored<Segment>) =>
      id !== Number(call.params.segment) && buildingIds.split(',').some(known => ids.includes(known));
    if (segmentsOf(call.records, call.scope).some(isElsewhere)) refuse(400, '所选楼栋已属于其他标段');
    const buildingIds = ids.join(',');
    return { name, simpleName, buildingIds, coperationCorpId, contractorCode, contractorName };
  };

  get(SEGMENTS, call =>
    call.records
      .of<Segment>('segments')
      .list(call.scope)
      .map(segment => withBuildings(call, segment)),
  );
  post(SEGMENTS, call =>
    withBuildings(call, call.records.of<Segment>('segments').insert(fieldsOf(call), call.scope)),
  );
  put(`${SEGMENTS}/:segment`, call => {
    const segments = call.records.of<Segment>('segments');
    // Found within the scope first, because update is given the id alone.
    const { id } = segments.get(call.params.segment, call.scope) ?? refuse(404, '标段不存在');
    return withBuildings(call, segments.update(id, fieldsOf(call)));
  });
  remove(SEGMENTS, call => {
    requireManager(call);
    const { records, scope } = call;
    const ids = idsOf(call, 'segmentIds');
    // All chosen segments are checked before the first is removed, so one with forms stops the
    // whole request and none is deleted.
    const forms = records.of<InspectionForm>('inspectionForms').list(scope);
    // The list of forms leads to them through their segment alone.
    if (forms.some(({ segmentId }) => ids.includes(segmentId))) refuse(400, '该标段已有检查表，不能删除');
    const segments = records.of('segments');
    for (const id of ids) if (segments.get(id, scope)) segments.remove(id);
  });
};

export const buildingRoutes = (router: Router): void => {
  addBuildings(router);
  addFloors(router);
  addSegments(router);
};
