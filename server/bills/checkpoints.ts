/*
 * Adds three reading calls for the given kind of bill over the tenant's inspection items: the
 * whole tree as a flat list, one node with its direct children, and the standards of one node.
 */
import type { Stored } from '../records';
import { refuse } from '../refuse';
import type { Router } from '../routing';
import type { BillKind } from './BillKind';

export interface Standard {
  id: number;
  parentId?: number | null;
  name: string;
  /** HTML text. */
  content: string;
}

/** A node of the tenant's tree of inspection items. */
export interface Checkpoint {
  name: string;
  parentId: number | null;
  standards: Standard[];
}

/**
 * Leaves the standards with their HTML out of the tree answers; they have a call of their own.
 */
const toNode = ({ standards: _, ...node }: Stored<Checkpoint>) => node;

export const addCheckpointCalls = ({ get }: Router, { name }: BillKind): void => {
  get(`/${name}/:project/checkpoints/templates/whole`, ({ records, scope }) =>
    records.of<Checkpoint>('checkpoints').list({ tenantId: scope.tenantId }).map(toNode),
  );
  get(`/${name}/:project/${name}/checkpoints/project/:checkpoint`, ({ records, scope, params }) => {
    const id = Number(params.checkpoint);
    const all = records.of<Checkpoint>('checkpoints').list({ tenantId: scope.tenantId });
    return all.filter(node => node.id === id || node.parentId === id).map(toNode);
  });
  get(`/${name}/acceptanceStandard/templates/:checkpoint/standards/items`, ({ records, scope, params }) => {
    const found = records.of<Checkpoint>('checkpoints').get(params.checkpoint, scope);
    // A node whose list of standards is empty answers that empty list; 404 is for an id that finds
    // no node.
    return found?.standards ?? refuse(404, '质检项目不存在');
  });
};
