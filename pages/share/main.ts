/*
 * Lets the receiver of a shared link view and download its files. `load` asks for the content and
 * shows either a password form or a card per file; the form stores what was typed and calls `load`
 * again. Requests go through `ask`, which adds the link's token and that password, so those for
 * signed addresses carry it too.
 */
import type { SharedFile, SharePageContent } from '../../server/documents/shareRoutes';
import { make, makeButton } from '../shared/dom';
import { Notice } from '../shared/Notice';

const view = document.getElementById('view') as HTMLElement;
const notice = new Notice(document.body);
const token = new URLSearchParams(location.search).get('t') ?? '';
/** What the receiver has typed; nothing for a link that anybody may open. */
let password: string | null = null;

const ask = async <Answer>(path = ''): Promise<Answer> => {
  // Null means that nothing was typed and leaves the parameter out; a typed value is escaped by
  // `URLSearchParams`.
  const query = password === null ? '' : `?${new URLSearchParams({ password })}`;
  const response = await fetch(`/tolvex/doc/share/${encodeURIComponent(token)}${path}${query}`);
  const answer = await response.json();
  if (response.ok) return answer;
  throw new Error(answer.message);
};

/** Without an answer the browser gives a reason in its own words. */
const reasonOf = (error: unknown) =>
  error instanceof TypeError ? '网络不畅，请稍后重试' : (error as Error).message;

/**
 * 300 bytes round to 0 and are raised to 1 KB; 1,572,864 bytes give 1.5 MB.
 */
const formatLength = (bytes: number) =>
  bytes < 1024 * 1024
    ? `${Math.max(1, Math.round(bytes / 1024))} KB`
    : `${(bytes / 1024 / 1024).toFixed(1)} MB`;

const open = async ({ fileId, name }: SharedFile, isDownload: boolean, problem: HTMLElement) => {
  problem.textContent = '';
  try {
    // Asked for at each press, not when the card is made, so no address is kept to grow old.
    const { signedURL } = await ask<{ signedURL: string }>(`/files/${fileId}/signedURL`);
    const link = Object.assign(make('a'), { href: signedURL, target: isDownload ? '' : '_blank' });
    if (isDownload) link.download = name;
    link.click();
  } catch (error) {
    problem.textContent = reasonOf(error);
  }
};

const makeCard = (file: SharedFile) => {
  const card = make('section', 'card');
  const problem = make('p', 'problem');
  const buttons = make('div', 'buttons');
  const add = (text: string, isDownload: boolean) =>
    buttons.append(
      makeButton({ className: isDownload ? 'strong' : 'quiet', label: text, text }, () =>
        open(file, isDownload, problem),
      ),
    );
  if (file.canView) add('查看', false);
  if (file.canDownload) add('下载', true);
  if (!file.canView && !file.canDownload) problem.textContent = '分享人未允许下载该文件';
  card.append(
    make('div', 'name', file.name),
    make('div', 'size', formatLength(file.length)),
    buttons,
    problem,
  );
  return card;
};

/**
 * The start of the year 9999 in UTC; a later time counts as no end at all.
 */
const FOR_EVER = Date.UTC(9999, 0);

const describeEnd = (time: number) =>
  time > FOR_EVER ? '永久有效' : `有效期至 ${new Date(time).toLocaleString('zh-CN', { dateStyle: 'long' })}`;

const showForm = (problem = '') => {
  const form = make('form', 'card');
  const label = make('label', '', '请输入提取密码');
  const input = Object.assign(make('input'), { id: 'password', autocomplete: 'off', required: true });
  const button = make('button', 'strong', '提取文件');
  input.autocapitalize = 'off';
  label.htmlFor = input.id;
  form.append(label, input, make('p', 'problem', problem), button);
  form.onsubmit = event => {
    event.preventDefault();
    password = input.value.trim();
    // Stops a second submit while the answer is on its way. A failure swaps in a new form, whose
    // button works again.
    button.disabled = true;
    load();
  };
  return form;
};

const show = (creatorName: string, ...parts: HTMLElement[]) => {
  const title = make('h1', '', `${creatorName}给您分享了文件`);
  view.replaceChildren(make('p', 'brand', 'Domvale'), title, ...parts);
  notice.hide();
};

const load = async (): Promise<void> => {
  try {
    const content = await ask<SharePageContent>();
    if (content.isLocked) return show(content.creatorName, showForm());
    const end = make('p', 'until', describeEnd(content.expireTime));
    show(content.creatorName, ...content.files.map(makeCard), end);
  } catch (error) {
    // A form on the page means that the failed request followed a password, so the reason goes
    // into a fresh form. Otherwise there is no content yet, and the notice offers a retry.
    const form = view.querySelector('form');
    if (form) form.replaceWith(showForm(reasonOf(error)));
    else notice.showFailure(reasonOf(error), load);
  }
};

notice.showLoading();
load();
