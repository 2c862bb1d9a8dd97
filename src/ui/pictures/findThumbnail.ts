import { getBimFileUrlThumbnail } from '@/api/attachment';

/** Addresses that were answered, by the ids of their pictures; they run out after a while. */
const addresses = new Map<string, string>();

export const knownThumbnail = (objectId: string): string | undefined => addresses.get(objectId);

export const findThumbnail = async (objectId: string): Promise<string | null> => {
  const address = await getBimFileUrlThumbnail(objectId);
  if (address) addresses.set(objectId, address);
  return address;
};
