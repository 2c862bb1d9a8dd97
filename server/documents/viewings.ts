import { randomBytes } from 'node:crypto';
import type { Records } from '../records';
import { refuse } from '../refuse';

const LIFETIME_MS = 60 * 60 * 1000;

/** What a code opens to a page that has no login: a revision of a file, or all model files of a building. */
export interface Viewing {
  containerId: number;
  fileId?: number;
  versionIndex?: number;
  buildingId?: number;
}

interface StoredViewing extends Viewing {
  code: string;
  createTime: number;
}

const isOver = ({ createTime }: StoredViewing) => Date.now() - createTime > LIFETIME_MS;

/** The code stands in an address, so it must not serve for long. */
export const createViewing = (records: Records, target: Viewing): string => {
  const viewings = records.of<StoredViewing>('docViewings');
  for (const { id } of viewings.list().filter(isOver)) viewings.remove(id);
  const code = randomBytes(16).toString('hex');
  viewings.insert({ ...target, code, createTime: Date.now() });
  return code;
};

export const findViewing = (records: Records, code: string): Viewing => {
  const viewing = records.of<StoredViewing>('docViewings').find('code', code);
  return viewing && !isOver(viewing) ? viewing : refuse(403, '浏览凭证已失效');
};
