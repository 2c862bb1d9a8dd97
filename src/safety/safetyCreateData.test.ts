/*
 * Tests the rules for the fields of a safety bill through the shared create code: what the first
 * step demands, when a bill keeps its building, when leaving loses changes and what is finally
 * sent. The cases vary one complete draft, and assemble takes a draft through selection and back
 * as the create page's data does.
 */
import { buildSubmitParams } from '@/bills/create/buildSubmitParams';
import { checkNextMustInfo } from '@/bills/create/checks';
import type { Draft } from '@/bills/create/Draft';
import { isInspectionInfoModified } from '@/bills/create/isInspectionInfoModified';
import { moveToPlace, startSelection } from '@/bills/create/selection';
import { startChoices } from '@/bills/create/startChoices';
import { storage } from '@/core/storage';
import { safetyCreate } from './safetyCreate';
import type { SafetySelection } from './safetyCreateData';

/**
 * The one place with buildings; its code has to equal the constant in safetyCreateData.
 */
const workArea = { addressCode: 'Domvale_Safety_Address_Job', addressName: '作业区' };
const office = { addressCode: 'Domvale_Safety_Address_Office', addressName: '办公区' };
/**
 * A complete draft in the work area: nothing is missing, so a case shows exactly what its own
 * change causes.
 */
const fields: Draft = {
  inspectionType: 'inspection',
  description: '洞口敞开',
  segmentId: 1,
  segmentName: '一标段',
  buildingId: 5,
  buildingName: '1#楼',
  ...workArea,
  lurkingPerilTypeCode: 'Domvale_Safety_Type_Site_Protection',
  lurkingPerilTypeName: '现场防护',
  lurkingPerilItems: [{ id: 2, name: '洞口未覆盖' }],
};
/**
 * One segment with one building, the setup in which a segment can choose itself.
 */
const lists = {
  buildings: [{ id: 5, code: '', name: '1#楼' }],
  segments: [{ id: 1, name: '一标段', buildingIds: '5' }],
};

/**
 * The draft is spread after the lists, so a case can replace them, as with segments: [] below.
 */
const assemble = (draft: Draft) =>
  safetyCreate.assembleCreateData(startSelection(safetyCreate, { ...lists, ...draft }) as SafetySelection);

// Missing fields are named in the order of REQUIRED_FIELDS. The wording depends on the
// description: alone or first it is to be filled in, while after a segment it joins the list of
// things to choose. The building is demanded in the work area and not in the office.
it.each<[string, Draft, string | null]>([
  ['only the description', { description: '' }, '您还未填写现场描述!'],
  ['the description and the place', { description: '', addressCode: '' }, '您还未填写现场描述和选择地点!'],
  [
    'everything that is chosen',
    { segmentId: null, addressCode: '', lurkingPerilTypeCode: '', lurkingPerilItems: [] },
    '您还未选择标段、地点、隐患类型、隐患项目!',
  ],
  ['the segment and the description', { segmentId: null, description: '' }, '您还未选择标段、现场描述!'],
  ['the building in the work area', { buildingId: '' }, '您还未选择单体!'],
  ['the building elsewhere', { buildingId: '', ...office }, null],
])('without %s the first step says what is missing', (_name, missing, message) => {
  expect(checkNextMustInfo(safetyCreate, { ...fields, ...missing }).msg).toBe(message);
});

// Both drafts start with building 5; away from the work area it must come out as empty strings.
it.each<[string, Draft, unknown]>([
  ['in the work area', workArea, [5, '1#楼']],
  ['elsewhere', office, ['', '']],
])('a bill %s has the building %j', (_name, place, building) => {
  const { buildingId, buildingName } = assemble({ ...fields, ...place });
  expect([buildingId, buildingName]).toEqual(building);
});

it('has the building of its element also when it comes back before the place is chosen', () => {
  const relevantModel = { strovaFileId: 4101, elementId: '5016', buildingId: 5, buildingName: '1#楼' };
  // Two buildings in the segment, so that building 5 can be told only from the element and not
  // from the segment.
  const segments = [{ id: 1, name: '一标段', buildingIds: '5,6' }];
  const buildings = [...lists.buildings, { id: 6, code: '', name: '2#楼' }];
  const draft = { ...fields, segments, buildings, addressCode: undefined, buildingId: '' };
  const moved = moveToPlace(safetyCreate, { relevantModel }, draft);
  // The place comes last, as when the user picks it after returning from the model. Had the
  // building been lost before that, nothing would bring it back here.
  expect(assemble({ ...draft, ...moved, ...workArea })).toMatchObject({ buildingId: 5, elementId: '5016' });
});

// The first two cases differ in the segments alone: with none nothing changes, while a single
// segment is filled in by itself and counts as a change. The untouched office bill is stored
// without a building, because assembling clears it; with 5 stored, 5 against an empty string would
// look like an edit.
it.each<[string, boolean, Draft, Draft]>([
  ['a new bill in which nothing is chosen', false, {}, { segments: [] }],
  ['a new bill whose segment chose itself', true, {}, {}],
  ['an untouched bill of the work area', false, fields, fields],
  ['an untouched bill of the office', false, { ...fields, ...office, buildingId: '' }, {}],
  ['another place', true, fields, { ...fields, ...office }],
  ['another hazard', true, fields, { ...fields, lurkingPerilItems: [{ id: 3, name: '护栏缺失' }] }],
])('leaving %s loses something: %s', (_name, isModified, inspectionDetail, changes) => {
  // The stored bill is both the start of the draft and, under inspectionDetail, the thing it is
  // compared with; changes are applied on top.
  const draft = { ...inspectionDetail, inspectionDetail, ...changes };
  expect(isInspectionInfoModified(safetyCreate, draft, assemble(draft))).toBe(isModified);
});

it('sends the hazards by id and name, the stored degree, and no place on a model', () => {
  // Starts from empty storage so that the project id in the body comes from the next line and not
  // from another test.
  storage.resetData();
  storage.saveProject(1001, '滨江一期');
  const [hazard] = fields.lurkingPerilItems as object[];
  // The extra code plays the part of a catalogue entry, which carries more than bills do.
  const incoming = safetyCreate.assembleIncomingData({ lurkingPerilItems: [{ ...hazard, code: 'AQ-002' }] });
  const draft = {
    ...fields,
    ...incoming,
    flawLevel: 'MAJOR',
    lastRectificationDate: 1,
    safetyCheckpointId: 9,
  };
  const choices = { ...startChoices(draft), notificationUsers: [] };
  // The trip through JSON drops undefined fields, as sending does; without it the test for
  // position would also see a key whose value is undefined.
  const body = JSON.parse(
    JSON.stringify(buildSubmitParams(safetyCreate, { ...draft, ...assemble(draft) }, choices)),
  );
  expect(body).toMatchObject({ ...fields, flawLevel: 'MAJOR', safetyCheckpointId: 9, projectId: '1001' });
  expect('position' in body).toBe(false);
  // A draft without a stored degree starts with the general one, which shows that MAJOR above came
  // from the draft.
  expect(startChoices(fields).rectificationData.flawLevel).toBe('GENERAL');
});
