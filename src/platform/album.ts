/** The phone's own collection of pictures. */
export interface Album {
  /** Takes the address of a picture: a server's, a file's or a data URL. */
  save(url: string): Promise<void>;
}

/** A browser keeps pictures among its downloads. */
export const album: Album = {
  async save(url) {
    const response = await fetch(url);
    if (!response.ok) throw new Error(response.statusText);
    const address = URL.createObjectURL(await response.blob());
    Object.assign(document.createElement('a'), { href: address, download: `${Date.now()}.png` }).click();
    // The download has begun by then; the address would keep the picture in memory.
    setTimeout(() => URL.revokeObjectURL(address), 60_000);
  },
};
