/*
 * Exercises `Attempt` with vehicles and buildings on a test server: after a lost, dropped or
 * refused create, the next send must neither double the record nor hide that it holds older
 * content. An attempt is kept across the sends of one form, and a new one stands for another form
 * or for a page that came back. A fault is set before the send it should hit, and the stored
 * records are listed afterwards.
 */
import { addVehicle, vehicleList } from '@/api/antiepidemic';
import { createBuild, getBuildingList, updateBuild } from '@/api/projectBasics';
import { freshServer } from '../../server/testServer';
import { Attempt, NEWEST } from './Attempt';

const PROJECT = 1001;
const server = freshServer();

beforeEach(() => server.enter('supervisor'));

const vehicle = (phone: string, plateNumber = '沪A12345') => ({
  plateNumber,
  driverName: '司机乙',
  phone,
  visitDate: '2026-03-05',
});

/**
 * Without `change` a stored vehicle can't be corrected. The plate is the subject: another plate
 * means another vehicle, another phone only a correction.
 */
const send = (attempt: Attempt, phone: string, change?: () => Promise<void>, plateNumber?: string) =>
  attempt.send(vehicle(phone, plateNumber), {
    create: (record, key) => addVehicle(PROJECT, record, key),
    listNewest: () => vehicleList(PROJECT, NEWEST),
    own: ['plateNumber', 'driverName', 'phone', 'visitDate'],
    isAnonymous: true,
    subject: ['plateNumber'],
    change,
  });

/**
 * Filters by the driver's name so that other vehicles on the server don't count.
 */
const listPhones = async () => {
  const { data } = await vehicleList(PROJECT, NEWEST);
  return data.content.filter(({ driverName }) => driverName === '司机乙').map(({ phone }) => phone);
};

/**
 * Hits one POST only, so the next try gets through; each case adds how that one fails.
 */
const LOST = { path: '/health', method: 'POST', times: 1 };

describe.each([{}, { ignoresRepeatKeys: true }, { isPlain: true }])('with a server of the kind %j', kind => {
  beforeEach(() => server.control('settings', kind));

  // The columns after the fault are the phone of the second try, the phones stored in the end and
  // `hasOldContent`. If '1' was stored and '2' follows, ['1'] stays and the flag is true; if '1'
  // was dropped, '2' is created and the flag is false.
  it.each<[string, object, string, string[], boolean]>([
    ['its answer was lost', { status: 502, afterStore: true }, '1', ['1'], false],
    ['its answer was lost and the phone corrected', { status: 502, afterStore: true }, '2', ['1'], true],
    ['it never arrived', { drop: true }, '1', ['1'], false],
    ['it never arrived and the phone was corrected', { drop: true }, '2', ['2'], false],
    ['a public network answered', { status: 200, body: '<html>Welcome</html>' }, '2', ['2'], false],
    ['it was refused', { status: 400 }, '2', ['2'], false],
    ['a rule forbade it', { status: 500, body: { code: 'BUSINESS_EXCEPTION' } }, '2', ['2'], false],
  ])('makes one record when %s', async (_name, fault, phone, stored, hasOldContent) => {
    const attempt = new Attempt();
    await server.control('faults', { ...LOST, ...fault });
    await expect(send(attempt, '1')).rejects.toThrow();
    expect(await send(attempt, phone)).toMatchObject({ hasOldContent });
    expect(await listPhones()).toEqual(stored);
  });

  it('takes another plate for another vehicle, and an equal entry of earlier for another one', async () => {
    // An equal vehicle from another form. The later attempt must not take it for its own, which
    // without repeat keys depends on the list of what was there before its first try.
    await send(new Attempt(), '1');
    const attempt = new Attempt();
    await server.control('faults', { ...LOST, status: 502, afterStore: true });
    await expect(send(attempt, '1')).rejects.toThrow();
    // The first try was stored, and the new plate names another vehicle, so the send stops without
    // writing and tells the user that the next one will add a record.
    await expect(send(attempt, '2', undefined, '沪B54321')).rejects.toThrow('再次提交将新增一条');
    expect(await listPhones()).toEqual(['1', '1']);
    // That error closed the open try, so the same input now starts a new one and creates its
    // record.
    expect(await send(attempt, '2', undefined, '沪B54321')).toMatchObject({ hasOldContent: false });
    expect((await listPhones()).sort()).toEqual(['1', '1', '2']);
  });

  it('finds the vehicle that was sent last when the one before has arrived late', async () => {
    const attempt = new Attempt();
    await server.control('faults', { ...LOST, drop: true });
    await expect(send(attempt, '1')).rejects.toThrow();
    await server.control('faults', { ...LOST, status: 502, afterStore: true });
    await expect(send(attempt, '2', undefined, '沪B54321')).rejects.toThrow();
    // Late, and past the key.
    await server.ask('supervisor', 'POST', '/health/1001/antiepidemic/vehicle/registration', vehicle('1'));
    // Both tries are on the server now. The record with the same words as this send is looked for
    // first, so the late '1' is neither returned nor taken as a sign of old content.
    expect(await send(attempt, '2', undefined, '沪B54321')).toMatchObject({ hasOldContent: false });
    expect((await listPhones()).sort()).toEqual(['1', '2']);
  });

  it('goes on in a form that comes back after its page has gone', async () => {
    const attempt = new Attempt();
    await server.control('faults', { ...LOST, status: 502, afterStore: true });
    await expect(send(attempt, '1')).rejects.toThrow();
    // The open try carries the repeat key and the contents sent so far; equal words then lead to
    // the first record.
    await send(new Attempt(attempt.openTry), '1');
    expect(await listPhones()).toEqual(['1']);
  });

  it('lays nothing over what had arrived when its form comes back and is filled in anew', async () => {
    const attempt = new Attempt();
    const change = jest.fn(async () => undefined);
    await server.control('faults', { ...LOST, status: 502, afterStore: true });
    await expect(send(attempt, '1')).rejects.toThrow();
    const next = new Attempt(attempt.openTry);
    // In a form that came back, different words may belong to the next record, even with the same
    // plate. So the send stops and `change` is not called.
    await expect(send(next, '2', change)).rejects.toThrow('再次提交将新增一条');
    expect(await listPhones()).toEqual(['1']);
    await send(next, '2', change);
    expect((await listPhones()).sort()).toEqual(['1', '2']);
    expect(change).not.toHaveBeenCalled();
    // The form goes on, with a try of its own.
    await server.control('faults', { ...LOST, status: 502, afterStore: true });
    await expect(send(next, '3', change)).rejects.toThrow();
    // This open try was begun after the form came back, so '4' counts as a correction of '3' and
    // goes through `change`.
    expect(await send(next, '4', change)).toMatchObject({ hasOldContent: false });
  });

  // An equal building exists from the start and is part of the expected lists: two names mean that
  // one was added. A 403 with an HTML body is no refusal by the server itself, so the try stays
  // open and the second save finds its building.
  it.each<[string, object, string, string[]]>([
    ['never arrived', { drop: true }, '10#楼', ['1#楼', '10#楼']],
    ['lost its answer', { status: 502, afterStore: true }, '1#楼', ['1#楼', '1#楼']],
    ['lost its answer and was corrected', { status: 502, afterStore: true }, '10#楼', ['1#楼', '10#楼']],
    [
      'was answered by a gateway',
      { status: 403, body: '<html>', afterStore: true },
      '1#楼',
      ['1#楼', '1#楼'],
    ],
  ])('leaves an equal building alone when a new one %s', async (_name, fault, name, stored) => {
    await server.enter('owner');
    const attempt = new Attempt();
    const save = (building: { code: string; name: string }) =>
      attempt.send(building, {
        create: (content, key) => createBuild(PROJECT, content, undefined, key),
        own: ['code', 'name'],
        isAnonymous: true,
        listNewest: () => getBuildingList('0', PROJECT),
        change: ({ id }, content) => updateBuild(PROJECT, content, undefined, id),
      });
    // Borrows the code of an existing building so that the new one equals it in both compared
    // fields.
    const { code } = (await getBuildingList('0', PROJECT)).data.find(known => known.name === '1#楼') ?? {};
    await server.control('faults', { method: 'POST', path: '/pmbasic', times: 1, ...fault });
    await expect(save({ code: code as string, name: '1#楼' })).rejects.toThrow();
    // A corrected name is written by `change` to the building this form made; were the older one
    // taken, its name would change instead.
    expect(await save({ code: code as string, name })).toMatchObject({ hasOldContent: false });
    const { data: buildings } = await getBuildingList('0', PROJECT);
    expect(buildings.filter(known => known.code === code).map(known => known.name)).toEqual(stored);
  });

  it('changes the first record where that can be done', async () => {
    const attempt = new Attempt();
    const change = jest.fn(async () => undefined);
    await server.control('faults', { ...LOST, status: 502, afterStore: true });
    await expect(send(attempt, '1', change)).rejects.toThrow();
    // `change` succeeded, so the record counts as current even though the server's first answer
    // was lost.
    expect(await send(attempt, '2', change)).toMatchObject({ hasOldContent: false });
    expect(change).toHaveBeenCalledTimes(1);
  });
});
