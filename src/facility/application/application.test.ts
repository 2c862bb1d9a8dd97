/*
 * Checks the rules of the application form and, above all, that sending again after a lost answer
 * does not make a second record. The tests talk to a test server whose faults and settings they
 * set through server.control. A fault either lets the request be stored and then answers with an
 * error, or keeps it from taking effect. An Attempt shared by several sends stands for one form
 * that the user submits repeatedly.
 */
import { getFacilityAcceptances, getFacilityDetail } from '@/api/facility';
import { storage } from '@/core/storage';
import { Attempt } from '@/forms/Attempt';
import { freshServer } from '../../../server/testServer';
import {
  checkIsChange,
  type DatedApplication,
  emptyApplication,
  findFault,
  sendApplication,
} from './application';
import { fetchCategories, fetchNames, saveName } from './facilityNames';
import { applyChoices, loadChoices } from './loadChoices';

const server = freshServer('contractor');
const PERSON = { userId: 501, name: '监理甲', deptId: 1, coperationName: '监理公司甲' };

/**
 * Builds an application with nothing missing: the first equipment name, the first segment, and the
 * receiver that applyChoices takes from the project.
 */
const fill = async (): Promise<DatedApplication> => {
  const [facility] = await fetchNames('设备类型');
  const start = {
    ...emptyApplication(),
    approachDate: Date.now(),
    facility,
    quantity: '2',
    supervisor: PERSON,
  };
  const choices = await loadChoices();
  return {
    ...start,
    segment: choices.segments[0],
    ...applyChoices({ segment: choices.segments[0] }, choices),
  };
};

it('knows what is missing, in the order of the form', async () => {
  const full = await fill();
  // Each round blanks one field of a complete application, so the message can only come from that
  // field.
  const faults = (['segment', 'facility', 'quantity', 'receiver', 'supervisor'] as const).map(name =>
    findFault({ ...full, [name]: undefined }),
  );
  expect(faults).toEqual(['请选择标段', '请选择材设名称', '请填写进场数量', '请选择接收人', '请选择监理']);
  expect(findFault(full)).toBeUndefined();
});

it('counts only what the user has put in himself', async () => {
  const { segment, receiver } = await fill();
  // Segment and receiver are what the form puts in by itself, so they alone must not count as a
  // change.
  const start = { ...emptyApplication(), segment, receiver };
  expect(receiver?.name).toBe('施工甲');
  expect(checkIsChange(start)).toBe(false);
  expect(checkIsChange({ ...start, notificationUsers: [PERSON] })).toBe(true);
  expect(checkIsChange({ ...start, brand: '城南' })).toBe(true);
});

// The first row expects nothing to be preselected, as the project has more than one segment. In
// the last row the remembered id is the text '2' and the result is the number 2: the project's own
// segment is returned, not the remembered copy.
it.each([
  [undefined, undefined],
  [{ id: 99, name: '旧标段' }, undefined],
  [{ id: '2', name: '二标段' }, 2],
])('remembers the segment %j only while the project has it', async (segment, id) => {
  expect(applyChoices({ segment }, await loadChoices()).segment?.id).toBe(id);
});

it('has the same to choose from in offline mode, since only the server takes the form', async () => {
  const choices = await loadChoices();
  storage.setOfflineState(false);
  expect(await loadChoices()).toEqual(choices);
  storage.setOfflineState(true);
});

/**
 * The scenarios below run once per setting. Where the server ignores repeat keys, the key sent
 * with a request cannot prevent a second record, so the stored one has to be found by its content.
 */
const KINDS = [{}, { ignoresRepeatKeys: true }, { isPlain: true }];

it.each(KINDS)(
  'makes one bill when an answer is lost, and tells of a change that came too late: %j',
  async kind => {
    await server.control('settings', kind);
    const application = await fill();
    const attempt = new Attempt();
    const list = async () => (await getFacilityAcceptances(1001, 0, 50)).data.content;
    const before = (await list()).length;
    const path = '/quality/1001/facilityAcceptances/commit';
    // With afterStore the bill is saved although the caller sees a 502, which is how a lost answer
    // looks.
    await server.control('faults', { path, afterStore: true, status: 502, times: 1 });
    await expect(sendApplication(application, attempt)).rejects.toMatchObject({ response: { status: 502 } });
    // The bill with quantity '2' is already stored, so the change to '3' is not sent as a new
    // bill. hasOldContent tells the caller that the record holds the earlier content.
    expect(await sendApplication({ ...application, quantity: '3' }, attempt)).toMatchObject({
      hasOldContent: true,
    });
    const bills = await list();
    expect(bills).toHaveLength(before + 1);
    // Another material is another delivery.
    await server.control('faults', { path, afterStore: true, status: 502, times: 1 });
    await expect(sendApplication(application, attempt)).rejects.toMatchObject({ response: { status: 502 } });
    // The facility is the subject of a bill. With another one the open try cannot be the same
    // delivery, so the user is told that submitting again will add a bill.
    const [facility] = await fetchNames('材料类型');
    await expect(sendApplication({ ...application, facility }, attempt)).rejects.toThrow(
      '再次提交将新增一条',
    );
    // Of two that were tried nobody knows which one has arrived.
    await server.control('faults', { path, drop: true, times: 1 });
    // This request is dropped and the next one, for the other facility, is stored. Both fail for
    // the caller, so the attempt now has two different contents open and refuses to take either
    // for the other.
    await expect(sendApplication(application, attempt)).rejects.toThrow();
    await server.control('faults', { path, afterStore: true, status: 502, times: 1 });
    await expect(sendApplication({ ...application, facility }, attempt)).rejects.toThrow();
    await expect(sendApplication(application, attempt)).rejects.toThrow('再次提交将新增一条');
    // The list was read before the later sends, so this is the bill of the first try. It still has
    // quantity '2', which shows that the change to '3' did not overwrite it.
    const { data } = await getFacilityDetail(1001, bills[0].id);
    expect(data?.acceptanceInfo).toMatchObject({
      quantity: '2',
      facilityType: '设备类型',
      qcState: 'unaccept',
    });
  },
);

it('finds a delivery that came weeks ago behind the newer ones', async () => {
  // Repeat keys are ignored here, so only the search in the list can recognise the old delivery.
  await server.control('settings', { ignoresRepeatKeys: true });
  const application = await fill();
  for (let count = 0; count < 20; count += 1) await sendApplication(application, new Attempt());
  // The date lies 40 days back, so a search around today would bring up the 20 newer bills
  // instead.
  const old = { ...application, approachDate: Date.now() - 40 * 86_400_000 };
  const attempt = new Attempt();
  const path = '/quality/1001/facilityAcceptances/commit';
  await server.control('faults', { path, afterStore: true, status: 502, times: 1 });
  await expect(sendApplication(old, attempt)).rejects.toThrow();
  await sendApplication(old, attempt);
  const sent = (await server.control('log')).filter((entry: { path: string }) => entry.path === path);
  // 20 bills and the first try of the old one make 21 commits. A 22nd would mean that the repeated
  // send had not found the stored bill.
  expect(sent).toHaveLength(21);
});

it('sends a change anew that never reached the server', async () => {
  const application = await fill();
  const attempt = new Attempt();
  // Without afterStore the request fails and nothing is stored, so the second send has to create
  // the bill with the new quantity.
  await server.control('faults', { path: '/quality/1001/facilityAcceptances/commit', status: 502, times: 1 });
  await expect(sendApplication(application, attempt)).rejects.toMatchObject({ response: { status: 502 } });
  expect(await sendApplication({ ...application, quantity: '3' }, attempt)).toMatchObject({
    hasOldContent: false,
  });
});

it.each(KINDS)('adds a name once when the answer is lost: %j', async kind => {
  await server.control('settings', kind);
  await server.enter('owner');
  const [{ categories, title }] = await fetchCategories();
  const entry = {
    category: categories[0],
    code: 'JG',
    name: '角钢',
    specification: '',
    modelNum: '',
    unit: '吨',
  };
  const attempt = new Attempt();
  await server.control('faults', {
    path: '/basis/masterData/basicData?',
    afterStore: true,
    status: 502,
    times: 1,
  });
  await expect(saveName(entry, attempt)).rejects.toMatchObject({ response: { status: 502 } });
  // The first try was stored with the unit 吨, so the second one returns that record and not the 根
  // typed since.
  const { record, hasOldContent } = await saveName({ ...entry, unit: '根' }, attempt);
  expect([record.unit, hasOldContent]).toEqual(['吨', true]);
  expect((await fetchNames(title)).filter(({ name }) => name === '角钢')).toHaveLength(1);
});
