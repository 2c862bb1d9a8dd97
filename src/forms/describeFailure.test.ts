import { describeFailure } from './describeFailure';

it.each([
  ['单据未缓存', '提交失败：单据未缓存'],
  ['已存本机，联网后自动上传', '已存本机，联网后自动上传'],
  ['database or disk is full', '提交失败：存储空间不足，请清理后重试'],
  ["Cannot read properties of undefined (reading 'id')", '提交失败'],
])('tells what this device says, if it is for the user: %s', async (message, told) => {
  expect(await describeFailure('提交失败', new Error(message))).toBe(told);
});
