import type { PopAction, RemoveActions, RouteParams } from '@/core/Navigation';

interface Route {
  key: string;
  name: string;
  params?: object;
  state?: unknown;
}

export interface StackState {
  key: string;
  index: number;
  routes: Route[];
}

/** A pop back to a named page becomes a pop of so many pages; an unknown name leads to the bottom page. */
export const countPop = (state: StackState, count: number | string): number => {
  if (typeof count === 'number') return count;
  const top = state.routes.length - 1;
  const position = state.routes.findIndex(route => route.name === count);
  return position < 0 ? top + 1 : Math.max(top - position, 0) || 1;
};

/** Cuts pages out of the stack; the rest keep their keys, so they are not created again. */
export const removeRoutes = <State extends StackState>(state: State, action: RemoveActions): State => {
  if (action.key && action.key !== state.key) return state;
  const { routes } = state;
  const { currentDeep = 0, fromIndex, count } = action;
  const start = currentDeep > 0 && currentDeep < routes.length ? routes.length + 1 - currentDeep : fromIndex;
  const remaining = routes.filter((_, index) => index < start || index >= start + count);
  const renumbered = remaining.map((route, index) => ({
    ...route,
    params: { ...route.params, deep: index + 1 } as RouteParams,
  }));
  return { ...state, routes: renumbered, index: renumbered.length - 1 };
};

export const isPop = (action: { type: string }): action is PopAction => action.type === 'POP';
export const isRemoveActions = (action: { type: string }): action is RemoveActions =>
  action.type === 'removeActions';
