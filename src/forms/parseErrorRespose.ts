import { type RequestError, readReason } from '@/core/http';
import { isForUser } from '@/core/isForUser';

/** What the user is told of a failed change: the reason of the server, or of this device when it refused. */
export const parseErrorRespose = async (error: unknown, defaultText: string): Promise<string> => {
  const { response, message, OffNetWork } = error as RequestError;
  const reason = response?.json ? await readReason(error) : message;
  return reason && !OffNetWork && isForUser(reason) ? reason : defaultText;
};
