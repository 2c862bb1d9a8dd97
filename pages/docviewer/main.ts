import type { DocContent } from '../../server/documents/readContent';
import { make } from '../shared/dom';
import { followThumb } from '../shared/followThumb';
import { Notice } from '../shared/Notice';
import { Sheet } from '../shared/Sheet';

const root = document.getElementById('view') as HTMLElement;
const notice = new Notice(document.body);

const loadPicture = (address: string): Promise<HTMLImageElement> =>
  new Promise((resolve, reject) => {
    const picture = new Image();
    picture.onload = () => resolve(picture);
    picture.onerror = reject;
    picture.src = address;
  });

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
  frame.style.height = `${frame.offsetHeight}px`;
};

const open = async () => {
  notice.showLoading();
  try {
    const response = await fetch('content');
    const content: DocContent & { message?: string } = await response.json();
    if (!response.ok) return notice.showFailure(content.message ?? '加载文件失败', open);
    root.replaceChildren();
    if (content.kind === 'picture') await showPicture(content.address);
    else if (content.kind === 'text') root.append(make('div', 'text', content.text));
    else showPages(content.paragraphs);
    notice.hide();
  } catch (error) {
    console.error(error);
    notice.showFailure('加载文件失败，请检查网络后重试', open);
  }
};

open();
