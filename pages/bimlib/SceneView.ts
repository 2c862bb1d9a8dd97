import type { FilterCondition, SceneCondition } from '@/viewer/bridge/viewerCommands';

/** The texts with which the app narrows a model down. */
export type FilterAction =
  | 'FILTER_ACTION_HIDE_ALL'
  | 'FILTER_ACTION_SHOW_ALL'
  | 'FILTER_ACTION_SHOW_ALL_WITH_CONDITION'
  | 'FILTER_ACTION_SHOW_BY_FILE_CONDITIONS';

/** What shows a scene, with the app's commands under their own names; it takes those that mean something to it. */
export interface SceneView {
  filterByConditions?(action: FilterAction, conditions?: (FilterCondition & SceneCondition)[]): void;
  locateToArea?(area: object, isLocated?: boolean): void;
  showModelDrawing?(name: string, viewId: number): void;
  loadMarkup?(markup?: object | string): void;
  setElementsColor?(json: string): void;
  loadCircleItems?(json: string): void;
  getSelectedComponent?(): void;
  showSelectedComponent?(json: string): void;
  configMoreMenu?(setting?: Record<string, unknown>): void;
  showMeasureSVG?(isShown: boolean): void;
  /** Gives back what the view holds, before another scene takes its place. */
  dispose(): void;
}
