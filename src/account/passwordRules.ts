const KINDS = [/[0-9]/, /[a-z]/i, /[^0-9a-z]/i];

const mixesKinds = (password: string) => KINDS.filter(kind => kind.test(password)).length >= 2;

const hasLength = (password: string, longest: number) => password.length >= 6 && password.length <= longest;

interface Change {
  oldPassword: string;
  newPassword: string;
  confirmPassword: string;
}

/** What is wrong with a new password in place of the initial one; nothing when it will do. */
export const findChangeFault = ({ oldPassword, newPassword, confirmPassword }: Change): string | null => {
  if (!hasLength(newPassword, 16)) return '请填写6到16位的密码';
  if (!mixesKinds(newPassword)) return '至少包含数字、字母、符号的两种';
  if (newPassword !== confirmPassword) return '两次输入的密码不一致';
  return newPassword === oldPassword ? '新密码不能与旧密码相同' : null;
};

/** A forgotten password may be replaced by a longer one. */
export const isResetPassword = (password: string): boolean => hasLength(password, 20) && mixesKinds(password);
