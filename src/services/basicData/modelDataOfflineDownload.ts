/*
 * Fetches the buildings with their floors, the specialties, and the versions and file trees of
 * models and drawings. Each answer is filed in the CacheRun under a key from basicDataKeys. The
 * trees and the floor mappings depend on the latest version id in storage, so that must be up to
 * date before they start; initOfflineData sees to it by calling updateLatestVersion first.
 */
import { getPmbasicSpecialty } from '@/api/dictionaries';
import { getDocsVersions } from '@/api/documents';
import { floorMappingsJobsResult } from '@/api/models';
import { getFloorsByBuilding, getPmbasicBuildings } from '@/api/projectBasics';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { DOCTYPE_DRAWING, DOCTYPE_MODEL } from '@/framework/constants';
import { basicDataKeys as keys } from '@/offline/basicDataKeys';
import { downloadModelAndBlueprint } from '../models/fileTrees';
import type { CacheRun } from './CacheRun';

export const BUILDINGS = '单体';

const keepBuildings = async (run: CacheRun) => {
  const { projectId } = run;
  const buildings = await run.keep(keys.buildings(projectId), BUILDINGS, () =>
    getPmbasicBuildings(projectId),
  );
  const keepFloors = ({ id }: { id: Id }) =>
    run.keep(keys.floors(projectId, id), '楼层', () => getFloorsByBuilding(projectId, id));
  // Floors are asked by building id, so the buildings must have come first. Three buildings make
  // one request and then three at once; no answer makes none.
  await Promise.all((buildings?.data ?? []).map(keepFloors));
};

/** Where the floors lie in the models. */
export const keepModelFloors = async (run: CacheRun, buildings: { id: Id }[]): Promise<void> => {
  const { projectId } = run;
  const versionId = storage.getLatestVersionId(projectId, storage.docBaseUrl(DOCTYPE_MODEL));
  // The mappings belong to one version of the models, so without a known version there is nothing
  // to ask for.
  if (!versionId) return;
  // Only buildings whose models were joined have an answer.
  const keep = ({ id }: { id: Id }) =>
    run.keep(keys.floorMappings(projectId, versionId, id), '', () =>
      floorMappingsJobsResult(projectId, versionId, id),
    );
  await Promise.all(buildings.map(keep));
};

/** Where the server keeps the models and the drawings of the tenant. */
export const findBaseUrls = () => ({
  models: storage.docBaseUrl(DOCTYPE_MODEL),
  drawings: storage.docBaseUrl(DOCTYPE_DRAWING),
});

/** All versions, and every folder and file of the newest. */
const keepFiles = async (run: CacheRun, baseUrl: string, name: string) => {
  const { projectId } = run;
  const versionId = storage.getLatestVersionId(projectId, baseUrl);
  // A tree is not one request with one answer, so it goes through attempt and is filed by hand. It
  // receives run.ask to make its requests with, and is filed only once it has come back whole.
  const keepTree = async () => {
    if (!versionId) return;
    const tree = await downloadModelAndBlueprint({ projectId, baseUrl }, versionId, run.ask);
    run.answers.set(keys.files(projectId, versionId, baseUrl), tree);
  };
  // The list of versions doesn't need the latest version id, so it is fetched even where the tree
  // is skipped.
  await Promise.all([
    run.keep(
      keys.docVersions(projectId, baseUrl),
      name,
      async () => (await getDocsVersions(projectId, baseUrl)).data ?? [],
    ),
    run.attempt(name, keepTree),
  ]);
};

export const modelDataOfflineDownload = (run: CacheRun): Promise<unknown> => {
  const { models, drawings } = findBaseUrls();
  return Promise.all([
    keepBuildings(run),
    run.keep(keys.specialties, '专业', () => getPmbasicSpecialty()),
    keepFiles(run, models, '模型目录'),
    keepFiles(run, drawings, '图纸目录'),
  ]);
};
