import { accountInfo, getAvailableTenants } from '@/api/account';
import type { UserInfo } from '@/core/types';

/** The account with its tenants, which some servers name only when they are asked for them. */
export const fetchAccount = async (token?: string): Promise<UserInfo | null> => {
  const { data: info } = await accountInfo(token);
  if (!info?.accountInfo || info.accountInfo.userTenants?.length) return info;
  const { data: userTenants } = await getAvailableTenants(token);
  return userTenants?.length ? { ...info, accountInfo: { ...info.accountInfo, userTenants } } : info;
};
