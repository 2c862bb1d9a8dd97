/*
 * Builds the side panel for a single model. The constructor first settles which revision is meant,
 * from the device when offline and from the request or the server otherwise, and then loads its
 * tree. Once that is done, the floor of the record for which the model was opened is selected.
 * showTree puts up the panel, which turns the loaded data into tabs for elements, rooms, spaces
 * and drawings.
 */
import { askTwice } from '@/core/askTwice';
import type { Id } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import { DOCTYPE_MODEL } from '@/framework/constants';
import { ModelManagerBase } from '@/offline/models/ModelManagerBase';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { getDocsFilesMeta } from '@/services/documents/docsListService';
import { ModelPannelTreeData, type ModelTreeData } from '@/services/models/ModelPannelTreeData';
import type { Sheet } from '@/ui/bars/SegmentedTabView';
import { ModelPannel } from '../preview/ModelPannel';
import type { PreviewRequest } from '../preview/PreviewRequest';
import { renderAreas, toDrawingRow } from './areaList';
import { GroupList } from './GroupList';
import { ModelTreePanel } from './ModelTreePanel';
import { SelectTree, type TreeBranch } from './SelectTree';
import { TreeBuilder } from './TreeBuilder';

type Model = Pick<PreviewRequest, 'containerId' | 'fileId' | 'versionIndex' | 'selectedFloor' | 'baseUrl'>;

/**
 * locateFloor uses the same id to clear the whole branch, so root and selection must share this
 * constant.
 */
const FLOOR_ROOT = { id: 'floor0', name: '楼层' };
const BUILD_ROOT = { id: 'build0', name: '构件' };

/** Offline the tree of the revision that is on the device. */
const findRevision = async ({ containerId = '', fileId = '', versionIndex, baseUrl }: Model) => {
  if (!OfflineStateUtil.isOnLine()) {
    const downloaded = await new ModelManagerBase({ baseUrl }).getDownloadedModelList();
    // A model that isn't among the downloaded ones gives an empty object, and the values of the
    // request are used below.
    const { versionId, versionIndex: kept } =
      downloaded.find(file => isSameId(file.fileId, fileId))?.imgInfo ?? {};
    // The order is that of the parameters of getModelTreeData, into which the tuple is spread.
    // With ?? a kept index of 0 is still used.
    return [versionId ?? containerId, fileId, kept ?? Number(versionIndex)] as const;
  }
  // A function and not a promise, so that askTwice can start the request anew.
  const readIndex = async (): Promise<Id> => {
    const base = baseUrl || storage.docBaseUrl(DOCTYPE_MODEL);
    return (await getDocsFilesMeta(storage.loadProject(), containerId, fileId, base)).versionIndex;
  };
  // The server is asked only when the request has no usable index: '3' becomes 3 without a call,
  // while undefined, 0 or an empty text leads to readIndex.
  return [containerId, fileId, Number(versionIndex || (await askTwice(readIndex)))] as const;
};

const loadTree = async (model: Model): Promise<ModelTreeData> =>
  ModelPannelTreeData.getModelTreeData(...(await findRevision(model)));

/** The tree panel of a single model. */
export class ModelTreeBuilder extends TreeBuilder<ModelTreeData> {
  /**
   * The parameter is used for loading because this.model can't be read before super has returned.
   * locateFloor has to wait for loaded, as it reads the floors from treeData.
   */
  constructor(
    private model: Model,
    fileName = '',
  ) {
    super(fileName, loadTree(model));
    this.loaded.then(() => this.locateFloor());
  }

  /** Shows only the floor of the record that the model was opened for; nothing of a model that doesn't have it. */
  locateFloor(): void {
    const { id, modelFloorId } = this.model.selectedFloor ?? {};
    const floors = this.treeData?.treeFloorList ?? [];
    // Without a record, or without floors, the selection stays as it is.
    if (!id || floors.length === 0) return;
    // Everything is switched off first and then one floor on again; the other way round nothing
    // would be left. With floors 1, 2 and 3 and a record on 2, only floor 2 and its items stay
    // selected.
    this.select(false, { id: FLOOR_ROOT.id, childs: floors }, 'KEY_SELECT_FLOOR');
    // The record knows the floor by its id, whereas the selection goes by uId.
    const floor = floors.find(node => isSameId(node.id, modelFloorId));
    if (floor) {
      this.select(true, { id: floor.uId, item: floor, childs: floor.items }, 'KEY_SELECT_FLOOR');
    }
  }

  private makeTabs = (): Sheet[] => {
    const { treeFloorList = [], treeBuildList = [], floorList, drawingList } = this.treeData ?? {};
    const branches: TreeBranch[] = [
      { root: FLOOR_ROOT, nodes: treeFloorList, selectKey: 'KEY_SELECT_FLOOR', openKey: 'KEY_OPEN_FLOOR' },
      { root: BUILD_ROOT, nodes: treeBuildList, selectKey: 'KEY_SELECT_BUILD', openKey: 'KEY_OPEN_BUILD' },
    ];
    // One group without a name, so the drawings stand at the top with no folder. A missing list
    // stays undefined and is shown as a failed load, unlike an empty one.
    const drawings = drawingList && [{ id: '', rows: drawingList.map(toDrawingRow(this)) }];
    return [
      { title: '构件', render: () => <SelectTree builder={this} branches={branches} /> },
      { title: '房间', render: () => renderAreas(this, 'room', 'KEY_OPEN_ROOM_FLOOR', floorList) },
      { title: '空间', render: () => renderAreas(this, 'space', 'KEY_OPEN_SPACE_FLOOR', floorList) },
      {
        title: '图纸',
        render: () => <GroupList builder={this} openKey="KEY_OPEN_DRAWING" groups={drawings} />,
      },
    ];
  };

  showTree(): void {
    ModelPannel.showModelPannelByView(<ModelTreePanel builder={this} makeTabs={this.makeTabs} />);
  }
}
