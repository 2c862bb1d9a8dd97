import { randomBytes } from 'node:crypto';
import { findVersion } from '../documents/access';
import { DocumentTree } from '../documents/DocumentTree';
import type { Viewing } from '../documents/viewingRoutes';
import type { Records } from '../records';
import { refuse } from '../refuse';
import type { Call, Router } from '../routing';
import { makeModel } from './findModel';
import { findIntegration } from './integrations';
import { describeScene } from './scene';

/** A single file, or else all model files of a building. */
type ViewTarget = Pick<Viewing, 'containerId'> & ({ fileId: number } | { buildingId: number });

/** Opens one model to the viewer page, which has no login. */
export const createViewToken = (records: Records, target: ViewTarget): string => {
  const code = randomBytes(16).toString('hex');
  records.of('docViewings').insert({ ...target, code });
  return code;
};

const openScene = ({ records, params, reply }: Call) => {
  // Phones open the viewer page as a file of their own; the token is what opens the model.
  reply.header('Access-Control-Allow-Origin', '*');
  const target = records
    .of('docViewings')
    .list()
    .find(({ code }) => code === params.token);
  if (!target) return refuse(403, '浏览凭证已失效');
  const tree = new DocumentTree(records, findVersion(records, target.containerId));
  if (target.buildingId) {
    const { name, model } = findIntegration(records, tree, target.buildingId);
    return describeScene(name, model);
  }
  const file = tree.find(target.fileId);
  return describeScene(file.name, makeModel(records, file));
};

export const viewTokenRoutes = ({ get }: Router): void =>
  get('/viewing/scenes/:token', openScene, { isOpen: true });
