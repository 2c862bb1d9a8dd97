import { changePwd } from '@/api/account';
import { isRefusal, type RequestError, readReason } from '@/core/http';
import { storage } from '@/core/storage';
import type { UserInfo } from '@/core/types';
import { newRepeatKey } from '@/forms/newRepeatKey';
import { isPassword } from './isPassword';
import { rememberPassword } from './rememberPassword';

const FAILED = '修改密码失败';
const UNKNOWN = '未收到答复，密码可能已修改，请稍后再次提交确认';

const describe = async (error: unknown): Promise<string> => {
  const reason = isRefusal(error) && (await readReason(error));
  if (!reason) return `${FAILED}！`;
  return reason.includes('原密码') ? `${FAILED}，请检查原密码！` : `${FAILED}：${reason}`;
};

export class PasswordChange {
  /** The new password of a try without an answer: nobody knows whether it holds. */
  private tried = '';

  /** Answers what kept the password from being changed, or nothing once the new one holds. */
  async send(oldPassword: string, newPassword: string): Promise<string | undefined> {
    const userName = storage.getLoginUserName();
    try {
      // Where a connection breaks, the system may send the request once more, and the old password is wrong by then.
      await changePwd(oldPassword, newPassword, newRepeatKey());
    } catch (error) {
      if (!isRefusal(error) && !(error as RequestError).needLogin) this.tried = newPassword;
      const isChanged = this.tried === newPassword && (await isPassword(userName, newPassword));
      if (isChanged === undefined) return UNKNOWN;
      this.tried = '';
      if (!isChanged) return describe(error);
    }
    storage.saveUserInfo({ ...(storage.loadUserInfo() as UserInfo), initPassword: false });
    // Without a network only the new password may open the app.
    await rememberPassword(userName, newPassword);
  }
}
