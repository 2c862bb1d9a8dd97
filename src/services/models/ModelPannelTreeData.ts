/*
 * Loads the trees, floors and drawings of a single or a joined model, asking for one list after
 * the other. A failed request is reported and leaves only its own list out. Tree nodes and joined
 * files are numbered from one counter that runs on across loads. Single models come from the
 * device when there is no network; joined models are requested from the server regardless.
 */
import * as documents from '@/api/documents';
import { askTwice } from '@/core/askTwice';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import type { Answer } from '@/core/http';
import type { Id } from '@/core/types';
import { ModelTreeManager } from '@/offline/models/ModelTreeManager';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';

export interface ModelTreeNode {
  id: string;
  name: string;
  /** "floor", "category", "specialty" and "systemType" can be filtered by, the others can't. */
  type: string;
  items?: ModelTreeNode[];
  /** Unique within the run, so that equal nodes of two trees keep apart. */
  uId: string;
}

export interface ModelSpace {
  id: string;
  name: string;
  [field: string]: unknown;
}

export interface ModelFloor {
  id: string;
  name: string;
  height: number;
  elevation: number;
  rooms?: ModelSpace[];
  areas?: ModelSpace[];
}

export interface ModelDrawingSheet {
  viewInfo: { id: Id; name: string };
}

/** A list that could not be loaded is missing, here and for joined models. */
export interface ModelTreeData {
  treeFloorList?: ModelTreeNode[];
  treeBuildList?: ModelTreeNode[];
  floorList?: ModelFloor[];
  drawingList?: ModelDrawingSheet[];
}

export interface IntegrationDrawingFile {
  fileId: Id;
  fileName: string;
  drawingSheets: ModelDrawingSheet[];
}

export interface IntegrationFile {
  fileId: Id;
  fileName: string;
  specialty: string;
  databagId: string;
  linkedBy?: string[];
  uId: string;
}

export interface IntegrationTreeData {
  treeFloorList?: ModelTreeNode[];
  treeSpecialtyList?: ModelTreeNode[];
  treeSystemList?: ModelTreeNode[];
  floorList?: ModelFloor[];
  drawingList?: IntegrationDrawingFile[];
  fileList: IntegrationFile[];
}

/**
 * Shared by all prefixes and never reset, so loading the same tree again gives its nodes new ids.
 */
let lastNumber = 0;

const nextUId = (prefix: string) => {
  lastNumber += 1;
  return `${prefix}${lastNumber}`;
};

/** Numbers the nodes in place, each before its children. */
export const addUidToItem = (nodes: ModelTreeNode[], prefix: string): ModelTreeNode[] => {
  // Starting from 0 with prefix "a", a node with two children gets a1 and the children a2 and a3;
  // the next node on the top level gets a4. Leaves end up with an empty `items` array.
  for (const node of nodes) {
    node.uId = nextUId(prefix);
    node.items = addUidToItem(node.items ?? [], prefix);
  }
  return nodes;
};

/** The others still show without it. */
const ifLoaded = async <Item>(
  ask: () => Promise<Answer>,
  read = (data: unknown) => data,
): Promise<Item[] | undefined> => {
  try {
    const list = read((await askTwice(ask)).data);
    // An answer without a list counts as loaded and empty, unlike a failed request. A tree answer
    // of null, for example, gives an empty array.
    return Array.isArray(list) ? list : [];
  } catch (error) {
    return ConsoleUtil.reportFault(error);
  }
};

const loadTree = async (ask: () => Promise<Answer>, prefix: string) => {
  const readItems = (data: unknown) => (data as { items?: ModelTreeNode[] } | null)?.items;
  const nodes = await ifLoaded<ModelTreeNode>(ask, readItems);
  // Passes a missing tree on as missing instead of numbering it.
  return nodes && addUidToItem(nodes, prefix);
};

const loadModelTree = async (containerId: Id, fileId: Id, versionIndex: number): Promise<ModelTreeData> => {
  const model = [containerId, fileId, versionIndex] as const;
  return {
    treeFloorList: await loadTree(() => documents.getDocModelTreeFloor(...model), 'modelTreefloor'),
    treeBuildList: await loadTree(() => documents.getDocModelTreeBuild(...model), 'modelTreebuild'),
    floorList: await ifLoaded(() => documents.getDocModelFloors(...model)),
    drawingList: await ifLoaded(() => documents.getDocModelDrawings(...model)),
  };
};

/** The trees, floors and drawings that the panels beside a model show. */
export const ModelPannelTreeData = {
  async getModelTreeData(containerId: Id, fileId: Id, versionIndex: number): Promise<ModelTreeData> {
    if (OfflineStateUtil.isOnLine()) return loadModelTree(containerId, fileId, versionIndex);
    // The kept trees are handed on as they were stored; no new ids are given here.
    const kept = await new ModelTreeManager().getModelTreeData<ModelTreeData>(
      containerId,
      fileId,
      versionIndex,
    );
    // With nothing kept, all lists are missing, just as if each request had failed.
    return kept ?? {};
  },

  async getIntegrationsTreeData(containerId: Id, integrateId: Id): Promise<IntegrationTreeData> {
    const model = [containerId, integrateId] as const;
    // The awaits run in the order written, so each request starts after the one before has ended.
    // The file list is the exception to missing lists: when it fails it becomes empty, so callers
    // can go through it without a check.
    return {
      treeFloorList: await loadTree(
        () => documents.getIntegrationsTreeFloor(...model),
        'integrationTreebuild',
      ),
      treeSpecialtyList: await loadTree(
        () => documents.getIntegrationsTreeSpecialty(...model),
        'integrationTreeSpecialty',
      ),
      treeSystemList: await loadTree(
        () => documents.getIntegrationsTreeSystem(...model),
        'integrationTreeSystem',
      ),
      floorList: await ifLoaded(() => documents.getIntegrationsFloors(...model)),
      drawingList: await ifLoaded(() => documents.getIntegrationsDrawings(...model)),
      fileList: ((await ifLoaded<IntegrationFile>(() => documents.getIntegrationsFiles(...model))) ?? []).map(
        file => ({ ...file, uId: nextUId('integrationFile') }),
      ),
    };
  },
};
