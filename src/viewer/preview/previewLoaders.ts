/*
 * Maps each type of preview to the loader that finds its page. A loader first asks the server for
 * a token, code or signed address, then returns the page's address with the script to run in it,
 * or undefined if the server gave nothing. Saved markups go in with the PDF's script, but for Word
 * files only after the page has loaded.
 */
import { askTwice } from '@/core/askTwice';
import { BASE_UPLOAD_URL, BIZ_URL } from '@/core/config';
import { getSignedURL, getViewCode } from '@/services/documents/docsRootService';
import { toJSON } from '@/ui/webPage/pageBridge';
import { toViewId } from '../bridge/viewerCommands';
import { viewerPageLoader } from '../bridge/viewerPageLoader';
import { fetchViewToken } from './fetchViewToken';
import { drawingLoader, modelLoader } from './fileLoaders';
import { fitOfficePage, markOffice, markPdf } from './markupScripts';
import type { PreviewLoader } from './PreviewLoader';
import type { PreviewType } from './PreviewRequest';

/** The joined models of a building are only on the server. */
const integrationLoader: PreviewLoader = {
  async loadSource({ containerId = '', integrateId = '' }) {
    const viewToken = await fetchViewToken({ containerId, integrateId });
    if (!viewToken) return undefined;
    return {
      source: await viewerPageLoader.getPreviewSource(),
      injectedJS: viewerPageLoader.getLoaderInjectedJS({ viewToken, rewriteTouch: false }),
      viewToken,
    };
  },
};

/** A drawing view lies in the model that it was opened from. */
const modelDrawingLoader: PreviewLoader = {
  async loadSource({ viewToken, viewId, fileId = '', offlineUrl = '' }) {
    // The token decides alone: with one the page comes from the viewer's own source, without one
    // `offlineUrl` is opened as it is.
    const env = viewToken ? 'online' : 'offline';
    const prelude = viewerPageLoader.getLoaderInjectedJS({ viewToken, env });
    // The second assignment runs after the prelude, so the page finds the view and the file beside
    // the general settings.
    return {
      source: viewToken ? await viewerPageLoader.getPreviewSource() : { uri: offlineUrl },
      injectedJS: `${prelude}\nObject.assign(window, ${toJSON({ viewId: toViewId(viewId), fileId: String(fileId) })});`,
    };
  },
};

const docLoader: PreviewLoader = {
  async loadSource({ containerId = '', fileId = '' }) {
    // A failed request ends like a missing code, in undefined. The PDF and Word loaders let the
    // failure through to the caller.
    const code = await askTwice(() => getViewCode(containerId, fileId)).catch(() => null);
    if (!code) return undefined;
    return { source: { uri: `${BASE_UPLOAD_URL}/viewing/viewCodes/${encodeURIComponent(code)}/view` } };
  },
};

const pdfLoader: PreviewLoader = {
  async loadSource({ containerId = '', fileId = '', xdata }) {
    const address = await askTwice(() => getSignedURL(containerId, fileId));
    if (!address) return undefined;
    // The address is encoded as a whole, so that a `?` or `&` in it doesn't end the `file`
    // parameter early.
    const uri = `${BIZ_URL}/ext/pdfviewer/web/viewer.html?file=${encodeURIComponent(address)}`;
    return { source: { uri }, injectedJS: markPdf(xdata) };
  },
};

const wordLoader: PreviewLoader = {
  async loadSource({ containerId = '', fileId = '', xdata }) {
    const code = await askTwice(() => getViewCode(containerId, fileId));
    if (!code) return undefined;
    const uri = `${BIZ_URL}/proxyStrova/viewing/viewCodes/${encodeURIComponent(code)}/view`;
    // With larger letters the lines would break elsewhere than where somebody has drawn on them.
    return { source: { uri }, injectedJS: fitOfficePage, textZoom: xdata ? 100 : undefined };
  },
  // Runs after `fitOfficePage` was handed over, whose zoom the markup waits for. Without a
  // drawable markup the injected text is empty.
  onLoadEnd: (page, xdata) => page.inject(markOffice(xdata)),
  // Phones would get a page without the places that markups stand at.
  userAgent:
    'Mozilla/5.0 (Windows NT 6.1; WOW64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/67.0.3396.99 Safari/537.36',
};

/**
 * The record type demands an entry for each preview type, so a new type doesn't compile until it
 * has a loader.
 */
export const previewLoaders: Record<PreviewType, PreviewLoader> = {
  model: modelLoader,
  model_drawing: modelDrawingLoader,
  relevant_model: modelLoader,
  drawing: drawingLoader,
  relevant_drawing: drawingLoader,
  integration: integrationLoader,
  doc: docLoader,
  pdf: pdfLoader,
  word: wordLoader,
};
