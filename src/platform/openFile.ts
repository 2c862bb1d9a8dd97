import { readBlob } from './files';
import { saveBlob } from './saveBlob';

/** Hands one of the app's files to whatever else can show it. */
export type OpenFile = (path: string, name: string) => Promise<void>;

/** A tab of its own would let a page that somebody has uploaded run as a part of the app. */
export const openFile: OpenFile = async (path, name) => saveBlob(await readBlob(path), name);
