/*
 * Fills the facility acceptances of the first project from a small table with one row for each of
 * seven states. A row gives the material's code, quantity, segment, state and need for a test,
 * while the name, category and unit come from the materials dictionary, which must therefore be
 * seeded first. What the parties have filled in is worked out from the state and spread over the
 * common fields last. All bills share one photo.
 */
import type { AttachmentRef } from '../attachments';
import { dictionary } from '../dictionaries';
import type { FacilityAcceptance, FacilityState } from '../facilityAcceptances';
import { DAY_MS } from '../period';
import type { Records } from '../records';
import { FIRST_PROJECT, TENANT } from './people';
import { seedPhoto } from './photos';

const samples: [
  code: string,
  quantity: string,
  segmentId: number,
  state: FacilityState,
  needTest: boolean,
][] = [
  ['GC-001', '30', 1, 'unaccept', false],
  ['HN-001', '120', 2, 'unconfirm', true],
  ['GC-002', '12', 1, 'untest', true],
  ['GC-001', '25', 2, 'testing', true],
  ['QZ-001', '1', 1, 'accepted', false],
  ['NT-001', '40', 2, 'tested', true],
  ['GC-002', '8', 2, 'exit', false],
];

const people = {
  creatorId: 502,
  creatorName: '施工甲',
  acceptanceUserId: 502,
  acceptanceUserName: '施工甲',
  acceptanceCompanyId: 2,
  acceptanceCompanyName: '施工公司甲',
  supervisorUserId: 501,
  supervisorUserName: '监理甲',
  supervisorCompanyId: 1,
  supervisorCompanyName: '监理公司甲',
  ownerUserId: 504,
  ownerUserName: '业主甲',
  notificationUsers: [{ userId: 503, userName: '施工乙' }],
};

/** What the parties have added by the time that a bill is in a state. */
const stepsUpTo = (
  state: FacilityState,
  needTest: boolean,
  createTime: number,
  files: AttachmentRef[],
): Partial<FacilityAcceptance> => {
  // Only an exit bill counts as not qualified. The same result goes into the supervisor's, the
  // owner's and the test report's part.
  const result = { description: '资料齐全，外观良好。', qualified: state !== 'exit', createTime };
  const sender = needTest ? { sendUserId: 501, sendUserName: '监理甲' } : {};
  const accepted = {
    ...sender,
    supervisorConfirmInfo: { ...result, ...sender, needTest, certificationFiles: files, sceneFiles: files },
  };
  // Each step spreads the one before it, so a later state keeps what was added earlier.
  const confirmed = { ...accepted, ownerConfirmInfo: { ...result, files } };
  const sampled = { ...confirmed, testInfo: { quantity: '3', sendDate: createTime, files, createTime } };
  // An exit bill stops at the supervisor's step like an unconfirmed one. On the last line, untest
  // and accepted both end with the owner's confirmation and carry no test data.
  if (state === 'unaccept') return {};
  if (state === 'unconfirm' || state === 'exit') return accepted;
  if (state === 'testing') return sampled;
  return state === 'tested' ? { ...sampled, testReportInfo: { ...result, files } } : confirmed;
};

export const seedFacility = (records: Records): void => {
  const scope = { tenantId: TENANT, projectId: FIRST_PROJECT };
  const materials = dictionary(records, scope, 'MaterialsFacilityDict');
  const files = [seedPhoto(records, scope, '钢筋')];
  for (const [index, [code, quantity, segmentId, qcState, needTest]] of samples.entries()) {
    // The code must be in the dictionary: without a match, destructuring undefined throws and the
    // seeding stops.
    const { id: facilityId, props } = materials.find(one => one.props.code === code)!;
    // The first row is one day old, the seventh seven days.
    const time = Date.now() - (index + 1) * DAY_MS;
    records.of<FacilityAcceptance>('facilityAcceptances').insert(
      {
        ...people,
        name: props.name,
        facilityId,
        facilityName: props.name,
        facilityType: props.category,
        specification: props.specification,
        modelNum: props.modelNum,
        unit: props.unit,
        quantity,
        segmentId,
        segmentName: segmentId === 1 ? '一标段' : '二标段',
        approachDate: time,
        createTime: time,
        updateTime: time,
        files,
        position: '主体结构',
        supplier: '城南建材',
        qcState,
        ...stepsUpTo(qcState, needTest, time, files),
      },
      scope,
    );
  }
};
