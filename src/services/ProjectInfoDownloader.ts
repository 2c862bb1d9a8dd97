import { getProjects } from '@/api/projectBasics';
import { storage } from '@/core/storage';
import type { TenantId } from '@/core/types';
import { UserProjectStore } from './UserProjectStore';

const PAGE_SIZE = 20;

/** Fetches the project lists that the store answers without a network. */
export class ProjectInfoDownloader extends UserProjectStore {
  /** Page after page, of the current tenant unless another is named; a page that fails is left out. */
  async downloadProjectInfo(tenantId: TenantId = storage.currentTenant().tenantId ?? '0'): Promise<void> {
    const userId = storage.getUserId();
    let pages = 1;
    for (let page = 0; page < pages; page += 1) {
      const answer = await getProjects(page, PAGE_SIZE, tenantId).catch(() => null);
      // The lists are filed by account, and another may have signed in meanwhile.
      if (storage.getUserId() !== userId) return;
      if (page === 0) pages = answer?.data?.totalPages ?? 0;
      if (answer) this.saveProjectList(tenantId, page, answer);
    }
  }
}
