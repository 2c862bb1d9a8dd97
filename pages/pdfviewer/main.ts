import { AnnotationMode, GlobalWorkerOptions, getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs';
import { EventBus, LinkTarget, PDFLinkService, PDFViewer } from 'pdfjs-dist/legacy/web/pdf_viewer.mjs';
import { make, makeButton } from '../shared/dom';
import { icons } from '../shared/icons';
import { Notice } from '../shared/Notice';
import { tellUnreadable } from '../shared/tellUnreadable';
import { followPinch, type Spot } from './followPinch';

// The library draws nothing for web views before Chrome 76. The app then offers the file to other programs.
if (!('arrayBuffer' in Blob.prototype)) throw new Error('This web view is too old');

/** Served beside the page: they are too large to travel with each of its loads. */
const LIBRARY = new URL('../lib/', window.location.href).href;
GlobalWorkerOptions.workerSrc = new URL('worker.js', window.location.href).href;
/** The library asks for a module, which web views before Chrome 80 refuse; ours needs to be none. */
window.Worker = class extends Worker {
  constructor(address: string | URL) {
    super(address);
  }
};

const container = document.getElementById('viewerContainer') as HTMLDivElement;
const eventBus = new EventBus();
// A web page in place of the document would stand there under the document's name.
const linkService = new PDFLinkService({ eventBus, externalLinkTarget: LinkTarget.BLANK });
const pdfViewer = new PDFViewer({
  container,
  eventBus,
  linkService,
  imageResourcesPath: `${LIBRARY}web/images/`,
  // The library's own fields show any tick as a cross, and take words that nobody keeps.
  annotationMode: AnnotationMode.ENABLE,
});
linkService.setViewer(pdfViewer);
// The scripts that the app lays over the pages look for this name.
Object.assign(window, { PDFViewerApplication: { pdfViewer, eventBus } });

const notice = new Notice(document.body);
/** The library's names for files that can't be shown, however often they are asked for. */
const UNREADABLE = ['InvalidPDFException', 'PasswordException'];

const zoom = (scaleFactor: number) => {
  const scale = pdfViewer.currentScale * scaleFactor;
  // The library's own way ends at a tenth, where a plan of A0 is still wider than a phone.
  if (scale < 0.1) pdfViewer.currentScale = Math.max(scale, 0.05);
  else pdfViewer.updateScale({ scaleFactor, drawingDelay: 300 });
};

let room = 0;
/** Below the pages: a short one could not be moved up otherwise. */
const giveRoom = (height: number) => {
  room = Math.max(height, 0);
  (pdfViewer.viewer as HTMLElement).style.paddingBottom = `${room}px`;
};
/** What is out of sight is no longer needed. */
const trimRoom = () => {
  const { scrollTop, clientHeight, scrollHeight } = container;
  giveRoom(Math.min(room, scrollTop + clientHeight + room - scrollHeight));
};

/** Each step starts from the first scale and spot: the library rounds what it is given. */
const grab = (from: Spot) => {
  const pages = [...container.querySelectorAll('.page')];
  const page = pages.find(one => one.getBoundingClientRect().bottom > from.y) ?? pages[pages.length - 1];
  const { left, top, width, height, bottom } = page.getBoundingClientRect();
  // A plan that is pinched from below grows into the blank there, rather than out of sight.
  const share = from.y < bottom ? (from.y - top) / height : 0;
  const { currentScale } = pdfViewer;
  return (factor: number, to: Spot) => {
    zoom((currentScale * factor) / pdfViewer.currentScale);
    const now = page.getBoundingClientRect();
    giveRoom(container.clientHeight);
    container.scrollBy(
      now.left + ((from.x - left) / width) * now.width - to.x,
      now.top - top + share * (now.height - height) + from.y - to.y,
    );
    trimRoom();
  };
};

let lastWidth = container.clientWidth;
/** Whoever turns the phone sees the same part of each line, larger. */
const followWidth = () => {
  const { clientWidth } = container;
  // It has none while another page of the app lies over it.
  if (clientWidth === 0) return;
  if (lastWidth > 0) pdfViewer.currentScale *= clientWidth / lastWidth;
  lastWidth = clientWidth;
};

const addToolbar = () => {
  const bar = make('nav');
  bar.id = 'toolbarViewerMiddle';
  const place = make('output');
  const tellPlace = () => {
    place.textContent = `${pdfViewer.currentPageNumber} / ${pdfViewer.pagesCount}`;
  };
  eventBus.on('pagesinit', tellPlace);
  eventBus.on('pagechanging', tellPlace);
  bar.append(
    makeButton({ label: '缩小', icon: icons.minus }, () => zoom(0.8)),
    place,
    makeButton({ label: '放大', icon: icons.plus }, () => zoom(1.25)),
  );
  document.body.append(bar);
};

const FAILED = '加载文件失败，请检查网络后重试';

const open = async () => {
  notice.showLoading();
  try {
    const url = new URL(new URLSearchParams(window.location.search).get('file') ?? '', window.location.href);
    const load = getDocument({
      url: url.href,
      // Many Chinese files leave their fonts out.
      cMapUrl: `${LIBRARY}cmaps/`,
      standardFontDataUrl: `${LIBRARY}standard_fonts/`,
      // Scanned plans are often JPEG 2000.
      wasmUrl: `${LIBRARY}wasm/`,
      isEvalSupported: false,
    });
    load.onProgress = ({ loaded }: { loaded: number }) => notice.showProgress(loaded);
    const file = await load.promise;
    pdfViewer.setDocument(file);
    linkService.setDocument(file);
    notice.hide();
  } catch (error) {
    console.error(error);
    if (UNREADABLE.includes((error as Error).name)) return tellUnreadable(notice);
    notice.showFailure(FAILED, open);
  }
};

eventBus.on('pagesinit', () => {
  pdfViewer.currentScaleValue = 'page-width';
});
// From some servers each page comes when it is needed. What is lost on the way isn't asked for again.
eventBus.on('pagerendered', ({ source, error }: { source: { div: HTMLElement }; error?: unknown }) => {
  if (error) new Notice(source.div).showFailure(FAILED, () => window.location.reload());
});
followPinch(container, grab);
// Signs of notes often stand at the edge of the page, and the words beside them would be out of sight.
container.addEventListener('click', ({ target }) => {
  const note = (target as Element).closest('.popupTriggerArea')?.nextElementSibling;
  note?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
});
container.addEventListener('scroll', trimRoom);
window.addEventListener('resize', followWidth);
addToolbar();
open();
