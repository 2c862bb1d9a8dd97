import { features } from '@/core/features';
import { storage } from '@/core/storage';
import type { UserInfo } from '@/core/types';

/** Then the user chooses one of his own before anything else. */
export const hasInitialPassword = ({ initPassword }: Partial<UserInfo> = storage.loadUserInfo()): boolean =>
  features.resetDefaultPassword() && !!initPassword;
