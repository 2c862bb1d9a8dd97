import type { RequestError } from '@/core/http';
import { isForUser } from '@/core/isForUser';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { deviceEvents } from '@/platform/deviceEvents';
import { hasBasicData } from '@/services/basicData/basicDataFlag';
import type { CacheProgress } from '@/services/basicData/CacheRun';
import { stopKeeping } from '@/services/basicData/keepBasicData';
import { OfflineDataInitializer } from '@/services/basicData/OfflineDataInitializer';

const NOTICE_SECONDS = 2;
const READABLE_MS = 800;
export const PROGRESS_EVENT = 'basic_data_progress';

/** By project: a run goes on when the user leaves the page, and even the project. */
const runs = new Map<string, CacheProgress>();

export const getCacheProgress = (): CacheProgress | undefined => runs.get(storage.loadProject());

const describeFailure = ({ OffNetWork, response, message }: RequestError, hadData: boolean): string => {
  // What keeps the app from this device's own data, its user can change.
  if (!OffNetWork && !response && isForUser(message)) return message;
  const text = OffNetWork ? '网络不畅，缓存未完成，请稍后重试' : '缓存失败，请稍后重试';
  return hadData ? `${text}。\n上次缓存的数据仍可使用` : text;
};

const report = (projectId: string, progress?: CacheProgress) => {
  if (progress) runs.set(projectId, progress);
  else runs.delete(projectId);
  deviceEvents.emit(PROGRESS_EVENT);
};

/** Ends when the user was told the outcome. A run that fails takes away nothing that was there before. */
export const cacheBasicData = async (): Promise<void> => {
  const projectId = storage.loadProject();
  if (runs.has(projectId)) return;
  const goOnKeeping = stopKeeping();
  report(projectId, { done: 0, total: 0 });
  // The page goes on telling how far it is, and the user may leave.
  Toast.loading('缓存中', NOTICE_SECONDS, undefined, false);
  const isRead = new Promise(done => setTimeout(done, READABLE_MS));
  const hadData = hasBasicData();
  try {
    const missing = await OfflineDataInitializer.initOfflineData(progress =>
      report(projectId, progress),
    ).finally(() => isRead);
    Toast.whenUncovered(() =>
      missing.length === 0
        ? Toast.success('缓存完成')
        : Toast.info(`缓存完成，但未能获取：${missing.join('、')}。\n请稍后再缓存一次`, 5),
    );
  } catch (error) {
    const failure = describeFailure(error as RequestError, await hadData);
    Toast.whenUncovered(() => Toast.info(failure, 5));
  } finally {
    goOnKeeping();
    report(projectId);
  }
};
