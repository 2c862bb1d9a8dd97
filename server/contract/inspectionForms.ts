import { type Contract, NOTHING, NUMBER, record, type Shape } from './shapes';

const FORMS = '/vk-business/:project/inspectionForms';

const FIELDS =
  'segmentId segmentName building position state updateTime completionDate nextCheckingProcedureId ' +
  'nextCheckingProcedureName';

const CHECK = record('procedureId procedureName checkDate description lastRecordId', {
  id: NUMBER,
  checkUsers: record('userId userName phone'),
  checkedProcedureItems: record('itemId itemName'),
});

/** True may also be 1. */
const written = (names: string): Shape => {
  const shape = record(names);
  return answer => {
    const { inspectionFormIsClosed, ...said } = shape(answer) as Record<string, unknown>;
    return { inspectionFormIsClosed: Number(inspectionFormIsClosed), ...said };
  };
};

export const inspectionForms: Contract = {
  // With its procedures a form comes only by itself.
  [`GET ${FORMS}`]: record(FIELDS, { id: NUMBER }),
  [`GET ${FORMS}/:form`]: record(FIELDS, {
    id: NUMBER,
    procedures: record('procedureId procedureName orderNum state completionDate', { records: CHECK }),
  }),
  [`GET ${FORMS}/:form/currentProcedure`]: record('procedureId procedureName orderNum lastCompletionDate', {
    lastRecordId: NUMBER,
    procedureItems: record('itemId itemName isChecked procedureId'),
  }),
  [`GET ${FORMS}/procedureItems`]: record('id name orderNum', {
    procedureItems: record('id name orderNum'),
  }),
  [`POST ${FORMS}`]: NOTHING,
  [`PUT ${FORMS}/:form`]: NOTHING,
  [`DELETE ${FORMS}/:form`]: NOTHING,
  [`POST ${FORMS}/:form/records`]: written('inspectionFormIsClosed'),
  [`POST ${FORMS}/inBatch`]: written('id inspectionFormIsClosed'),
  [`POST ${FORMS}/:form/records/inBatch`]: written('id inspectionFormIsClosed'),
};
