/*
 * Tries both password rules at their limits: 6 to 16 characters for a changed password, up to 20
 * for a forgotten one.
 */
import { findChangeFault, isResetPassword } from './passwordRules';

const SHORT = '请填写6到16位的密码';
const PLAIN = '至少包含数字、字母、符号的两种';

// The first broken rule is told: ab-12 mixes three kinds, but has only 5 characters. Chinese
// characters count as symbols, so six of them are one kind.
it.each([
  ['ab-12', 'ab-12', SHORT],
  ['abcdefgh123456789', '', SHORT],
  ['123456', '', PLAIN],
  ['abcdef', '', PLAIN],
  ['密码密码密码', '', PLAIN],
  ['new 密码密码', 'new-456', '两次输入的密码不一致'],
  ['abc123', 'abc123', '新密码不能与旧密码相同'],
  ['123456789012345-', '123456789012345-', null],
])('judges %s, repeated as "%s"', (newPassword, confirmPassword, fault) => {
  expect(findChangeFault({ oldPassword: 'abc123', newPassword, confirmPassword })).toBe(fault);
});

it.each([
  ['abc12', false],
  ['abc123', true],
  ['-----1', true],
  ['------', false],
  ['a2345678901234567890', true],
  ['a23456789012345678901', false],
])('takes %s for a forgotten one: %s', (password, isTaken) => {
  expect(isResetPassword(password)).toBe(isTaken);
});
