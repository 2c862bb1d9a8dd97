import { saveBlob } from './saveBlob';

/** The phone's own collection of pictures. */
export interface Album {
  /**
   * Takes the address of a picture: a server's, a file's or a data URL. Answers a text for the user when he keeps the
   * album from the app.
   */
  save(url: string): Promise<string | undefined>;
}

/** A browser keeps pictures among its downloads. */
export const album: Album = {
  async save(url) {
    const response = await fetch(url);
    if (!response.ok) throw new Error(response.statusText);
    saveBlob(await response.blob(), `${Date.now()}.png`);
    return undefined;
  },
};
