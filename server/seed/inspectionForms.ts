/*
 * Gives every project in PROJECTS_OF_TENANT the same four procedures, then adds five forms to the
 * first project. A form holds a copy of each procedure's name, number and items, with a check
 * record where the work has got that far. The procedures must be stored before the forms are
 * built, because the forms take them from the store.
 */
import type { CheckRecord, InspectionForm, Procedure } from '../inspectionForms';
import { segmentsOf } from '../organisation';
import { DAY_MS } from '../period';
import type { Records, Stored } from '../records';
import { FIRST_PROJECT, PROJECTS_OF_TENANT, TENANT } from './people';

/** A coat of waterproofing below ground: what is checked before the next layer hides it. */
const PROCEDURES: [name: string, ...items: string[]][] = [
  ['基层处理', '基层坚实平整、无起砂', '阴阳角做成圆弧', '基层含水率符合要求'],
  ['细部附加层', '后浇带附加层宽度', '穿墙管根部密封'],
  ['涂料防水层', '涂刷均匀、无漏刷', '涂层平均厚度', '接槎宽度'],
  ['保护层', '隔离层铺设完整', '保护层厚度'],
];

/** Each project has procedures of its own. */
export const addProcedures = (
  records: Records,
  { tenantId, projectId }: { tenantId: number; projectId: number },
): void => {
  for (const [index, [name, ...items]] of PROCEDURES.entries()) {
    const orderNum = index + 1;
    // Ids grow out of the project's id: project 7 would get procedures 71 to 74, and procedure 71
    // the items 711 to 713. They stay apart as long as no list has more than nine entries.
    const id = projectId * 10 + orderNum;
    const procedureItems = items.map((item, place) => ({
      id: id * 10 + place + 1,
      name: item,
      orderNum: place + 1,
    }));
    records
      .of<Procedure>('inspectionProcedures')
      .insert({ id, name, orderNum, procedureItems }, { tenantId, projectId });
  }
};

/** `checked`: how many procedures are behind the form; a half stands for one that has only been begun. */
const FORMS: [segmentId: number, building: string, position: string, checked: number][] = [
  [1, '1#楼', '地下室底板', 4],
  [1, '1#楼', '地下室外墙', 1.5],
  [1, '1#楼', '电梯基坑', 0],
  [2, '2#楼', '地下室底板', 2],
  [2, '3#楼', '地下室顶板', 0],
];

/**
 * Below 1 only the first item is ticked; otherwise slice has no end and takes them all. The id
 * also sets the date: record 1 is ten days old, record 4 four.
 */
const toRecord = (
  { id: procedureId, name, procedureItems }: Stored<Procedure>,
  id: number,
  checked: number,
): CheckRecord => ({
  id,
  procedureId,
  procedureName: name,
  checkedProcedureItems: procedureItems
    .slice(0, checked < 1 ? 1 : undefined)
    .map(item => ({ itemId: item.id, itemName: item.name })),
  description: '现场检查符合要求，同意进入下一步。',
  checkDate: Date.now() - (12 - id * 2) * DAY_MS,
  checkUsers: [{ userId: 501, userName: '监理甲' }],
  lastRecordId: null,
});

export const seedInspectionForms = (records: Records): void => {
  // Object.entries gives the tenant ids as text, hence the Number.
  for (const [tenantId, projectIds] of Object.entries(PROJECTS_OF_TENANT))
    for (const projectId of projectIds) addProcedures(records, { tenantId: Number(tenantId), projectId });

  const scope = { tenantId: TENANT, projectId: FIRST_PROJECT };
  const procedures = records.of<Procedure>('inspectionProcedures').list(scope);
  // With 1.5, the first procedure gets 1.5 and is complete, the second gets 0.5 and has one item
  // ticked, and the others have no record.
  for (const [segmentId, building, position, checked] of FORMS) {
    records.of<InspectionForm>('inspectionForms').insert(
      {
        segmentId,
        segmentName: segmentsOf(records, scope).find(({ id }) => id === segmentId)?.name ?? '',
        building,
        position,
        updateTime: Date.now(),
        procedures: procedures.map((procedure, index) => ({
          procedureId: procedure.id,
          procedureName: procedure.name,
          orderNum: procedure.orderNum,
          procedureItems: procedure.procedureItems,
          records: checked > index ? [toRecord(procedure, index + 1, checked - index)] : [],
        })),
      },
      scope,
    );
  }
};
