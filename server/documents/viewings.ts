import { Codes } from '../codes';

/** What a code opens to a page that has no login: a revision of a file, or all model files of a building. */
export interface Viewing {
  containerId: number;
  fileId?: number;
  versionIndex?: number;
  buildingId?: number;
}

export const viewings = new Codes<Viewing>('docViewings', '浏览凭证已失效');
