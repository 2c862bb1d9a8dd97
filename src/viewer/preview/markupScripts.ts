/*
 * Builds the JavaScript texts that a web view runs inside a document page to lay a saved drawing
 * over it. The saved text passes through `readMarkup`, becomes data at the head of a script, and
 * is followed by the shared helpers and then by the steps for PDF or office pages. In the page the
 * drawing is parsed, stripped to its shapes, put into the scrolled layer at the saved offset and
 * scrolled into view. A change of the scroller's width brings it back only if it was in view at
 * the last scroll. The office steps also wait for the zoom that `fitOfficePage` sets.
 */
import { toJSON } from '@/ui/webPage/pageBridge';
import { parseData } from '../bridge/BridgeMessage';

/** What was drawn on a page, and where the page stood then. */
interface Markup {
  /**
   * Text of an SVG document. It is parsed as XML, so the root has to declare the SVG namespace, or
   * the script ends without drawing. The first child of the root is left out when the extent of
   * the drawing is measured; what counts as drawn starts at the second child.
   */
  svgHTML: string;
  /**
   * Offsets are in pixels of the scroller at the zoom of that time. The top of the drawing lay at
   * `scrollTop`, but never less than 10 from the top. Only the PDF steps use `scale`; the office
   * steps work out their factor from the width of the drawing.
   */
  pagePosition: { scale: number; scrollTop: number; scrollLeft: number };
}

/**
 * Turns saved text into a markup with real numbers, or into undefined when there is nothing that
 * could be drawn. Both kinds of page get their data through here, so the scripts need no checks of
 * their own for missing fields.
 */
const readMarkup = (xdata?: string): Markup | undefined => {
  const markup = parseData<Partial<Markup>>(xdata);
  // Without a saved position all three values are undefined, and the test of the scale below then
  // turns the markup down.
  const { scale, scrollTop, scrollLeft } = markup?.pagePosition ?? {};
  // A missing or unreadable scale becomes NaN, which is not greater than 0, so it fails like 0 or
  // a negative one. The text "1.5" passes and is handed on as the number 1.5. The PDF steps set
  // this value as the viewer's zoom, so it has to be positive.
  const isWhole = typeof markup?.svgHTML === 'string' && Number(scale) > 0;
  if (!isWhole) return undefined;
  // A scale is required, but offsets are not: a missing or unreadable one counts as 0, which puts
  // the drawing at the start of the document.
  const pagePosition = {
    scale: Number(scale),
    scrollTop: Number(scrollTop) || 0,
    scrollLeft: Number(scrollLeft) || 0,
  };
  // The result is built anew from the fields read here, so other entries of the saved text don't
  // reach the page.
  return { svgHTML: String(markup.svgHTML), pagePosition };
};

/**
 * These run in pages of the server, so they are texts, in words that old web views know.
 * Pages stand one below the other, the first 10 from the top; their gaps don't grow with the zoom.
 */
export const PAGE_TOOLS = `
function lengthOf(page, name) { return parseInt(page.style[name], 10) || page[name === 'width' ? 'clientWidth' : 'clientHeight']; }
function numberOf(value) { return parseFloat(value) || 0; }
function waitFor(find, ms, act) {
  var found = find();
  if (found) act(found); else setTimeout(function () { waitFor(find, ms, act); }, ms);
}
function mapScroll(saved, savedPage, page, gap) {
  var above = 0;
  while (above < 9998 && saved - savedPage * (above + 1) - 10 - above * gap >= 0) above += 1;
  if (above === 0) return { top: ((saved - 10) / savedPage) * page + 10, divider: page + 10 - saved };
  var rest = saved - savedPage * above - 10 - (above - 1) * gap;
  if (rest <= gap) return { top: page * above + 10 + gap * (above - 1) + rest, divider: rest };
  var share = (rest - gap) / savedPage;
  return { top: page * (above + share) + 10 + gap * above, divider: page * (1 - share) };
}`;

/**
 * Somebody else has drawn it: only shapes are kept, with what shapes them. Anything more could run in the name of the
 * page's server, or load an address from the phone of everybody who looks.
 */
const DRAWING_TOOLS = `
var wasSeen = true;
var SHAPES = { rect: ['x', 'y', 'width', 'height'], line: ['x1', 'y1', 'x2', 'y2'],
  ellipse: ['cx', 'cy', 'rx', 'ry'], text: ['x', 'y'] };
var KEPT = /^(svg|g|defs|marker|path|rect|line|ellipse|circle|text|tspan|polyline|polygon)$/;
var FORM = /^(id|[xyrd]|[xy][12]|[cdr][xy]|ref[XY]|width|height|points|transform|viewBox|preserveAspectRatio|orient|marker(Width|Height|Units))$/;
var LOOK = /^(fill|stroke|opacity|color|font|text-anchor|dominant-baseline|marker-(start|mid|end)$)/;
function isOwn(value) { return !/\\\\|url\\((?!["']?#)/i.test(value); }
function cleanStyle(shape) {
  var look = Array.from(shape.style).map(function (name) { return [name, shape.style.getPropertyValue(name)]; });
  shape.removeAttribute('style');
  look.forEach(function (one) { if (LOOK.test(one[0]) && isOwn(one[1])) shape.style.setProperty(one[0], one[1]); });
}
function cleanShape(shape) {
  if (shape.namespaceURI !== 'http://www.w3.org/2000/svg' || !KEPT.test(shape.localName)) return shape.remove();
  Array.from(shape.attributes).forEach(function (attribute) {
    var name = attribute.name, isKept = (FORM.test(name) || LOOK.test(name)) && isOwn(attribute.value);
    if (!isKept && name !== 'style') shape.removeAttributeNode(attribute);
  });
  cleanStyle(shape);
}
function parseDrawing() {
  var drawing = new DOMParser().parseFromString(markup.svgHTML, 'image/svg+xml').documentElement;
  if (drawing.namespaceURI !== 'http://www.w3.org/2000/svg' || drawing.localName !== 'svg') return null;
  [drawing].concat(Array.from(drawing.querySelectorAll('*'))).forEach(cleanShape);
  drawing.style.position = 'absolute';
  drawing.style.zIndex = '1';
  drawing.style.pointerEvents = 'none';
  drawing.style.overflow = 'visible';
  return drawing;
}
function sizeOf(drawing, name) { return numberOf(drawing.getAttribute(name)); }
function boxOf(drawing) {
  var boxes = Array.from(drawing.children).slice(1).map(function (shape) { return shape.getBoundingClientRect(); });
  boxes = boxes.filter(function (box) { return box.width + box.height > 0; });
  if (!boxes.length) return drawing.getBoundingClientRect();
  function most(pick, edge) { return pick.apply(null, boxes.map(function (box) { return box[edge]; })); }
  return { left: most(Math.min, 'left'), top: most(Math.min, 'top'), right: most(Math.max, 'right'), bottom: most(Math.max, 'bottom') };
}
function isSeen(drawing, scroller) {
  var box = boxOf(drawing), view = scroller.getBoundingClientRect();
  return box.top < view.bottom && box.bottom > view.top && box.left < view.right && box.right > view.left;
}
function bringIntoView(drawing, scroller) {
  var box = boxOf(drawing), view = scroller.getBoundingClientRect(), zoom = view.width / scroller.offsetWidth;
  function wayTo(start, end) { return Math.min(Math.max(box[end] + 20 - view[end], 0), box[start] - 20 - view[start]) / zoom; }
  scroller.scrollLeft += wayTo('left', 'right');
  scroller.scrollTop += wayTo('top', 'bottom');
}
function whenTurned(scroller, act) {
  var width = scroller.clientWidth;
  window.addEventListener('resize', function () {
    if (!scroller.clientWidth || scroller.clientWidth === width) return;
    width = scroller.clientWidth;
    act();
  });
}
function topOf(shape) {
  function at(name) { return numberOf(shape.getAttribute(name)); }
  if (shape.localName === 'line') return Math.min(at('y1'), at('y2'));
  return shape.localName === 'ellipse' ? at('cy') - at('ry') : at('y');
}
function highestEdge(drawing) {
  var edges = Array.from(drawing.children).slice(1).map(topOf);
  return edges.length ? Math.max(Math.min.apply(null, edges), 0) : 0;
}
function scaleShapes(drawing, scale, withStrokes) {
  Array.from(drawing.children).forEach(function (shape) {
    if (withStrokes && shape.style.strokeWidth) shape.style.strokeWidth = numberOf(shape.style.strokeWidth) * scale;
    if (shape.localName === 'text')
      shape.style.fontSize = (numberOf(shape.style.fontSize || shape.getAttribute('font-size')) || 16) * scale + 'px';
    (SHAPES[shape.localName] || []).forEach(function (name) {
      if (shape.hasAttribute(name)) shape.setAttribute(name, numberOf(shape.getAttribute(name)) * scale);
    });
  });
}
function align(drawing, page) { drawing.style.left = page.clientLeft + page.offsetLeft + 'px'; }
function place(drawing, page, top, width, height) {
  align(drawing, page);
  drawing.style.top = top + 'px';
  drawing.setAttribute('width', width);
  drawing.setAttribute('height', height);
}`;

/**
 * The zoom and place of the first drawing are those it was saved at: from there on it keeps to its page. It was drawn
 * beside the left edge of the first page. Pages of other widths had a common middle then, or, where they were too wide
 * for the window, a common edge. How wide that was is not saved: `desk` is a usual one, or less where it was scrolled.
 */
const PDF_SCRIPT = `
var app, current, spot, desk, shrunk = 1;
var layer = document.getElementById('viewer'), scroller = document.getElementById('viewerContainer');
function firstPage() { return document.querySelector('.page'); }
function hideTools() {
  var tools = document.getElementById('toolbarViewerMiddle');
  if (tools) tools.style.display = 'none';
}
function show(top, scale) {
  var drawing = parseDrawing();
  place(drawing, firstPage(), top, sizeOf(drawing, 'width') * scale, sizeOf(drawing, 'height') * scale);
  if (scale !== 1) scaleShapes(drawing, scale, true);
  if (current) current.remove();
  current = drawing;
  layer.appendChild(drawing);
}
function edgeOf(page) { return page.offsetTop + page.clientTop; }
function findSpot(top) {
  var page = firstPage(), width = page.clientWidth, edge = boxOf(current).top;
  document.querySelectorAll('.page').forEach(function (one) {
    if (one.getBoundingClientRect().top <= edge) page = one;
  });
  return { page: page, share: (top - edgeOf(page)) / page.clientHeight, width: width };
}
function redraw() {
  var page = spot.page, width = firstPage().clientWidth, zoom = width / spot.width, reach = desk * zoom;
  show(edgeOf(page) + spot.share * page.clientHeight, zoom);
  current.style.left = page.offsetLeft + (Math.min(page.clientWidth, reach) - Math.min(width, reach)) / 2 + 'px';
}
function fit() {
  app.pdfViewer.currentScale /= shrunk;
  var box = boxOf(current);
  shrunk = Math.min(1, (scroller.clientWidth - 40) / (box.right - box.left), (scroller.clientHeight - 40) / (box.bottom - box.top));
  app.pdfViewer.currentScale *= shrunk;
}
function bringBack() {
  fit();
  bringIntoView(current, scroller);
}
function begin() {
  var top = Math.max(position.scrollTop, 10);
  app.pdfViewer.currentScale = position.scale;
  desk = Math.min(1600, scroller.scrollWidth - position.scrollLeft);
  scroller.scrollTop = position.scrollTop;
  scroller.scrollLeft = position.scrollLeft;
  show(top, 1);
  spot = findSpot(top);
  redraw();
  app.eventBus.on('scalechanging', redraw);
  app.eventBus.on('pagerendered', redraw);
  bringBack();
  scroller.addEventListener('scroll', function () { wasSeen = isSeen(current, scroller); });
  whenTurned(scroller, function () { redraw(); if (wasSeen) bringBack(); });
}
waitFor(function () { hideTools(); return window.PDFViewerApplication && firstPage(); }, 100, function () {
  setTimeout(function () {
    app = window.PDFViewerApplication;
    hideTools();
    if (app.pdfViewer.pageViewsReady === false) app.pdfViewer.pagesPromise.then(begin); else begin();
  }, 1500);
});`;

/**
 * The drawing is one pixel narrower than its page, hence `savedWidth + 1` in the scale. Gaps of 20
 * between pages keep their size, so `mapScroll` scales only the page parts of the offset. With a
 * saved width of 600 and a page of now 900 by 1500, the old page height is 1000; an offset of 1510
 * is 480 into the second page and becomes 1500 * 1.48 + 10 + 20 = 2250. Where the highest shape
 * starts beyond the next gap, that gap was scaled along with the drawing, and `20 * (1 - scale)`
 * takes the surplus back.
 */
const OFFICE_SCRIPT = `
function findFitted() {
  var page = document.getElementById('MainApp');
  return (!page || page.style.zoom) && document.querySelector('.WACPageBorder');
}
waitFor(findFitted, 50, function (frame) {
  var scroller = document.getElementById('WACContainer'), layer = document.getElementById('WACScroller');
  var drawing = parseDrawing(), width = lengthOf(frame, 'width'), height = lengthOf(frame, 'height');
  var savedWidth = sizeOf(drawing, 'width'), scale = width / (savedWidth + 1);
  // A drawing can be a pixel narrower than its page; taken for another zoom, it would lie a line too low at the end.
  var isSame = Math.abs(width - savedWidth) < 2;
  var spot = mapScroll(position.scrollTop, isSame ? height : (savedWidth * height) / width, height, 20);
  var isBelow = highestEdge(drawing) * scale < spot.divider && position.scrollTop > 10;
  scroller.scrollTop = spot.top;
  scroller.scrollLeft = position.scrollLeft * scale;
  var top = Math.max(spot.top + (isBelow ? 0 : 20 * (1 - scale)), 10);
  place(drawing, layer.firstElementChild, top, width - 1, sizeOf(drawing, 'height') * scale + 'px');
  if (width !== savedWidth) scaleShapes(drawing, scale, false);
  layer.appendChild(drawing);
  bringIntoView(drawing, scroller);
  scroller.addEventListener('scroll', function () { wasSeen = isSeen(drawing, scroller); });
  whenTurned(scroller, function () {
    align(drawing, layer.firstElementChild);
    if (wasSeen) bringIntoView(drawing, scroller);
  });
});`;

/**
 * Frames the steps for one kind of page and returns a function from the saved text to the finished
 * script. The order of the parts matters: the data comes first because `parseDrawing` reads
 * `markup`, and the tools come before the first call because the patterns in them are variables,
 * which get their values only when their lines have run. The steps come last and may use
 * everything above them.
 */
const overlayScript =
  (script: string) =>
  (xdata?: string): string => {
    const markup = readMarkup(xdata);
    // An empty script does nothing in the page, so callers can inject the result without asking
    // whether there was a markup.
    if (!markup) return '';
    // `position` is a second name for the same object; the steps for both kinds of page read their
    // offsets from it.
    const data = `var markup = ${toJSON(markup)}, position = markup.pagePosition;`;
    // The function keeps the names out of the page's globals and makes the early return possible.
    // That return also spares the steps a null test, as they parse the same text again. The PDF
    // steps do so at each redraw, so factors don't pile up: a page 800 wide at first and 1200 now
    // gives 1.5, and a rectangle of 200 becomes 300, however many zooms lay between. The place is
    // kept as a share of the page height, so 0.48 of a page 1500 high is 720 below its edge.
    return `(function () {${data}${PAGE_TOOLS}${DRAWING_TOOLS}
if (!parseDrawing()) return;${script}\n})();`;
  };

/** Lays a saved markup over a PDF file, and keeps it in place when the reader zooms. */
export const markPdf = overlayScript(PDF_SCRIPT);

/** The same for an office file. */
export const markOffice = overlayScript(OFFICE_SCRIPT);

/** Fits the office page, made for large screens, to the phone. The screen of a turned iPhone keeps its upright width. */
export const fitOfficePage = `(function () {${PAGE_TOOLS}
waitFor(function () { return document.getElementById('MainApp'); }, 100, function (page) {
  function fit() {
    var screenWidth = Math[innerWidth > innerHeight ? 'max' : 'min'](screen.width, screen.height);
    page.style.zoom = Math.min((Math.min(screenWidth, innerWidth) - 20) / 605, 1);
  }
  fit();
  window.addEventListener('resize', fit);
});
waitFor(function () { return document.getElementById('WACSurface'); }, 100, function (surface) {
  surface.style.display = 'none';
});
})();`;
