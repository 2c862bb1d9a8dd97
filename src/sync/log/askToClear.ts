import { Toast } from '@/framework/Toast';
import { SYNC_DONE, SyncRecordTable } from '@/offline/SyncRecordTable';
import { deviceEvents } from '@/platform/deviceEvents';
import { ActionModal } from '@/ui/overlays/ActionModal';

/** What has not reached the server stays in the log, which is all that brings it there. */
const clear = async () => {
  Toast.info('日志清除中', 1);
  try {
    const log = new SyncRecordTable();
    await log.deleteRows({ where: 'state = ?', args: [SYNC_DONE] });
    Toast.info((await log.isHasRecords()) ? '日志清除成功，未同步的单据已保留' : '日志清除成功', 1.5);
  } catch {
    Toast.info('日志清除失败', 1.5);
  }
  deviceEvents.emit('async_refresh', {});
};

export const askToClear = (): void =>
  ActionModal.alertConfirm(
    '此操作将清空所有日志信息，确定删除吗？',
    '',
    { text: '取消' },
    { text: '删除', onPress: clear },
  );
