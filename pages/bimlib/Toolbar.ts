import { make, makeButton } from '../shared/dom';
import { icons } from '../shared/icons';

export interface Tool {
  name: string;
  label: string;
  icon: keyof typeof icons;
  /** Whether it is on afterwards; tools without a state answer nothing. */
  use(): unknown;
}

/** The page's tools along the lower edge, where the thumb is. */
export class Toolbar {
  private bar = make('nav', 'toolbar');
  private buttons = new Map<string, HTMLButtonElement>();

  constructor(parent: HTMLElement, tools: Tool[]) {
    for (const tool of tools) {
      const button = makeButton({ label: tool.label, icon: icons[tool.icon], text: tool.label }, () =>
        this.setOn(tool.name, tool.use() === true),
      );
      this.buttons.set(tool.name, button);
      this.bar.append(button);
    }
    parent.append(this.bar);
  }

  setOn(name: string, isOn: boolean): void {
    this.buttons.get(name)?.setAttribute('aria-pressed', String(isOn));
  }

  /** The app's setting names the tools that are not wanted: `{measure: false}`. */
  configure(setting: Record<string, unknown> = {}): void {
    for (const [name, button] of this.buttons) button.hidden = setting[name] === false;
  }
}

/** Nearer and further by a tap, for hands in gloves. */
export const addZoomButtons = (parent: HTMLElement, zoom: (factor: number) => void, showAll?: () => void) => {
  const box = make('div', 'zoom');
  if (showAll) box.append(makeButton({ label: '全图', icon: icons.home }, showAll));
  box.append(
    makeButton({ label: '放大', icon: icons.plus }, () => zoom(0.7)),
    makeButton({ label: '缩小', icon: icons.minus }, () => zoom(1 / 0.7)),
  );
  parent.append(box);
};
