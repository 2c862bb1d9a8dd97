/*
 * Pins down the edge cases of splitting a code: the last of two equal names wins, and a second
 * question mark ends the pairs.
 */
import { readCode } from './readCode';

it.each([
  ['/userinfo?userId=502', '/userinfo', { userId: '502' }],
  ['/userinfo?userId=1&userId=2', '/userinfo', { userId: '2' }],
  ['/userinfo?a=b=c&d=&=e&f', '/userinfo', { a: 'b' }],
  ['/userinfo?a=1?b=2', '/userinfo', { a: '1' }],
  ['/userinfo', '/userinfo', {}],
  ['https://example.com/userinfo?userId=1', 'https://example.com/userinfo', { userId: '1' }],
  ['?userId=1', '', {}],
  ['', '', {}],
])('reads %j', (text, path, pairs) => {
  expect(readCode(text)).toEqual({ path, pairs });
});
