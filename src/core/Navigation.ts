import type { NavigationAction } from '@react-navigation/native';

export type RouteParams = Record<string, unknown>;

/** What the app asks of a screen's navigation object. */
export interface Navigation {
  push(route: RouteName, params?: RouteParams): void;
  replace(route: RouteName, params?: RouteParams): void;
  goBack(): void;
  dispatch(action: NavigationAction): void;
  setParams(params: RouteParams): void;
  /** Title, header buttons and the like, while the page shows. */
  setOptions(options: object): void;
  isFocused(): boolean;
  /** The pages of the stack, the open one last. */
  getState?(): { key: string; routes: { key: string; name: string }[] };
  addListener(event: string, listener: () => void): () => void;
}

export interface RemoveActions {
  type: 'removeActions';
  fromIndex: number;
  count: number;
  currentDeep?: number;
  params?: RouteParams;
  key?: string;
}

/** Pops so many pages, or back to the first page of a route. */
export interface PopAction {
  type: 'POP';
  payload: { count: number | string; params?: RouteParams };
}
