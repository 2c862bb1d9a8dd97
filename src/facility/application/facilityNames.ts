/*
 * Reads the dictionary of material and equipment names and adds to it. The server gives categories
 * as a flat list linked by parentId; fetchNames and fetchCategories make two levels of it, a top
 * category and its direct children. saveName files a new name under one such child and uses an
 * Attempt, so that a repeated save finds the name stored before.
 */
import {
  type FacilityCategoryProps,
  type FacilityProps,
  getFacilities,
  getFacilityTypes,
  newFacility,
} from '@/api/facility';
import type { Id } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import type { Attempt, Sent } from '@/forms/Attempt';
import { requireNetwork } from '@/services/requireNetwork';
import type { FacilityNameEntry } from './FacilityNameEntry';

/** A category under which new names are filed. */
export interface FacilityCategory {
  id: Id;
  name: string;
  /** The name of its top category. */
  grandParent: string;
}

export interface CategoryTab {
  title: string;
  categories: FacilityCategory[];
}

interface Category {
  id: Id;
  props: FacilityCategoryProps;
}

/**
 * Goes one level down only; children of children are not included. A category without a parentId
 * is never a child.
 */
const childrenOf = (categories: Category[], { id }: Category): Category[] =>
  categories.filter(({ props }) => props.parentId != null && isSameId(props.parentId, id));

/**
 * An answer without data counts as no categories, so the callers return empty lists instead of
 * failing.
 */
const listCategories = async (): Promise<Category[]> => (await getFacilityTypes()).data ?? [];

/** The names under a top category and its children. */
export const fetchNames = async (grandParent: string): Promise<FacilityNameEntry[]> => {
  const categories = await listCategories();
  // For a category the server does not know, the result is empty and no names are asked for.
  const root = categories.find(({ props }) => props.category === grandParent);
  if (!root) return [];
  // The top category's own id is included, so names filed directly under it are found as well: a
  // root 1 with children 11 and 12 gives 11, 12 and 1.
  const ids = [...childrenOf(categories, root), root].map(({ id }) => id);
  const { data } = await getFacilities(ids);
  return (data ?? []).map(({ id, props }: { id: Id; props: FacilityProps }) => ({
    ...props,
    id,
    grandParent,
  }));
};

/** The top categories with their children. */
export const fetchCategories = async (): Promise<CategoryTab[]> => {
  // A top category has a name and no parentId. One without children still gets its tab, with an
  // empty list.
  const categories = await listCategories();
  return categories
    .filter(({ props }) => props.category && !props.parentId)
    .map(top => ({
      title: top.props.category,
      categories: childrenOf(categories, top).map(({ id, props }) => ({
        id,
        name: props.category,
        grandParent: top.props.category,
      })),
    }));
};

export interface NewName extends Record<'code' | 'name' | 'specification' | 'modelNum' | 'unit', string> {
  category?: FacilityCategory;
}

/** Adds a name to the dictionary. */
export const saveName = async (
  { category, ...texts }: NewName,
  attempt: Attempt,
): Promise<Sent<FacilityNameEntry>> => {
  await requireNetwork();
  const { grandParent = '', id: categoryId } = category ?? {};
  // The two fields differ in kind: category carries the name of the top category, categoryId the
  // id of the chosen one below it.
  const props = { ...texts, category: grandParent, categoryId };
  const { record, hasOldContent } = await attempt.send(
    { props },
    {
      create: (content, key) => newFacility(content.props, key),
      // Only the chosen category is searched, which is why the compared fields are the five texts
      // and not the category.
      listNewest: () => getFacilities([categoryId ?? 0]),
      own: [{ props: ['code', 'name', 'specification', 'modelNum', 'unit'] }],
      isAnonymous: true,
    },
  );
  if (!record?.id) throw new Error('新建材设,返回值为空');
  // What the server has stored is spread after what was typed and wins. If 吨 was saved by an
  // earlier try and 根 is typed now, the returned unit is 吨.
  return { record: { ...props, ...record.props, id: record.id, grandParent }, hasOldContent };
};
