/*
 * Checks the rules behind the three kinds of form without drawing a page: which fault is reported
 * first, how supply lines are added and removed, and what a looked-up person brings along. Each
 * case starts from a complete fixture and spoils or completes one thing at a time, so the expected
 * message points to a single rule.
 */
import type { LaborStaff } from '@/api/antiepidemic';
import { findFault as findRegistrationFault, vehicle, visitor } from './registrations';
import {
  type Article,
  addAfter,
  findFault as findSupplyFault,
  removeLine,
  type SupplyLine,
  startLines,
  toRows,
} from './supplyLines';
import { findTemperatureFault, startCheck, takePerson } from './temperatureForm';

const masks: Article = { code: 'M', name: '口罩', unit: '个' };
const company = { code: '2', name: '施工公司甲' };
/**
 * One message covers every incomplete stock-in, whichever line or field is at fault.
 */
const INCOMPLETE = '请先将每一条数据填写完整，或者删除后不填写数据！';

/**
 * A complete line by default, so a case names only what differs from it.
 */
const line = (change: Partial<SupplyLine> = {}): SupplyLine => ({
  key: 0,
  article: masks,
  count: '5',
  ...change,
});

it.each<[string, SupplyLine[], string | undefined]>([
  ['is complete', [line()], undefined],
  ['is empty', startLines(), INCOMPLETE],
  ['has an empty line among others', [line(), line({ article: undefined, count: '' })], INCOMPLETE],
  ['has no article', [line({ article: undefined })], INCOMPLETE],
  ['has no count', [line({ count: '' })], INCOMPLETE],
  ['counts nothing', [line({ count: '0' })], INCOMPLETE],
  ['counts below zero', [line({ count: '-5' })], INCOMPLETE],
])('says what is wrong with a stock-in that %s', (_name, lines, fault) => {
  expect(findSupplyFault(lines, false)).toBe(fault);
});

it('issues supplies only to somebody', () => {
  // The lines are complete here; only the missing company makes the issue fail.
  expect(findSupplyFault([line()], true)).toBe('请先填写必填字段，再提交！');
  expect(findSupplyFault([line()], true, company)).toBeUndefined();
  expect(toRows([line()])).toEqual([
    { suppliesCode: 'M', suppliesName: '口罩', suppliesUnit: '个', count: '5' },
  ]);
});

// Keys show the order: a line added after key 0 gets 1, the next one added there gets 2 and stands
// before it, hence 0, 2, 1. Removing the only line leaves an empty one under a new key, 1 instead
// of 0.
it('adds lines where they are wanted, and always keeps one', () => {
  const [first] = startLines();
  const two = addAfter([first], first);
  const three = addAfter(two, first);
  expect(three.map(({ key }) => key)).toEqual([0, 2, 1]);
  expect(removeLine(three, first).map(({ key }) => key)).toEqual([2, 1]);
  expect(removeLine([line()], line())).toEqual([{ key: 1, count: '' }]);
});

const guest = {
  visitorName: '访客乙',
  idCardNum: '11010119900101001X',
  phone: '139',
  departurePlace: '上海',
  temperature: '36.4',
};

// The spoiled ID number has 17 characters, one short. With phone and temperature both empty the
// phone is named, since it stands earlier in the form.
it.each([
  [{}, undefined],
  [{ visitorName: '' }, '请填写姓名'],
  [{ idCardNum: '' }, '请填写身份证号'],
  [{ idCardNum: '11010119900101001' }, '身份证号为18位'],
  [{ phone: '', temperature: '' }, '请填写联系方式'],
  [{ departurePlace: '' }, '请填写出发地点'],
  [{ temperature: '' }, '请填写体温'],
])('checks a visitor with %j', (change, fault) => {
  expect(findRegistrationFault(visitor.fields, { ...guest, ...change })).toBe(fault);
});

it('takes any plate', () => {
  // Neither '?' as a plate nor '1' as a phone number is refused: these fields must only be filled.
  const texts = { plateNumber: '?', driverName: '司机乙', phone: '1' };
  expect(findRegistrationFault(vehicle.fields, texts)).toBeUndefined();
  expect(findRegistrationFault(vehicle.fields, { ...texts, driverName: '' })).toBe('请填写司机姓名');
});

const worker: LaborStaff = {
  userId: '502',
  userName: '施工甲',
  idCardNum: '110101199001010502',
  sex: '男',
  biProjectId: 1001,
};

it('wants a person of the roster, a place and a temperature', () => {
  // Name, ID number and temperature are typed in, yet without a person from the roster the form is
  // still refused.
  const named = { ...startCheck(), userName: '施工甲', idCardNum: worker.idCardNum, temperature: '36.5' };
  expect(findTemperatureFault(named)).toBe('不存在此人');
  const known = takePerson(named, worker);
  expect(findTemperatureFault(known)).toBe('请选择地点');
  const placed = { ...known, place: { code: 'E', name: '东门' } };
  // The place is set by now, so the empty temperature is the next fault to show.
  expect(findTemperatureFault({ ...placed, temperature: '' })).toBe('请填写体温');
  expect(findTemperatureFault(placed)).toBeUndefined();
});
