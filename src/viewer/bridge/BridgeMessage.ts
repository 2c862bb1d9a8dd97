import { readPageMessage } from '@/ui/webPage/pageBridge';

/** Where a record stands on a model: the view it was picked in, and the point. */
export interface MarkerInfo {
  position?: Record<string, unknown>;
  positionCoordinate?: { x: number; y: number; z: number };
}

/** A point of a drawing, in millimetres of the building. */
export interface DrawingPosition {
  drawingPositionX?: number;
  drawingPositionY?: number;
}

/** `data` of "getPosition"; an empty text when nothing is picked. */
export interface ElementPick extends DrawingPosition {
  env: 'online' | 'offline';
  /** What an offline page knows about the element. */
  data?: { name?: string; [field: string]: unknown };
  /** Of a model; a drawing tells the position. */
  elementId?: string;
  markerInfo?: MarkerInfo;
}

/** What "Attribute" in the page's menu was tapped for: an element, a room or space, or known attributes. */
export interface AttributeSelection {
  elementId?: string;
  id?: string;
  locateType?: 'room' | 'space';
  properties?: AttributeGroup[];
}

export interface AttributeGroup {
  group: string;
  items: { key: string; value: string; valueColor?: string }[] | null;
  expand?: boolean;
}

export type MenuData = { action: 'Attribute'; data?: AttributeSelection } | { action: 'Tree' | 'ShowAll' };

/** `data` of "showModelDrawing". */
export interface DrawingView {
  viewToken: string;
  name: string;
  viewId: number;
}

/** What the page reports to the app. Where `data` is a text it holds JSON of its own: read it with `parseData`. */
export type BridgeMessage =
  | {
      action:
        | 'invalidateToken'
        | 'loadDotsData'
        | 'cancelPosition'
        | 'loadMarkup'
        | 'cancelClickRoom'
        | 'getMoreMenuConfig'
        | 'onSceneChange';
      data?: unknown;
    }
  | { action: 'getPosition' | 'getPositionInfo' | 'onMenuClick' | 'showModelDrawing'; data: string }
  /** The page came, but the file can't be shown. */
  | { action: 'loadError'; data: string }
  | { action: 'onComponentsSelectionChanged'; data: { elementId?: string; fileId?: string } }
  | { action: 'showMeasureGuideView'; data: number | string };

/** The message in a text posted by the page; nothing when it is none. */
export const readMessage = readPageMessage as (text: string) => BridgeMessage | undefined;

/** The record in a message's `data`; nothing when the text holds none. */
export const parseData = <Data>(text: unknown): Data | undefined => {
  if (typeof text !== 'string' || !text) return undefined;
  try {
    return JSON.parse(text) ?? undefined;
  } catch {
    return undefined;
  }
};
