/*
 * Joins the route groups of the document store into one function that hands the same router to
 * each, in the order of the list; a new group takes effect only once it is added there.
 */
import { favoriteRoutes } from '../documents/favoriteRoutes';
import { fileRoutes } from '../documents/fileRoutes';
import { shareRoutes } from '../documents/shareRoutes';
import { trashRoutes } from '../documents/trashRoutes';
import { uploadRoutes } from '../documents/uploadRoutes';
import { versionRoutes } from '../documents/versionRoutes';
import { viewingRoutes } from '../documents/viewingRoutes';
import type { Router } from '../routing';

const parts = [
  versionRoutes,
  fileRoutes,
  uploadRoutes,
  trashRoutes,
  favoriteRoutes,
  shareRoutes,
  viewingRoutes,
];

/** The document store: models, drawings and documents of each project, in versions. */
export const documentRoutes = (router: Router): void => {
  for (const addRoutes of parts) addRoutes(router);
};
