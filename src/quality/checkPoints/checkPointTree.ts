import type { CheckPoint } from '@/api/billCalls';
import type { Id } from '@/core/billTypes';

export type { CheckPoint };

/** How pages name the check point that they are opened for. */
export interface CheckPointParams {
  qualityCheckpointId: Id;
  qualityCheckpointName: string;
}

export const toParams = ({ id, name }: CheckPoint) => ({
  qualityCheckpointId: id,
  qualityCheckpointName: name,
});

/** The nodes under each node, in the server's order. Whatever has some is a folder. */
export class CheckPointTree {
  private children = new Map<string, CheckPoint[]>();

  constructor(nodes: readonly CheckPoint[]) {
    for (const node of nodes) {
      const siblings = this.children.get(String(node.parentId ?? ''));
      if (siblings) siblings.push(node);
      else this.children.set(String(node.parentId ?? ''), [node]);
    }
  }

  /** Without a folder, the top level. */
  childrenOf(folder?: CheckPoint): CheckPoint[] {
    return this.children.get(folder ? String(folder.id) : '') ?? [];
  }

  isFolder({ id }: CheckPoint): boolean {
    return this.children.has(String(id));
  }
}

export interface TreeRow {
  node: CheckPoint;
  /** 0 at the top. */
  level: number;
  isFolder: boolean;
  isOpen: boolean;
}

/** The rows that show while the folders with these ids are open. */
export const listTreeRows = (
  tree: CheckPointTree,
  open: ReadonlySet<Id>,
  folder?: CheckPoint,
  level = 0,
): TreeRow[] =>
  tree.childrenOf(folder).flatMap(node => {
    const isFolder = tree.isFolder(node);
    const isOpen = isFolder && open.has(node.id);
    return [{ node, level, isFolder, isOpen }, ...(isOpen ? listTreeRows(tree, open, node, level + 1) : [])];
  });
