/*
 * Lays the changes of each row over one valid feedback and expects the first complaint, or null.
 * The name " " shows that a blank one passes.
 */
import { checkFeedback } from './checkFeedback';

const feedback = { name: ' ', email: 'li@a.cn', title: '离线', content: '很好用' };

it.each([
  [{}, null],
  [{ email: 'li.wei+app@site-1.com.cn' }, null],
  [{ name: '', email: '' }, '请输入名称'],
  [{ email: '' }, '请输入合法邮箱'],
  [{ email: 'li@ab' }, '请输入合法邮箱'],
  [{ email: 'li.a.cn' }, '请输入合法邮箱'],
  [{ title: '', content: '' }, '请输入主题'],
  [{ content: '' }, '请输入内容'],
])('checks a feedback with %j', (changes, text) => {
  expect(checkFeedback({ ...feedback, ...changes })).toBe(text);
});
