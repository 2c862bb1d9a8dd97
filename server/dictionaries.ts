import type { Fields, Records, Scope, Stored } from './records';

/** One entry of the tenant's master data: a dictionary item, a material, a category. */
export interface DictEntry {
  entityType: string;
  props: Fields;
}

export const dictionary = (records: Records, scope: Scope, entityType: string): Stored<DictEntry>[] =>
  records
    .of<DictEntry>('dictionaries')
    .list({ tenantId: scope.tenantId })
    .filter(entry => entry.entityType === entityType);

/** The entry's own fields beside its id. */
export const toFlat = ({ id, props }: Stored<DictEntry>): Fields => ({ id, ...props });
