/*
 * Feeds errors with and without a response to the two describing functions and compares the text
 * that the user would read.
 */
import { describeFailure } from './describeFailure';
import { describeLoadFailure } from './describeLoadFailure';

it.each([
  ['单据未缓存', '提交失败：单据未缓存'],
  ['已存本机，联网后自动上传', '已存本机，联网后自动上传'],
  ['database or disk is full', '提交失败：存储空间不足，请清理后重试'],
  ["Cannot read properties of undefined (reading 'id')", '提交失败'],
])('tells what this device says, if it is for the user: %s', async (message, told) => {
  expect(await describeFailure('提交失败', new Error(message))).toBe(told);
});

// In the second row neither the server's message nor "Not Found" is fit for the user, so the
// general text remains.
it.each([
  [400, '项目已归档', '项目已归档'],
  [404, 'No message available', '加载失败'],
])('tells why the server shows nothing, if it says so to the user: %i %s', async (status, message, told) => {
  const response = { status, text: async () => JSON.stringify({ message }) };
  const error = Object.assign(new Error('Not Found'), { response });
  expect((await describeLoadFailure(error)).text).toBe(told);
});
