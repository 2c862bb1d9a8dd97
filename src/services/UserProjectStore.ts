import type { Answer } from '@/core/http';
import { storage } from '@/core/storage';
import type { PageResult, ProjectInfo, TenantId, UserInfo } from '@/core/types';
import { createVerifier, isVerified } from './passwordVerifier';

export type ProjectPage = Answer<PageResult<ProjectInfo>>;

const pageKey = (tenantId: TenantId, page: number) => `${tenantId}_${page}`;
const recordKey = (userName: string) => `${userName}_user`;

/** What must be at hand without a network: the project lists of the tenants, and who signed in on this phone. */
export class UserProjectStore {
  async getProjectList(tenantId: TenantId, page = 0): Promise<ProjectPage | null> {
    const text = storage.getProjectListByTenant(pageKey(tenantId, page));
    return text ? JSON.parse(text) : null;
  }

  /** An empty answer leaves the older page in place. */
  saveProjectList(tenantId: TenantId, page: number, answer: ProjectPage): void {
    if (answer.data?.content?.length)
      storage.setProjectListByTenant(pageKey(tenantId, page), JSON.stringify(answer));
  }

  saveUserInfo(userName: string, info: UserInfo): void {
    storage.saveAccountUserInfo(recordKey(userName), info);
  }

  getUserInfo(userName: string): UserInfo | undefined {
    return storage.getAccountUserInfo(recordKey(userName));
  }

  async saveAccountInfo(userName: string, password: string): Promise<void> {
    const verifier = await createVerifier(password);
    storage.saveAccountInfo(userName, verifier);
    storage.saveCurrentAccountInfo(userName, verifier);
  }

  /** @public */
  getCurrentAccountInfo() {
    return storage.getCurrentAccountInfo();
  }

  /** Whether somebody can sign in on this phone without a network. */
  isKnown(userName: string): boolean {
    return !!storage.getAccountInfo(userName) && !!this.getUserInfo(userName);
  }

  async checkAccountInfo(userName: string, password: string): Promise<boolean> {
    const verifier = storage.getAccountInfo(userName);
    return !!verifier && isVerified(password, verifier);
  }
}
