/*
 * Builds the side panel for the joined models of a building. Loading starts in the constructor;
 * showTree puts up a panel that asks for the tabs once the data is there. The tabs show elements
 * by floor, specialty and system, then rooms, spaces, member files and drawings, and all of them
 * work on this one builder, so choices made in one can be read by another.
 */
import type { Id } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import {
  type IntegrationFile,
  type IntegrationTreeData,
  ModelPannelTreeData,
} from '@/services/models/ModelPannelTreeData';
import type { Sheet } from '@/ui/bars/SegmentedTabView';
import { ModelPannel } from '../preview/ModelPannel';
import { renderAreas, toDrawingRow } from './areaList';
import { GroupList } from './GroupList';
import { ModelTreePanel } from './ModelTreePanel';
import { getMapSelectStatus, type TreeNode } from './modelTreeKeyMap';
import { SelectTree, type TreeBranch } from './SelectTree';
import { TreeBuilder } from './TreeBuilder';

/**
 * Must equal the name of the specialty in the loaded tree, as the branch of systems is offered
 * only together with it.
 */
const WITH_SYSTEMS = '机电';

/** The member files of each specialty, in the order in which the specialties come up. */
const groupBySpecialty = (files: IntegrationFile[]): TreeNode[] =>
  [...new Set(files.map(({ specialty }) => specialty))].map((specialty, index) => ({
    uId: `integrateFileCategory${index + 1}`,
    name: specialty,
    items: files
      .filter(file => file.specialty === specialty)
      .map(({ uId, fileName }) => ({ uId, name: fileName })),
  }));

/** The tree panel of the joined models of a building. Another building gets a new one. */
export class IntegrateTreeBuilder extends TreeBuilder<IntegrationTreeData> {
  readonly pickedIn = 'INTEGRATED';

  /**
   * Hands the running request to the base class without waiting for it, so treeData can still be
   * missing when a method is called.
   */
  constructor(containerId: Id, integrateId: Id, buildingName = '') {
    super(buildingName, ModelPannelTreeData.getIntegrationsTreeData(containerId, integrateId));
  }

  /** The member model that has a drawing view; an empty text when none has it. */
  findDrawingFile(viewId: Id): Id {
    // Each list on the way may be missing. As long as treeData itself isn't there, the answer is
    // the empty text too.
    const file = this.treeData?.drawingList?.find(({ drawingSheets }) =>
      drawingSheets?.some(({ viewInfo }) => isSameId(viewInfo.id, viewId)),
    );
    return file?.fileId ?? '';
  }

  /**
   * The defaults stand in for lists that the data lacks, so a branch may have no nodes. Every
   * branch has its own select and open key, which keeps their states apart.
   */
  private makeBranches({
    treeFloorList = [],
    treeSpecialtyList = [],
    treeSystemList = [],
  }: IntegrationTreeData): TreeBranch[] {
    const withSystems = treeSpecialtyList.find(({ name }) => name === WITH_SYSTEMS);
    return [
      {
        root: { id: 'integrate_floor0', name: '楼层' },
        nodes: treeFloorList,
        selectKey: 'KEY_SELECT_INTEGRATE_FLOOR',
        openKey: 'KEY_OPEN_INTEGRATE_FLOOR',
      },
      {
        root: { id: 'integrate_specialty0', name: '专业' },
        nodes: treeSpecialtyList,
        selectKey: 'KEY_SELECT_INTEGRATE_SPECIALTY',
        openKey: 'KEY_OPEN_INTEGRATE_SPECIALTY',
      },
      {
        root: { id: 'integrate_system0', name: '系统' },
        nodes: treeSystemList,
        selectKey: 'KEY_SELECT_INTEGRATE_SYSTEM',
        openKey: 'KEY_OPEN_INTEGRATE_SYSTEM',
        // Asked with the current map, so the systems come and go as that specialty is selected or
        // not. If the model has no such specialty, they aren't offered at all.
        isOffered: map =>
          !!withSystems && getMapSelectStatus(withSystems.uId, 'KEY_SELECT_INTEGRATE_SPECIALTY', map),
      },
    ];
  }

  /**
   * An arrow function, because it is passed on as a prop and still needs this.
   */
  private makeTabs = (): Sheet[] => {
    const { treeData } = this;
    if (!treeData) return [];
    const { floorList, drawingList, fileList } = treeData;
    const branches = this.makeBranches(treeData);
    // Groups are numbered by first appearance: files of the specialties A, B, A give
    // integrateFileCategory1 with two files and integrateFileCategory2 with one. The numbers
    // depend on the order of fileList.
    const files: TreeBranch[] = [
      { nodes: groupBySpecialty(fileList), selectKey: 'KEY_SELECT_FILE', openKey: 'KEY_OPEN_FILE' },
    ];
    // A missing drawingList stays undefined, which GroupList shows as a failed load. A file
    // without sheets gets an empty group, which GroupList leaves out.
    const drawings = drawingList?.map(({ fileId, fileName, drawingSheets }) => ({
      id: String(fileId),
      name: fileName,
      rows: (drawingSheets ?? []).map(toDrawingRow(this)),
    }));
    return [
      { title: '构件', render: () => <SelectTree builder={this} branches={branches} /> },
      { title: '房间', render: () => renderAreas(this, 'room', 'KEY_OPEN_ROOM_FLOOR', floorList) },
      { title: '空间', render: () => renderAreas(this, 'space', 'KEY_OPEN_SPACE_FLOOR', floorList) },
      { title: '文件', render: () => <SelectTree builder={this} branches={files} /> },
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
