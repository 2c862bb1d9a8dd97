/** Offers a text to the other apps of the device; answers false where there is no way to them. */
export type ShareText = (title: string, text: string) => Promise<boolean>;

const isCancelled = (error: unknown) => error instanceof DOMException && error.name === 'AbortError';

export const shareText: ShareText = async (title, text) => {
  if (!navigator.share) return false;
  try {
    await navigator.share({ title, text });
    return true;
  } catch (error) {
    return isCancelled(error);
  }
};
