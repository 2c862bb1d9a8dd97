import { pictureKind, START_LENGTH } from './pictureKind';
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
    const picture = await response.blob();
    const start = await picture.slice(0, START_LENGTH).arrayBuffer();
    saveBlob(picture, `${Date.now()}.${pictureKind(new Uint8Array(start))}`);
    return undefined;
  },
};
