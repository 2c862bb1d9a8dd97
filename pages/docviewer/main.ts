/*
 * Loads the description of one document and shows it by its kind: a picture on a sheet that zooms,
 * plain text, or paragraphs in a frame like a page. Errors are sorted on the way: `Unreadable`
 * blames the file itself and goes to `tellUnreadable`, while other errors offer to run `open`
 * again.
 */
import type { DocContent } from '../../server/documents/readContent';
import { make } from '../shared/dom';
import { followThumb } from '../shared/followThumb';
import { Notice } from '../shared/Notice';
import { Sheet } from '../shared/Sheet';
import { tellUnreadable } from '../shared/tellUnreadable';

const root = document.getElementById('view') as HTMLElement;
const notice = new Notice(document.body);

/** Says of the file itself that it can't be shown. */
class Unreadable extends Error {}

const loadPicture = async (address: string): Promise<HTMLImageElement> => {
  const picture = new Image();
  picture.src = address;
  try {
    // A rejection doesn't tell a lost connection from broken data, so the address is fetched once
    // more: an OK answer blames the picture, and a fetch that fails throws its own error.
    await picture.decode();
  } catch (error) {
    // A picture that comes and still doesn't show is broken.
    throw (await fetch(address)).ok ? new Unreadable() : error;
  }
  return picture;
};

const loadContent = async (): Promise<DocContent> => {
  const response = await fetch('content');
  // Read before the status is checked, since a refusal carries its `message` in the same JSON.
  const content = await response.json();
  if (response.ok) return content;
  // A 404 becomes `Unreadable`, a 502 an ordinary error that can be retried.
  throw response.status < 500 ? new Unreadable(content.message) : new Error(content.message);
};

const showPicture = async (address: string) => {
  const { naturalWidth: width, naturalHeight: height } = await loadPicture(address);
  const drawing = document.createElementNS('http://www.w3.org/2000/svg', 'svg');
  drawing.setAttribute('class', 'picture');
  const image = document.createElementNS('http://www.w3.org/2000/svg', 'image');
  for (const [name, value] of Object.entries({ href: address, width, height })) {
    image.setAttribute(name, String(value));
  }
  drawing.append(image);
  const sheet = new Sheet(root, drawing, { width, height }, () => undefined);
  followThumb(sheet.area, {
    onTap: () => undefined,
    onDoubleTap: (x, y) => sheet.zoom(2, x, y),
    onZoom: factor => sheet.zoom(1 / factor),
  });
};

/** The app fits the page to the phone, and lays markups over it, by these names. */
const showPages = (paragraphs: string[]) => {
  const frame = make('div', 'WACPageBorder');
  Object.assign(frame.style, { width: '585px', minHeight: '827px', height: 'auto' });
  frame.append(...paragraphs.map(text => make('p', '', text)));
  const [page, container, scroller] = ['MainApp', 'WACContainer', 'WACScroller'].map(id =>
    Object.assign(make('div'), { id }),
  );
  scroller.append(frame);
  container.append(scroller);
  page.append(container);
  page.style.height = '100%';
  root.append(page);
  // Measured once the frame is in the document, as a detached one has height 0. The automatic
  // height becomes a fixed one, from the minimum of 827 px upwards.
  frame.style.height = `${frame.offsetHeight}px`;
};

const show = (content: DocContent) => {
  root.replaceChildren();
  if (content.kind === 'picture') return showPicture(content.address);
  if (content.kind === 'text') return root.append(make('div', 'text', content.text));
  showPages(content.paragraphs);
};

const open = async () => {
  notice.showLoading();
  try {
    // `show` returns a promise for a picture; without the await its failure would miss this catch.
    await show(await loadContent());
    notice.hide();
  } catch (error) {
    console.error(error);
    if (error instanceof Unreadable) tellUnreadable(notice, error.message || undefined);
    else notice.showFailure('加载文件失败，请检查网络后重试', open);
  }
};

open();
