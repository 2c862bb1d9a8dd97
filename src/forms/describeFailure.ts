import { isRefusal, type RequestError, readReason } from '@/core/http';
import { isForUser } from '@/core/isForUser';
import { isKeptHere } from '@/services/replay/describeRefusal';

/** Where nobody has answered, this device has a reason: it is full, or a photo could not be sent. */
const describeOwnReason = (message: string): string | undefined => {
  if (isForUser(message)) return message;
  return /full|quota|no space/i.test(message) ? '存储空间不足，请清理后重试' : undefined;
};

/** The reason, where there is one that the user can do something about. */
export const describeFailure = async (text: string, error: unknown): Promise<string> => {
  const { response, message } = error as RequestError;
  if (isKeptHere(error)) return message;
  const reason = response ? isRefusal(error) && (await readReason(error)) : describeOwnReason(message);
  return reason ? `${text}：${reason}` : text;
};
