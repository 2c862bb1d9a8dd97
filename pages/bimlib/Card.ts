/*
 * Shows a panel for one picked thing, with its title, its text and its buttons. The panel itself
 * is made once and starts hidden; each show replaces everything in it, so no button of an earlier
 * pick stays behind.
 */
import { make, makeButton } from '../shared/dom';
import { icons } from '../shared/icons';

interface Content {
  title: string;
  text: string;
  onAttributes?(): void;
  onClose(): void;
}

/** Tells what is picked, and what can be done with it. */
export class Card {
  private box = make('section', 'card');

  constructor(parent: HTMLElement) {
    this.hide();
    parent.append(this.box);
  }

  show({ title, text, onAttributes, onClose }: Content): void {
    const words = make('div', 'words');
    words.append(make('h1', '', title), make('p', '', text));
    // Without a handler the button is left out.
    const attributes =
      onAttributes && makeButton({ className: 'attributes', label: '属性', text: '属性' }, onAttributes);
    const close = makeButton({ className: 'close', label: '取消选择', icon: icons.close }, onClose);
    this.box.replaceChildren(words, ...(attributes ? [attributes] : []), close);
    this.box.hidden = false;
  }

  hide(): void {
    this.box.hidden = true;
  }
}
