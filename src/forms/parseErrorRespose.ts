import { type RequestError, readReason } from '@/core/http';

/** What the user is told of a failed change: the reason of the server, or of this device when it refused. */
export const parseErrorRespose = async (error: unknown, defaultText: string): Promise<string> => {
  const { response, message, OffNetWork } = error as RequestError;
  if (!response?.json) return (!OffNetWork && message) || defaultText;
  return (await readReason(error)) ?? defaultText;
};
