import type { Navigation } from '@/core/Navigation';
import type { Id } from '@/core/types';
import type { AttributeGroup } from '../bridge/BridgeMessage';
import type { ViewerPage } from '../bridge/viewerCommands';
import type { ViewedModel } from './fetchViewToken';

export const PREVIEW_TYPES = {
  MODEL: 'model',
  /** One drawing view inside a model. */
  MODEL_DRAWING: 'model_drawing',
  DRAWING: 'drawing',
  /** A model or drawing opened for a record, which may be drawn and picked on it. */
  RELEVANT_MODEL: 'relevant_model',
  RELEVANT_DRAWING: 'relevant_drawing',
  /** The joined models of a building. */
  INTEGRATION: 'integration',
  DOC: 'doc',
  PDF: 'pdf',
  WORD: 'word',
} as const;

export type PreviewType = (typeof PREVIEW_TYPES)[keyof typeof PREVIEW_TYPES];

/** The project's floor of a record, and the model's floor that it is. */
interface SelectedFloor {
  id?: Id;
  modelFloorId?: Id;
}

/** What a screen hands to `PreviewComponent`. */
export interface PreviewRequest {
  type: PreviewType;
  fileName?: string;
  containerId?: Id;
  fileId?: Id;
  versionIndex?: Id;
  /** Where the store keeps documents of this kind. */
  baseUrl?: string;
  integrateId?: string;
  /** The building of joined models. */
  sourceId?: Id;
  buildingName?: string;
  /** The view point of a markup, as a text. */
  xdata?: string;
  /** Whether a touch may pick a point for a new record. */
  processTouch?: boolean;
  selectedFloor?: SelectedFloor;
  /** One drawing view of a model: with a token online, else at the address of the model's page. */
  viewToken?: string;
  viewId?: number;
  offlineUrl?: string;
  /** In which the drawing view lies. */
  model?: ViewedModel;
  /** The page that shows a drawing view of the model. */
  modelDrawingPage?: RouteName;
  navigation?: Navigation;
  /** More groups for an element's attributes, by the text of the tapped menu. */
  getExtraProperties?(menuData: string): AttributeGroup[] | undefined;
  /** Every text that the page posts, after the viewer has acted on it. */
  onMessage?(text: string): void;
  loadError?(reason: string): void;
  onLoadFileMeta?(fileMeta: { fileName?: string } | undefined): void;
}

/** The joined models of a building. */
export type IntegratedModel = Pick<
  PreviewRequest,
  'containerId' | 'integrateId' | 'sourceId' | 'buildingName'
>;

/** What the dispatcher hands to the view of a type. */
export interface ViewProps {
  request: PreviewRequest;
  /** Told of the page that takes commands, and of its end. */
  onPage(page: ViewerPage | null): void;
}
