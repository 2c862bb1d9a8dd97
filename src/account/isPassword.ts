import { authToken } from '@/api/account';
import type { RequestError } from '@/core/http';
import { describeRefusedSignIn } from './describeRefusedSignIn';

/**
 * Whether the user can sign in with it: a lost answer leaves open whether a new password was taken. Answers nothing
 * when that can't be found out now.
 */
export const isPassword = async (userName: string, password: string): Promise<boolean | undefined> => {
  try {
    await authToken(userName, password);
    return true;
  } catch (error) {
    return (await describeRefusedSignIn(error as RequestError)) ? undefined : false;
  }
};
