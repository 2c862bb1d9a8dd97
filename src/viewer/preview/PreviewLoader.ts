import type { ViewerPage } from '../bridge/viewerCommands';
import type { PreviewRequest } from './PreviewRequest';

/** The page that shows a file, and the script to run in it once it has loaded. */
export interface PreviewSource {
  source?: { uri: string };
  injectedJS?: string;
  textZoom?: number;
  fileMeta?: { fileName?: string };
  /** A page that is already there takes it to show another model. */
  viewToken?: string;
  /** Why there is no page, in words for the user. */
  error?: string;
}

export interface PreviewLoader {
  loadSource(request: PreviewRequest): Promise<PreviewSource | undefined>;
  /** Each time the page has loaded. */
  onLoadEnd?(page: ViewerPage, xdata?: string): void;
  userAgent?: string;
}
