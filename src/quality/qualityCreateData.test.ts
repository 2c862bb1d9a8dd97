/*
 * Checks the quality rules of the create flow together with the shared functions that apply them.
 * Drafts go through the real qualityCreate object, so a change to its required fields, compared
 * fields or body shows up here. The groups follow a bill's path: what must be filled in, what is
 * sent, how segment, building, element and check point depend on each other, and which edits would
 * be lost on leaving.
 */
import { buildSubmitParams } from '@/bills/create/buildSubmitParams';
import { checkNextMustInfo, checkSubmitMustInfo } from '@/bills/create/checks';
import type { Draft } from '@/bills/create/Draft';
import { parseMarker } from '@/bills/create/fieldParts';
import { isInspectionInfoModified } from '@/bills/create/isInspectionInfoModified';
import { chooseModel, startSelection } from '@/bills/create/selection';
import { startChoices } from '@/bills/create/startChoices';
import { DateUtil } from '@/core/DateUtil';
import { serverNow } from '@/core/serverFacts';
import { storage } from '@/core/storage';
import type { RelevantModel } from '@/services/bimPages';
import type { QualitySelection } from './QualityFirstStepRows';
import { qualityCreate } from './qualityCreate';

const place = { segmentId: 1, segmentName: '一标段', buildingId: 5, buildingName: '1#楼' };
const fields: Draft = {
  inspectionType: 'inspection',
  description: '裂缝',
  qualityCheckpointId: 2,
  qualityCheckpointName: '裂缝',
  ...place,
};
/**
 * Lists the stars that are set by their bare names: showSegmentStar with the value true becomes
 * Segment.
 */
const starsOf = (showStar: Record<string, boolean>) =>
  Object.keys(showStar)
    .filter(star => showStar[star])
    .map(star => star.replace(/^show|Star$/g, ''));

describe('the check of the first step', () => {
  // The names follow the order of REQUIRED_FIELDS. The message starts with 填写 when the description
  // is the first gap, but with the segment missing too, all gaps are joined under 选择. The last row
  // passes because the rule looks at the name of the check point, not at its id.
  it.each([
    [
      ['segmentId', 'description', 'qualityCheckpointName', 'buildingId'],
      '您还未选择标段、现场描述、质检项目、单体!',
    ],
    [['description'], '您还未填写现场描述!'],
    [['description', 'qualityCheckpointName'], '您还未填写现场描述和选择质检项目!'],
    [['description', 'qualityCheckpointName', 'buildingId'], '您还未填写现场描述和选择质检项目、单体!'],
    [['segmentId', 'buildingId'], '您还未选择标段、单体!'],
    [['segmentId'], '您还未选择标段!'],
    [['qualityCheckpointId'], null],
  ])('without %j says %s', (missing, message) => {
    // An empty segment is 0 and the other fields are empty texts, so both have to count as
    // missing.
    const emptied = Object.fromEntries(missing.map(field => [field, field === 'segmentId' ? 0 : '']));
    const { completed, msg, showStar } = checkNextMustInfo(qualityCreate, { ...fields, ...emptied });
    expect([completed, msg]).toEqual([message === null, message]);
    expect(starsOf(showStar)).toHaveLength(message ? missing.length : 0);
  });
});

describe('the check of the second step', () => {
  const complete = {
    selectedCompany: { id: 1, name: '监理公司甲' },
    selectedConstructionCompany: { id: 2, name: '施工公司甲' },
    selectedUser: { userId: 502, name: '施工甲', title: '项目经理' },
    rectificationData: { needRectification: true, date: Date.now(), flawLevel: 'GENERAL' },
  };
  const nobody = { selectedCompany: {}, selectedConstructionCompany: {}, selectedUser: {} };
  // Replaces rectificationData as a whole, which also takes flawLevel away; the inspection row
  // that passes shows that the level is not required.
  const by = (date: number | '') => ({ rectificationData: { needRectification: true, date } });
  // The last millisecond before today's midnight. It is too early as a deadline, while one
  // millisecond more is midnight itself and passes.
  const yesterday = DateUtil.toMidnight(serverNow()) - 1;

  // Gaps are reported before a deadline in the past: with both, the message names only the person,
  // but the stars mark both. A practice needs the two companies, yet neither a person nor a
  // deadline. An acceptance needs no deadline when needRectification is false.
  it.each([
    [
      'inspection',
      { ...nobody, ...by('') },
      '您还未选择检查单位、施工单位、责任人、整改期限!',
      'InspectCompany Company Person Rectification',
    ],
    ['practice', { ...nobody, ...by('') }, '您还未选择检查单位、表彰单位!', 'InspectCompany Company'],
    ['inspection', by(yesterday), '整改期限不能早于当前日期！', 'Rectification'],
    ['inspection', { selectedUser: {}, ...by(yesterday) }, '您还未选择责任人!', 'Person Rectification'],
    ['inspection', by(yesterday + 1), null, ''],
    ['acceptance', { rectificationData: { needRectification: false, date: '' as const } }, null, ''],
    ['practice', { selectedUser: {}, ...by('') }, null, ''],
  ])('of %s with %j says %s', (inspectionType, changes, message, stars) => {
    const result = checkSubmitMustInfo({ inspectionType }, { ...complete, ...changes });
    expect([result.completed, result.msg]).toEqual([message === null, message]);
    expect(starsOf(result.showStar).join(' ')).toBe(stars);
  });
});

describe('the body', () => {
  const choices = {
    selectedCompany: { id: 1, name: '监理公司甲' },
    selectedConstructionCompany: { id: 2, name: '施工公司甲' },
    selectedUser: { userId: 502, name: '施工甲', title: '项目经理' },
    rectificationData: { needRectification: true, date: 1_700_000_000_000, flawLevel: 'GENERAL' },
    notifyAllConstructionDept: true,
    notificationUsers: [{ userId: 504, userName: '业主甲', deptId: 4 }],
  };
  // The round trip through JSON drops keys whose value is undefined. Without it, the key list in
  // the practice test could contain fields that JSON leaves out.
  const sent = (draft: Draft, changes = {}) =>
    JSON.parse(JSON.stringify(buildSubmitParams(qualityCreate, draft, { ...choices, ...changes })));

  beforeEach(() => {
    storage.resetData();
    storage.saveProject(1001, '滨江一期');
  });

  it('carries the bill, the units and the project, and none of the form’s lists', () => {
    const draft = { ...fields, buildings: [], inspectionDetail: {}, repeatKey: 'k', files: [] };
    // The project is saved with the number 1001 but sent as text. The choices set
    // notifyAllConstructionDept, yet an inspection sends its notificationUsers instead.
    expect(sent(draft)).toEqual({
      ...fields,
      files: [],
      inspectionCompanyId: 1,
      inspectionCompanyName: '监理公司甲',
      constructionCompanyId: 2,
      constructionCompanyName: '施工公司甲',
      projectId: '1001',
      projectName: '滨江一期',
      responsibleUserId: 502,
      responsibleUserName: '施工甲',
      responsibleUserTitle: '项目经理',
      notificationUsers: choices.notificationUsers,
      needRectification: true,
      lastRectificationDate: 1_700_000_000_000,
      flawLevel: 'GENERAL',
    });
  });

  it('of a practice names nobody responsible', () => {
    const body = sent({ ...fields, inspectionType: 'practice' });
    expect(body.notifyAllConstructionDept).toBe(true);
    // The choices still hold a responsible user, a deadline, a level and users to notify, so an
    // empty list proves that the practice type removes them.
    expect(Object.keys(body).filter(field => /responsible|Rectification|flaw|Users/.test(field))).toEqual([]);
  });

  it('of an acceptance that needs no rectification has no deadline', () => {
    // Date and level are filled in on purpose: a false needRectification must turn both into null.
    const rectificationData = { needRectification: false, date: 5, flawLevel: 'MAJOR' };
    expect(sent({ ...fields, inspectionType: 'acceptance' }, { rectificationData })).toMatchObject({
      needRectification: false,
      lastRectificationDate: null,
      flawLevel: null,
    });
  });

  it('comes back without a deadline when none was chosen', () => {
    // The null has to survive the way out and back, since turned into a number it would be 0, a
    // date in 1970.
    const body = sent(fields, { rectificationData: { needRectification: true, date: null } });
    expect(startChoices(body).rectificationData.date).toBeNull();
  });

  it('takes the place on a model as texts', () => {
    // An object is sent as its JSON text, and null as the text 'null'. A position in plain words
    // passes through parseMarker and the body unchanged.
    const body = sent({ ...fields, position: { x: 1 }, positionCoordinate: null });
    expect([body.position, body.positionCoordinate]).toEqual(['{"x":1}', 'null']);
    expect(sent({ ...fields, ...parseMarker({ position: '3层东侧' }) }).position).toBe('3层东侧');
  });
});

describe('the choices of the first step', () => {
  const buildings = [5, 6, 7].map(id => ({ id, code: '', name: `${id - 4}#楼` }));
  // buildingIds is one text with commas. The second one has a space, a trailing comma and the id
  // 99 that no building here carries, and must still lead to the buildings 6 and 7.
  const segments = [
    { id: 1, name: '一标段', buildingIds: '5' },
    { id: 2, name: '二标段', buildingIds: '6, 7,99,' },
  ];
  const start = (draft: Draft) => startSelection(qualityCreate, draft) as QualitySelection;
  const assemble = (draft: Draft) => qualityCreate.assembleCreateData(start(draft));

  // A segment brings its building only when it has exactly one: segment 1 gives 5, segment 2
  // leaves undefined. The stored building 7 stays although segment 1 does not list it, and the
  // text '2' comes out as a number.
  it.each<[string, Draft, unknown[]]>([
    ['the last segment brings its only building', { segments, segmentId: 1 }, [1, 5]],
    ['a segment with two buildings leaves the choice', { segments, segmentId: '2' }, [2, undefined]],
    ['an only segment is chosen', { segments: segments.slice(0, 1) }, [1, 5]],
    ['a stored bill stays as it is', { segments, segmentId: 1, buildingId: 7 }, [1, 7]],
  ])('%s', (_name, draft, expected) => {
    const { segmentId, buildingId } = assemble({ ...draft, buildings });
    expect([segmentId, buildingId]).toEqual(expected);
  });

  it('empties an element that belongs to another building', () => {
    const draft = { ...fields, segments, buildings, strovaFileId: 4101, elementId: '1', elementName: '柱' };
    const selection = start(draft);
    expect(qualityCreate.assembleCreateData(selection)).toMatchObject({ strovaFileId: 4101, elementId: '1' });
    const moved = { ...selection, selectedBuilding: { id: 6 }, relevantModel: {} };
    // Spreading over the old draft shows that the emptied fields are present with the value
    // undefined. If the keys were just left out, strovaFileId 4101 and the old element would live
    // on.
    const { strovaFileId, elementId, elementName } = { ...draft, ...qualityCreate.assembleCreateData(moved) };
    expect([strovaFileId, elementId, elementName]).toEqual([undefined, undefined, undefined]);
  });

  // The building of the element decides the segment: 7 is listed by segment 2, so the result is
  // [2, 7], and building 6 moves the place from [1, 5] to [2, 6].
  it.each<[string, Draft, RelevantModel, unknown[]]>([
    ['brings its building and segment along', {}, { buildingId: 7 }, [2, 7]],
    ['replaces a building of another segment', { segmentId: 1, buildingId: 5 }, { buildingId: 6 }, [2, 6]],
    ['leaves the place when it tells none', { segmentId: 1, buildingId: 5 }, {}, [1, 5]],
  ])('an element %s', (_name, draft, model, expected) => {
    const selection = start({ ...draft, segments, buildings });
    const changes = chooseModel(selection, { elementId: '1', ...model }, { segments, buildings });
    const { segmentId, buildingId } = qualityCreate.assembleCreateData({ ...selection, ...changes });
    expect([segmentId, buildingId]).toEqual(expected);
  });

  it('gives a check point that was written by hand no id', () => {
    const selection = start(fields);
    expect(qualityCreate.assembleCreateData(selection).qualityCheckpointId).toBe(2);
    const typed = qualityCreate.assembleCreateData({ ...selection, checkPointName: '裂缝2' });
    expect(typed).toMatchObject({ qualityCheckpointId: 0, qualityCheckpointName: '裂缝2' });
  });
});

describe('leaving the first step', () => {
  const photo = { name: 'a.jpg', objectId: 'o1', length: 1 };
  const baseline = { ...fields, files: [photo] };

  // A missing value equals an empty text, and 1 equals '1'. The type is not among COMPARED_FIELDS,
  // so changing it alone loses nothing.
  it.each<[string, boolean, Draft, Draft]>([
    ['an empty new bill', false, {}, { description: '', qualityCheckpointId: 0, qualityCheckpointName: '' }],
    ['a new bill under a check point', true, {}, { qualityCheckpointName: '裂缝' }],
    [
      'an untouched bill whose ids are texts',
      false,
      baseline,
      { ...fields, segmentId: '1', buildingId: '5' },
    ],
    ['another description', true, baseline, { ...fields, description: '裂缝。' }],
    ['another type only', false, baseline, { ...fields, inspectionType: 'acceptance' }],
  ])('with %s loses something: %s', (_name, isModified, inspectionDetail, changed) => {
    const draft = { inspectionDetail, files: inspectionDetail.files };
    expect(isInspectionInfoModified(qualityCreate, draft, changed)).toBe(isModified);
  });

  it('with another photo in the place of the first loses something', () => {
    // Name, length and number of photos stay the same; only the objectId tells the two apart.
    const files = [{ ...photo, objectId: 'o2' }];
    const draft = { inspectionDetail: baseline, files };
    expect(isInspectionInfoModified(qualityCreate, draft, fields)).toBe(true);
  });
});
