/*
 * Pins the messages of the member and account checks and the matching rules of the search. The
 * expected text shows which check speaks first: account, phone, phone format, name, then role,
 * with an empty string when nothing is wrong.
 */
import type { CoperationCorp } from '@/core/types';
import { checkAccount, checkMember, searchCorpMembers } from './members';

/**
 * NBDW asks only for an account and a role; the unit below it has the personal fields checked as
 * well.
 */
const inside = { id: 1, coperationAuthEnum: 'NBDW', coperationCode: 'NBDW' } as CoperationCorp;
const outside = { id: 2, coperationAuthEnum: 'SGDW' } as CoperationCorp;
const person = { loginName: 'zhang', phone: '13800001234', name: '张工' };

it.each([
  [inside, {}, '请选择账号'],
  [inside, { loginName: 'zhang' }, '请选择岗位名称'],
  [inside, { loginName: 'zhang', roleId: 1 }, ''],
  [outside, {}, '请填写账号'],
  [outside, { loginName: 'zhang' }, '请填写手机号'],
  [outside, { ...person, phone: '12800001234' }, '请填写正确格式的手机号'],
  [outside, { ...person, phone: '+8613800001234' }, '请填写正确格式的手机号'],
  [outside, { ...person, name: '' }, '请填写姓名'],
  [outside, person, '请选择岗位名称'],
  [outside, { ...person, roleId: 1 }, ''],
])('to %j a member with %j is told "%s"', (unit, values, fault) => {
  expect(checkMember({ authPeriod: -1, active: true, ...values }, unit)).toBe(fault);
});

it('asks a new account for its phone and sex in other words', () => {
  expect(checkAccount({ ...person, phone: '', sex: '' })).toBe('请填写手机号码');
  expect(checkAccount({ ...person, sex: '' })).toBe('请选择性别');
});

// The outside unit stands first in the input, so the expected order [1, 2] proves the regrouping.
it('finds a person in each of his units, our own first, exactly as typed', () => {
  const units = [
    {
      ...outside,
      coperationRoles: [
        { ...person, id: 2 },
        { id: 3, name: '李工' },
      ],
    },
    { ...inside, coperationRoles: [{ ...person, id: 1 }] },
    { id: 3 },
  ] as CoperationCorp[];
  const find = (keyword: string) => searchCorpMembers(keyword, units).map(({ member }) => member.id);
  // '138' matches both phones; 'Zhang' fails on case and ' 张' on its space. An empty keyword
  // matches any text present, so it finds 3, who has only a name. The unit without coperationRoles
  // adds nobody.
  expect([find('138'), find('Zhang'), find(' 张'), find('')]).toEqual([[1, 2], [], [], [1, 2, 3]]);
});
