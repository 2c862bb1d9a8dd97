import type { Feedback } from '@/api/account';

/** Only the beginning counts, as far as the name of the mail server. */
const EMAIL = /^[\w.+-]+@[\w-]+(\.[\w-]+)+/;

/** What is missing, or nothing. */
export const checkFeedback = ({ name, email, title, content }: Feedback): string | null => {
  if (!name) return '请输入名称';
  if (!EMAIL.test(email)) return '请输入合法邮箱';
  if (!title) return '请输入主题';
  return content ? null : '请输入内容';
};
