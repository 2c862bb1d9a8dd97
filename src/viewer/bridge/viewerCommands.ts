import type { Id } from '@/core/types';
import { type HostedPage, toJSON } from '@/ui/webPage/pageBridge';
import { type DrawingPosition, type MarkerInfo, parseData } from './BridgeMessage';

/** The web view of a preview. */
export type ViewerPage = HostedPage;

export type FilterCondition =
  { levelName: string } | { categoryId: string } | { specialty: string } | { systemType: string };

export interface SceneCondition {
  sceneId: string;
}

/** A text in single quotes that stays one literal whatever it holds. */
const quote = (text: string) => `'${toJSON(text).slice(1, -1).replaceAll("'", "\\'")}'`;

const command = (name: string, ...args: string[]) => `javascript:AppJSBridge.${name}(${args.join(',')});`;

/** The page knows its drawing views by numbers; servers also write them as texts. */
export const toViewId = (id?: Id): Id | undefined => (Number.isNaN(Number(id)) ? id : Number(id));

/** The commands that a viewer page takes, as texts to inject. */
export const viewerCommands = {
  hideAll: () => command('filterByConditions', quote('FILTER_ACTION_HIDE_ALL')),
  showAll: () => command('filterByConditions', quote('FILTER_ACTION_SHOW_ALL')),
  /** Shows all but what meets one of the conditions. */
  showAllExcept: (conditions: FilterCondition[]) =>
    command('filterByConditions', quote('FILTER_ACTION_SHOW_ALL_WITH_CONDITION'), toJSON(conditions)),
  /** Shows these files of an integrated model only. */
  showFiles: (scenes: SceneCondition[]) =>
    command('filterByConditions', quote('FILTER_ACTION_SHOW_BY_FILE_CONDITIONS'), toJSON(scenes)),
  locateToArea: (area: object) => command('locateToArea', toJSON(area)),
  leaveArea: (pick: object) => command('locateToArea', toJSON(pick), 'false'),
  showModelDrawing: (name: string, viewId: Id) =>
    command('showModelDrawing', quote(name), toJSON(toViewId(viewId))),
  reload: (viewToken: string) => command('reload', quote(viewToken)),
  /** "#aaaaaa" without elements gives the whole model its own colours back. */
  setElementsColor: (colorValue: string, elementIds: string[]) =>
    command('setElementsColor', quote(toJSON({ colorValue, elementIds }))),
  /** Every record is drawn at its `drawingPositionX`, `…Y` and `…Z`, in its `color`. */
  loadCircleItems: (records: object[]) => command('loadCircleItems', quote(toJSON(records))),
  /** The page answers with "getPosition". */
  getSelectedComponent: () => command('getSelectedComponent'),
  /** An element of a model, or a position on a drawing. */
  showSelectedComponent: (pick: { elementId?: Id; markerInfo?: MarkerInfo } & DrawingPosition) =>
    command('showSelectedComponent', quote(toJSON(pick))),
  showMeasureSVG: () => command('showMeasureSVG', 'true'),
  /** Which tools the page offers; without a setting it keeps its own. Earlier apps stored it as a text. */
  configMoreMenu: (stored: unknown) => {
    const setting = typeof stored === 'string' ? parseData(stored) : stored;
    return command('configMoreMenu', ...(setting == null ? [] : [toJSON(setting)]));
  },
  /** A markup's view point as a value; nothing when the text holds none. */
  loadMarkup: (xdata?: string) => {
    const markup = parseData(xdata);
    return markup === undefined ? undefined : command('loadMarkup', toJSON(markup));
  },
  /** Drawings take the view point as a text. */
  loadDrawingMarkup: (xdata?: string) => command('loadMarkup', ...(xdata ? [toJSON(xdata)] : [])),
};
