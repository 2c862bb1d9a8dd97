/*
 * Fetches the project's models or drawings, adds readable names, and holds the pure functions that
 * filter, count and search them. fetchBimFiles delivers files, buildings and specialties together;
 * makeFilter turns them into groups with a first selection; filterBimFile and countChoices read
 * the selection back from those groups. The groups are found by their titles, so the two title
 * constants tie these functions together.
 */
import { orNone } from '@/core/askTwice';
import type { Id } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { Building, DictItem, Segment } from '@/core/types';
import type { DocType } from '@/framework/constants';
import type { DownloadedFile } from '@/offline/models/downloadedFiles';
import type { RelevantData } from '@/services/bimPages';
import { getPmbasicSpecialty } from '@/services/dictionaries';
import { getBimFileAll } from '@/services/documents/docsListService';
import { getDocsVersionLastReleased } from '@/services/documents/docsRootService';
import { getPmbasicBuildings } from '@/services/projectBasics';
import type { FilterGroup, FilterItem } from '@/ui/filters/filterGroups';

/** A model or drawing of the project, with names for what the server tells by id. */
export type BimFile = Pick<
  DownloadedFile,
  'fileId' | 'name' | 'versionIndex' | 'workspaceId' | 'buildingId' | 'specialtyCode' | 'imgInfo'
> & { buildingName?: string; specialtyName?: string };

export interface BimFileLists {
  files: BimFile[];
  buildings: Building[];
  specialties: DictItem[];
}

/**
 * The part of the form's data that decides the first selection.
 */
type Place = Pick<RelevantData, 'selectedSegment' | 'buildingId' | 'buildingDisable'>;

/** The files of the newest released version; without a network those on the device. */
const listFiles = async (docType: DocType): Promise<BimFile[]> => {
  const project = storage.loadProject();
  const baseUrl = storage.docBaseUrl(docType);
  const list = (versionId: Id) => getBimFileAll(versionId, 0, docType, baseUrl);
  // Mostly the version that is known is still the newest.
  const known = storage.getLatestVersionId(project, baseUrl);
  // Starts the list before the newest version is confirmed, which saves one wait when the stored
  // version still holds.
  const ahead = known ? list(known) : null;
  // Keeps a failure from counting as an unhandled rejection while the version is awaited or when
  // this list is not used. `ahead` itself still rejects, so the caller learns of it if it is
  // returned below.
  ahead?.catch(() => undefined);
  const versionId = await getDocsVersionLastReleased(project, baseUrl);
  // Without a released version the result is empty, even if a list for the stored version is under
  // way.
  if (!versionId) return [];
  if (ahead && isSameId(versionId, known)) return ahead;
  // The record pages open files by the version that is stored.
  storage.setLatestVersionId(project, versionId, baseUrl);
  // The early list belongs to an older version, so it is dropped and a second request is made.
  return list(versionId);
};

export const fetchBimFiles = async (docType: DocType): Promise<BimFileLists> => {
  // The three requests run side by side. If the files fail, the whole call fails, since there is
  // nothing to show without them.
  const [files, buildings, specialties] = await Promise.all([
    listFiles(docType),
    orNone(() => getPmbasicBuildings(storage.loadProject())),
    orNone(() => getPmbasicSpecialty()),
  ]);
  // An id or code without a match leaves the name undefined, and the row then shows no tag for it.
  const named = files.map(file => ({
    ...file,
    buildingName: buildings.find(({ id }) => isSameId(id, file.buildingId))?.name,
    specialtyName: specialties.find(({ code }) => code === file.specialtyCode)?.name,
  }));
  return { files: named, buildings, specialties };
};

const BUILDING = '单体';
const SPECIALTY = '专业';

/**
 * The ids come as one text: "12, 15," gives ["12", "15"], and a missing segment gives an empty
 * list.
 */
const buildingIdsOf = (segment?: Partial<Segment>) =>
  (segment?.buildingIds ?? '')
    .split(',')
    .map(id => id.trim())
    .filter(id => id !== '');

/** What the form knows of the place is chosen already: its building, or else the buildings of its segment. */
export const makeFilter = (
  { files, buildings, specialties }: BimFileLists,
  { selectedSegment, buildingId, buildingDisable }: Place,
): FilterGroup[] => {
  // A building outranks the segment. Ids are compared as texts, so the number 12 matches "12" from
  // a segment.
  const places = buildingId ? [String(buildingId)] : buildingIdsOf(selectedSegment);
  // Specialties that no file has are left out, as choosing one alone would always give an empty
  // list.
  const used = specialties.filter(({ code }) => files.some(file => file.specialtyCode === code));
  return [
    {
      name: BUILDING,
      hide: buildingDisable || buildings.length === 0,
      items: buildings.map(({ id, name }) => ({ name, value: id, selected: places.includes(String(id)) })),
    },
    {
      name: SPECIALTY,
      hide: used.length === 0,
      items: used.map(({ code, name }) => ({ name, value: code })),
    },
  ];
};

/**
 * `hide` plays no part here: a preselected building goes on filtering while `buildingDisable`
 * hides its group. An unknown group counts as nothing chosen.
 */
const chosenOf = (groups: FilterGroup[], name: string): FilterItem[] =>
  groups.find(group => group.name === name)?.items.filter(({ selected }) => selected) ?? [];

/**
 * Choices within a group widen the result, the two groups together narrow it. With buildings 1 and
 * 2 and specialty "A" chosen, a file of building 2 with "A" stays and one of building 2 with "B"
 * goes. A group without a choice lets all files through.
 */
export const filterBimFile = (files: BimFile[], groups: FilterGroup[]): BimFile[] => {
  const has = (name: string, value?: Id | null) => {
    const chosen = chosenOf(groups, name);
    return chosen.length === 0 || chosen.some(item => isSameId(item.value, value));
  };
  return files.filter(file => has(BUILDING, file.buildingId) && has(SPECIALTY, file.specialtyCode));
};

/** How many buildings are chosen or, without any, how many specialties. */
export const countChoices = (groups: FilterGroup[]): number =>
  chosenOf(groups, BUILDING).length || chosenOf(groups, SPECIALTY).length;

export const searchBimFile = (files: BimFile[], keywords: string): BimFile[] => {
  // Blank keywords become an empty text, which every name includes, so the whole list comes back.
  const wanted = keywords.trim().toLowerCase();
  return files.filter(({ name }) => name.toLowerCase().includes(wanted));
};
