export interface Clipboard {
  setText(text: Promise<string>): Promise<void>;
}

export const clipboard: Clipboard = {
  async setText(text) {
    const toBlob = async () => new Blob([await text], { type: 'text/plain' });
    try {
      // Safari hears a page only within the tap, and takes a text that comes later.
      await navigator.clipboard.write([new ClipboardItem({ 'text/plain': toBlob() })]);
    } catch {
      await navigator.clipboard.writeText(await text);
    }
  },
};
