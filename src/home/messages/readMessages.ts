import { messageAllRead, messageRead } from '@/api/messages';
import type { RequestError } from '@/core/http';
import { storage } from '@/core/storage';
import { MESSAGE_TYPE_MARK_UP } from '@/framework/constants';
import type { ShownMessage } from '@/services/messages';

const isMarkup = (messageType?: string) => messageType === MESSAGE_TYPE_MARK_UP;

/** Counts the message as read at once; the home page asks for the true numbers again. */
export const markRead = ({ id, messageType }: ShownMessage): void => {
  messageRead(id).catch(() => undefined);
  storage.updateMessageNumberInfo(
    isMarkup(messageType) ? { markupCountUpdate: -1 } : { noticeCountUpdate: -1 },
  );
};

export const clearCount = (messageType: string): void => {
  const change = isMarkup(messageType) ? { markupCount: 0 } : { noticeCount: 0 };
  storage.saveMessageNumberInfo({ ...storage.getMessageNumberInfo(), ...change });
};

type Outcome = 'done' | 'nothing' | 'failed';

/** The server refuses in this way when there is nothing to mark. */
const isNothingToMark = ({ code }: RequestError): boolean => code === 'ERROR_DATA_CONSTRAINT';

export const markAllRead = async (projectId: string | number, messageType: string): Promise<Outcome> => {
  try {
    await messageAllRead(projectId, messageType);
    return 'done';
  } catch (error) {
    return isNothingToMark(error as RequestError) ? 'nothing' : 'failed';
  }
};
