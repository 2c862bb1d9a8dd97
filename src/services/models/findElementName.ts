/*
 * Asks, by way of askTwice, for the element's property in the latest model version that storage
 * knows; an answer without data gives undefined instead of an error.
 */
import { askTwice } from '@/core/askTwice';
import { storage } from '@/core/storage';
import type { RelevantModel } from '../bimPages';
import { getModelElementProperty } from './modelService';

/** What the newest models call an element. */
export const findElementName = async ({
  strovaFileId = '',
  elementId = '',
}: RelevantModel): Promise<string | undefined> => {
  const versionId = storage.getModelLatestVersionId() ?? '';
  const ask = () => getModelElementProperty(versionId, strovaFileId, elementId);
  return (await askTwice(ask)).data?.data?.name;
};
