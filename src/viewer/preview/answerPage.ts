import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import {
  type AttributeGroup,
  type BridgeMessage,
  type DrawingView,
  type MenuData,
  parseData,
} from '../bridge/BridgeMessage';
import { type ViewerPage, viewerCommands } from '../bridge/viewerCommands';
import { type AttributePlace, showAttributes } from './showAttributes';
import { showMeasureGuideView } from './showMeasureGuideView';

/** What answers the page of a model: a single file, or the joined models of a building. */
export interface ModelHost extends AttributePlace {
  page: ViewerPage | null;
  /** Where the page came from; a drawing view of a downloaded model lies there too. */
  address: string;
  builder: { showTree(): void; showAll(): void; cancelClickRoom(): void };
  /** Of a joined model the element that the page selected last. */
  elementId?: string;
  versionIndex?: Id;
  xdata?: string;
  navigation?: Navigation;
  modelDrawingPage?: RouteName;
  /** The member file that a drawing view belongs to. */
  findDrawingFile?(viewId: Id): Id;
  getExtraProperties?(menuData: string): AttributeGroup[] | undefined;
}

const openMenu = (text: string, host: ModelHost) => {
  const menu = parseData<MenuData>(text);
  if (menu?.action === 'Tree') host.builder.showTree();
  if (menu?.action === 'ShowAll') host.builder.showAll();
  if (menu?.action !== 'Attribute') return;
  const { data } = menu;
  const selection = host.integrateId && data ? { ...data, elementId: host.elementId } : data;
  showAttributes(selection, host, host.getExtraProperties?.(text));
};

const openDrawing = (text: string, host: ModelHost) => {
  const { navigation, modelDrawingPage, address, findDrawingFile } = host;
  const { containerId, fileId: modelFile, versionIndex, integrateId } = host;
  const drawing = parseData<DrawingView>(text);
  if (!drawing || !modelDrawingPage) return;
  const fileId = findDrawingFile?.(drawing.viewId) ?? '';
  const model = { containerId, fileId: modelFile, versionIndex, integrateId };
  storage.pushNext(navigation, modelDrawingPage, { ...drawing, fileId, offlineUrl: address, model });
};

/** Does what the page of a model asks for. Messages about records are for the screen around it. */
export const answerPage = (message: BridgeMessage, host: ModelHost): void => {
  const { page, builder, xdata } = host;
  switch (message.action) {
    case 'onMenuClick':
      return openMenu(message.data, host);
    case 'showModelDrawing':
      return openDrawing(message.data, host);
    case 'cancelClickRoom':
      return builder.cancelClickRoom();
    case 'getMoreMenuConfig':
      return page?.inject(viewerCommands.configMoreMenu(storage.getModelPreviewSetting()));
    case 'showMeasureGuideView':
      return showMeasureGuideView(page, message.data);
    case 'loadMarkup': {
      const command = viewerCommands.loadMarkup(xdata);
      if (command) page?.inject(command);
    }
  }
};
