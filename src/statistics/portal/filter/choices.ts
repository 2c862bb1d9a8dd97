import type { PlanProject } from '@/api/plan';
import type { Id } from '@/core/types';

/** What was chosen, by the name of its group. */
export type Choices = Record<string, Id[] | undefined>;

export interface ChoiceGroup {
  key: string;
  name: string;
  options: { value: Id; name: string }[];
}

interface Place {
  id: Id;
  name: string;
}

/** Places of several parents can have one name. */
const listPlaces = <Inner extends Place>(parents: { name: string; places: Inner[] }[]): Inner[] =>
  parents.flatMap(({ name, places }) =>
    parents.length > 1 ? places.map(place => ({ ...place, name: `${name} ${place.name}` })) : places,
  );

const toOptions = (places: Place[]) => places.map(({ id, name }) => ({ value: id, name }));

/** Projects, the stages of those that were chosen, and the segments of chosen stages. */
export const listPlaceGroups = (
  projects: PlanProject[],
  { projects: chosen = [], stages: chosenStages = [] }: Choices,
): ChoiceGroup[] => {
  const inside = projects.filter(({ projectName }) => chosen.length === 0 || chosen.includes(projectName));
  const stages = listPlaces(inside.map(({ projectName, stages: places }) => ({ name: projectName, places })));
  const segments = listPlaces(
    stages
      .filter(({ id }) => chosenStages.includes(id))
      .map(({ name, segments: places }) => ({ name, places: places ?? [] })),
  );
  const groups = [
    {
      key: 'projects',
      name: '项目',
      options: projects.map(({ projectName }) => ({ value: projectName, name: projectName })),
    },
    { key: 'stages', name: '分期', options: toOptions(stages) },
    { key: 'segments', name: '标段', options: toOptions(segments) },
  ];
  return groups.filter(({ options }) => options.length > 0);
};

/** Choosing other projects or stages drops what was chosen within the old ones. */
const NARROWER: Choices = { projects: ['stages', 'segments'], stages: ['segments'] };

export const flipChoice = (chosen: Choices, key: string, value: Id): Choices => {
  const values = chosen[key] ?? [];
  const flipped = values.includes(value) ? values.filter(known => known !== value) : [...values, value];
  const dropped = (NARROWER[key] ?? []).map(narrower => [narrower, []]);
  return { ...chosen, [key]: flipped, ...Object.fromEntries(dropped) };
};

/** Names what was chosen; places that were narrowed down only by the narrower ones. */
export const describeChoices = (groups: ChoiceGroup[], chosen: Choices): string | undefined => {
  const used = groups
    .map(({ key, options }) => ({
      key,
      options: options.filter(({ value }) => chosen[key]?.includes(value)),
    }))
    .filter(({ options }) => options.length > 0);
  const texts = used
    .filter(({ key }) => !used.some(other => NARROWER[key]?.includes(other.key)))
    .map(({ options }) => options.map(({ name }) => name).join('、'));
  return texts.join(' ') || undefined;
};
