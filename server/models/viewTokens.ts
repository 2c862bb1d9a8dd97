/*
 * Builds the scene for a view token, either of a building's joined model or of a single file. The
 * ids stored with the token decide what is opened, and no tree is opened for a caller.
 */
import { findVersion } from '../documents/access';
import { DocumentTree } from '../documents/DocumentTree';
import { viewings } from '../documents/viewings';
import type { Call, Router } from '../routing';
import { makeModel } from './findModel';
import { findIntegration } from './integrations';
import { describeScene } from './scene';

const openScene = ({ records, params, reply }: Call) => {
  // Phones open the viewer page as a file of their own; the token is what opens the model.
  reply.header('Access-Control-Allow-Origin', '*');
  const target = viewings.open(records, params.token);
  const tree = new DocumentTree(records, findVersion(records, target.containerId));
  // Tokens for joined models carry a building id, those for single files a file id instead.
  if (target.buildingId) {
    const { name, model } = findIntegration(records, tree, target.buildingId);
    return describeScene(name, model);
  }
  const file = tree.find(target.fileId);
  return describeScene(file.name, makeModel(records, file));
};

export const viewTokenRoutes = ({ get }: Router): void =>
  get('/viewing/scenes/:token', openScene, { isOpen: true });
