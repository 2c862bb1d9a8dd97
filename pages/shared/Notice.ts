import { make, makeButton } from './dom';

const MEGABYTE = 1024 * 1024;

/** Covers the page while it loads, or when it can't. */
export class Notice {
  private box = make('div', 'notice');

  constructor(parent: HTMLElement) {
    this.box.setAttribute('role', 'status');
    parent.append(this.box);
  }

  private findWait() {
    return this.box.querySelector('.spinner + p');
  }

  showLoading(): void {
    const text = '加载中...';
    const words = this.findWait();
    // A spinner made anew would begin its turn anew.
    if (words) words.textContent = text;
    else this.box.replaceChildren(make('i', 'spinner'), make('p', '', text));
    this.box.hidden = false;
  }

  /** Whoever waits for a large file sees that it is on its way. */
  showProgress(bytes: number): void {
    const words = this.findWait();
    if (words && bytes >= MEGABYTE) words.textContent = `已加载 ${(bytes / MEGABYTE).toFixed(1)} MB`;
  }

  showText(text: string): void {
    this.box.replaceChildren(make('p', '', text));
    this.box.hidden = false;
  }

  showFailure(text: string, retry: () => void): void {
    const button = makeButton({ className: 'retry', label: '刷新', text: '刷新' }, retry);
    this.box.replaceChildren(make('p', '', text), button);
    this.box.hidden = false;
  }

  hide(): void {
    this.box.hidden = true;
  }
}
