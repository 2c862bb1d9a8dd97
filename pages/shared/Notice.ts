import { make, makeButton } from './dom';

/** Covers the page while it loads, or when it can't. */
export class Notice {
  private box = make('div', 'notice');

  constructor(parent: HTMLElement) {
    this.box.setAttribute('role', 'status');
    parent.append(this.box);
  }

  showLoading(text = '加载中...'): void {
    const words = this.box.querySelector('.spinner + p');
    // A spinner made anew would begin its turn anew.
    if (words) words.textContent = text;
    else this.box.replaceChildren(make('i', 'spinner'), make('p', '', text));
    this.box.hidden = false;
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
