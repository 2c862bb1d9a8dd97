import type { Reducer } from 'redux';
import type { Page } from '@/core/storage';

export type PageLoaders = Record<string, () => Page>;

/**
 * What a feature hands to the app: its pages by route name, its slices and its section views. Pages and views are
 * named by functions, so that their code runs when they are opened and not at the start.
 */
export interface FeaturePackage {
  pages?: PageLoaders;
  reducers?: Record<string, Reducer>;
  views?: PageLoaders;
  /** What goes on behind its pages, from the moment in which its code is there. */
  begin?(): void;
}

/** A later page of the same name replaces an earlier one. */
export const collectPages = (packages: FeaturePackage[], kind: 'pages' | 'views'): PageLoaders =>
  Object.assign({}, ...packages.map(feature => feature[kind]));
