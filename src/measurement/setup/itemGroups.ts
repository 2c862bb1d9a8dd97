import type { MeasurementItem, MeasurementItemNode } from '@/api/measurement';
import type { Id } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';

export interface ItemGroup {
  id: Id;
  name: string;
  items: MeasurementItem[];
}

/** What can be measured of one part of the works, at elements of one type or at any. */
export const findItemGroups = (
  nodes: MeasurementItemNode[],
  partialId: Id | undefined,
  elementTypeId?: string,
): ItemGroup[] =>
  nodes
    .filter(node => partialId !== undefined && isSameId(node.parentId, partialId))
    .map(({ id, name, items }) => ({
      id,
      name,
      items: (items ?? []).filter(
        ({ elementTypes }) =>
          !elementTypeId || elementTypes?.some(type => isSameId(type.elementTypeId, elementTypeId)),
      ),
    }));

/** Nothing without an element type: then the user chooses them himself. */
export const findItemsFor = (
  nodes: MeasurementItemNode[],
  partialId: Id | undefined,
  elementTypeId: string | undefined,
): MeasurementItem[] =>
  elementTypeId ? findItemGroups(nodes, partialId, elementTypeId).flatMap(({ items }) => items) : [];
