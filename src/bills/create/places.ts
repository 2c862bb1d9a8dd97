import type { Id } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import type { Building, Segment } from '@/core/types';

const buildingIdsOf = ({ buildingIds }: Partial<Segment>): string[] =>
  (buildingIds ?? '')
    .split(',')
    .map(id => id.trim())
    .filter(id => id !== '');

export const findById = <Item extends { id: Id }>(
  items: Item[] | undefined,
  id: Id | null | undefined,
): Item | undefined => items?.find(item => isSameId(item.id, id));

/**
 * The units to choose from. The one that a bill names keeps the name that it has there, and stays until another is
 * chosen, though it may have left the project since.
 */
export const withOwnUnit = <Unit extends { id: Id; name?: string | null }>(
  units: Unit[] = [],
  id?: Id | null,
  name?: string | null,
): Unit[] => {
  if (!id) return units;
  const own = findById(units, id);
  if (!own) return [...units, { id, name } as Unit];
  return units.map(unit => (unit === own ? { ...unit, name: name || unit.name } : unit));
};

export const findSegmentOf = (buildingId: Id, segments: Segment[]): Segment | undefined =>
  segments.find(segment => buildingIdsOf(segment).some(id => isSameId(id, buildingId)));

/** The known buildings of a segment. */
export const buildingsOf = (segment: Partial<Segment>, buildings: Building[] = []): Building[] =>
  buildingIdsOf(segment).flatMap(id => findById(buildings, id) ?? []);
