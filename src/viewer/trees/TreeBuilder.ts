import type { Id } from '@/core/types';
import type { ModelFloor } from '@/services/models/ModelPannelTreeData';
import { type ViewerPage, viewerCommands } from '../bridge/viewerCommands';
import {
  changeMapOpenStatus,
  changeMapSelectStatus,
  type OpenKey,
  type SelectKey,
  showEverything,
  type TreeKeyMap,
  type TreePick,
} from './modelTreeKeyMap';
import { type AreaPick, filterByConditions, locateAreaOrRoom, type SceneFile } from './treeCommands';

interface TreeData {
  floorList?: ModelFloor[];
  fileList?: SceneFile[];
}

/** Keeps what the user did in the tree panel of a preview while the preview lives, and tells the viewer page. */
export class TreeBuilder<Data extends TreeData = TreeData> {
  treeData: Data | null = null;
  readonly loaded: Promise<void>;
  keyMap: TreeKeyMap = new Map();
  /** How the viewer page is told of rooms and spaces. */
  readonly pickedIn: 'MODEL' | 'INTEGRATED' = 'MODEL';
  /** The tab that the panel showed last. */
  tabIndex = 0;
  private page: ViewerPage | null = null;
  private markedArea = '';
  private offsets: Record<string, number> = {};

  constructor(
    public name: string,
    request: Promise<Data>,
  ) {
    const keep = (data: Data) => {
      this.treeData = data;
    };
    // Without its data the panel is empty; the model itself shows.
    this.loaded = request.then(keep, () => undefined);
  }

  setFileName(name?: string): void {
    if (name) this.name = name;
  }

  setRefWebView(page: ViewerPage | null): void {
    this.page = page;
  }

  private send(command: string | undefined): void {
    if (command) this.page?.inject(command);
  }

  /** Without a page nothing changes, or the tree would tell what the model doesn't show. */
  select(isShown: boolean, pick: TreePick, type: SelectKey): void {
    if (!this.page) return;
    this.keyMap = changeMapSelectStatus(isShown, pick, type, this.keyMap);
    this.send(filterByConditions(isShown, pick.item, type, this.keyMap, this.treeData?.fileList));
  }

  showAll(): void {
    this.keyMap = showEverything(this.keyMap);
    this.send(viewerCommands.showAll());
    const { fileList } = this.treeData ?? {};
    if (fileList) this.send(filterByConditions(true, undefined, 'KEY_SELECT_FILE', this.keyMap, fileList));
  }

  open(isOpen: boolean, id: string, type: OpenKey): void {
    this.keyMap = changeMapOpenStatus(isOpen, id, type, this.keyMap);
  }

  /** A second tap on the marked room or space leaves it. */
  clickRoom(pick: AreaPick): void {
    const wasMarked = this.isClicked(pick.id);
    this.markedArea = wasMarked ? '' : pick.id;
    this.send(
      wasMarked ? viewerCommands.leaveArea(pick) : locateAreaOrRoom(pick, this.treeData?.floorList ?? []),
    );
  }

  cancelClickRoom(): void {
    this.markedArea = '';
  }

  isClicked(id: string): boolean {
    return this.markedArea === id;
  }

  showDrawing(name: string, viewId: Id): void {
    this.send(viewerCommands.showModelDrawing(name, viewId));
  }

  changeDistanceMap(list: string, offset: number): void {
    this.offsets[list] = offset;
  }

  getDistanceMap(list: string): number {
    return this.offsets[list] ?? 0;
  }
}
