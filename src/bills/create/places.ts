import type { Id } from '@/core/billTypes';
import type { Building, Segment } from '@/core/types';

const isId = (one: unknown, other: unknown) => String(one) === String(other);

const buildingIdsOf = ({ buildingIds }: Partial<Segment>): string[] =>
  (buildingIds ?? '')
    .split(',')
    .map(id => id.trim())
    .filter(id => id !== '');

export const findById = <Item extends { id: Id }>(
  items: Item[] | undefined,
  id: Id | null | undefined,
): Item | undefined => items?.find(item => isId(item.id, id));

export const findSegmentOf = (buildingId: Id, segments: Segment[]): Segment | undefined =>
  segments.find(segment => buildingIdsOf(segment).some(id => isId(id, buildingId)));

/** The known buildings of a segment. */
export const buildingsOf = (segment: Partial<Segment>, buildings: Building[] = []): Building[] =>
  buildingIdsOf(segment).flatMap(id => findById(buildings, id) ?? []);
