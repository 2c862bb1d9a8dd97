/*
 * Serves lookup entries by entity type and lets callers with the create right add new ones. Each
 * read goes through dictionary() with the call's scope, so the endpoints differ only in answering
 * whole props or the flat form.
 */
import { type DictEntry, dictionary, toFlat } from '../dictionaries';
import type { Fields } from '../records';
import { refuse } from '../refuse';
import { requireRight } from '../rights';
import type { Call, Router } from '../routing';

interface RelationFilter {
  entityPropType: string;
  relationEntityIds: (number | string)[];
}

/**
 * Values are compared as text, so an id of 5 in the filter matches '5' in the props. A missing
 * relationFilter answers all entries of the type, but a filter with no ids answers none.
 */
const entriesOf = ({ records, scope, query, body }: Call) => {
  const entityType = query.get('entityType') || refuse(400, '缺少参数：entityType');
  const entries = dictionary(records, scope, entityType);
  const filter = body.relationFilter as RelationFilter | undefined;
  if (!filter) return entries;
  const wanted = (filter.relationEntityIds ?? []).map(String);
  return entries.filter(({ props }) => wanted.includes(String(props[filter.entityPropType])));
};

export const dictionaryRoutes = ({ get, post }: Router): void => {
  post('/basis/masterData/basicData/query', call => entriesOf(call).map(({ id, props }) => ({ id, props })));
  post('/basis/masterData/basicData/flatJson/list', call => entriesOf(call).map(toFlat));
  post('/basis/masterData/basicData/flatJson/query', call => entriesOf(call).map(toFlat));
  post('/basis/masterData/basicData', ({ records, scope, query, body, caller }) => {
    requireRight(caller, 'Domvale_Materials_Facility_Dict', 'create');
    const entityType = query.get('entityType') || refuse(400, '缺少参数：entityType');
    const props: Fields = body.props ?? refuse(400, '缺少参数：props');
    if (!props.name && !props.category) refuse(400, '缺少参数：name');
    // The entry is stored under the call's scope, the same scope that the reads pass to
    // dictionary().
    const { id } = records.of<DictEntry>('dictionaries').insert({ entityType, props }, scope);
    return { id, props };
  });
  get('/basis/dicts/:code/items', ({ records, scope, params }) =>
    dictionary(records, scope, params.code).map(toFlat),
  );
};
