import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { oneWrite } from './oneWrite';

const done = new WeakSet<object>();

/**
 * Does at once what a button in a list says. Its row stays until the list has been loaded anew; whoever taps it
 * again meanwhile means no second time. What the list then names again, such as a draft that was refused after its
 * submission, is another row. `write` answers whether it was done.
 */
export const rowWrite = (row: object, write: () => Promise<boolean>): Promise<void> => {
  // What a list of the server names may not be on the phone.
  const worksOffline = () => !OfflineStateUtil.isOnLine();
  const writeOnce = async () => {
    if (done.has(row)) return Toast.info('已完成，列表更新后可见');
    if (await write()) done.add(row);
  };
  return oneWrite(writeOnce, { worksOffline });
};
