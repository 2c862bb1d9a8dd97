/*
 * Gives the pages their model data and decides for each question what happens without a network.
 * Some functions choose between the server and data on the device at the time of the call, so a
 * change of the network takes effect with the next one. Those wrapped in onlineOnly reject
 * offline, and their callers must be ready for that.
 */
import * as documents from '@/api/documents';
import * as api from '@/api/models';
import type { Answer } from '@/core/http';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { ModelManagerBase } from '@/offline/models/ModelManagerBase';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { onlineOnly } from '../onlineOnly';

/**
 * Partial, since offline the stored element may have no more than a name.
 */
type PropertyAnswer = Answer<{ data?: Partial<api.ModelElementProperty> }>;

export {
  getAreaProperty,
  getIntegrationsAreaProperty,
  getIntegrationsElementProperty,
  getIntegrationsRoomProperty,
  getRoomProperty,
} from '@/api/documents';
export { getSDKVersion } from '@/api/models';

/** Offline only models can be found, among the downloaded ones of all versions. */
export const searchModuleBlueprint = (
  projectId: Id,
  versionId: Id,
  name: string,
  suffix: string,
  isModel = false,
): Promise<Answer<{ name: string }[]>> =>
  OfflineStateUtil.isOnLine()
    ? api.searchModel(projectId, versionId, name, suffix, isModel)
    : new ModelManagerBase().searchModuleBlueprint(name, suffix);

/** Offline it is the element that the user picked last: the viewer page tells what it knows of it. */
export const getModelElementProperty = async (
  containerId: Id,
  fileId: Id,
  elementId: Id,
): Promise<PropertyAnswer> =>
  OfflineStateUtil.isOnLine()
    ? api.getModelElementProperty(containerId, fileId, elementId)
    : { data: { data: storage.getElementName() } };

/**
 * Sends the same request as getModelElementProperty but refuses offline, for callers to whom the
 * element picked last would be a wrong answer.
 */
export const getModelElementPropertyInfo = onlineOnly(api.getModelElementProperty);
/**
 * The project isn't sent.
 * @public
 */
export const getModelAttribute = onlineOnly((_projectId: Id, containerId: Id, fileId: Id, elementId: Id) =>
  api.getModelElementProperty(containerId, fileId, elementId),
);

/** Of an element that a downloaded bill names; offline null when it was not downloaded. */
export const getModelHistoryElementProperty = async (
  projectId: Id,
  versionId: Id,
  fileId: Id,
  elementId: Id,
): Promise<PropertyAnswer | null> =>
  OfflineStateUtil.isOnLine()
    ? api.getModelElementProperty(versionId, fileId, elementId)
    : new BasicDataCache().getModelElementProperty(projectId, versionId, fileId, elementId);

/**
 * Offline the mappings come from the basic data on the device, and null has to be expected.
 */
export const floorMappingsJobsResult = async (
  projectId: Id,
  versionId: Id,
  buildingId: Id,
): Promise<Answer<api.FloorMapping[]> | null> =>
  OfflineStateUtil.isOnLine()
    ? api.floorMappingsJobsResult(projectId, versionId, buildingId)
    : new BasicDataCache().floorMappingsJobsResult(projectId, versionId, buildingId);

/**
 * From here on nothing is looked up on the device: offline these calls reject, where the functions
 * above may answer null.
 */
export const getModelBimFileToken = onlineOnly(api.getModelBimFileToken);
export const buildingIdIntegrationMapping = onlineOnly(api.buildingIdIntegrationMapping);
export const buildingIdIntegrationsLastSuccess = onlineOnly(api.buildingIdIntegrationsLastSuccess);
export const getIntegrationStatus = onlineOnly(documents.getIntegrationStatus);
export const getBimFileIdByStrovaFileId = onlineOnly(documents.getBimFileIdByStrovaFileId);
export const getIntegrationToken = onlineOnly(api.getIntegrationToken);
/**
 * The order for a package is to create it, read the status until it no longer runs, and then ask
 * for the address with the databagVersion from that status.
 */
export const createIntegrationOfflineData = onlineOnly(api.createIntegrationOfflineData);
export const getIntegrationOfflineStatus = onlineOnly(api.getIntegrationOfflineStatus);
export const getIntegrationOfflineAddress = onlineOnly(api.getIntegrationOfflineAddress);
