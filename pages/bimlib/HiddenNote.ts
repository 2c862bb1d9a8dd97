/*
 * Turns the floors, the whole element list and the shown elements into a short sentence, and shows
 * such a sentence beside a button that runs the given callback. An empty sentence hides the box.
 */
import { make, makeButton } from '../shared/dom';
import type { SceneElement } from './Elements';

const LONGEST_LIST = 3;

/** In the words of the floors, as long as only whole floors are hidden. */
export const describeHidden = (
  floors: { id: string; name: string }[],
  elements: SceneElement[],
  shown: SceneElement[],
): string => {
  if (shown.length === elements.length) return '';
  if (shown.length === 0) return '当前没有显示的构件';
  const shownIds = new Set(shown.map(({ floorId }) => floorId));
  // True when every floor with something shown is shown whole: 2 shown out of 3 on one floor
  // compares 3 with 2, so no floor is named.
  const isByFloor = elements.filter(({ floorId }) => shownIds.has(floorId)).length === shown.length;
  const namesOf = (isShown: boolean) =>
    floors.filter(({ id }) => shownIds.has(id) === isShown).map(({ name }) => name);
  const [hidden, left] = [namesOf(false), namesOf(true)];
  // Names the shorter side: 2 left and 3 hidden names the 2, while 4 left and 1 hidden falls to
  // the next line and names the 1.
  if (isByFloor && left.length <= Math.min(hidden.length, LONGEST_LIST)) return `仅显示${left.join('、')}`;
  if (isByFloor && hidden.length <= LONGEST_LIST) return `已隐藏${hidden.join('、')}`;
  return '部分构件已隐藏';
};

/** Says what of a model is hidden, and brings it back. */
export class HiddenNote {
  private box = make('aside', 'hidden-note');

  constructor(
    parent: HTMLElement,
    private showAll: () => void,
  ) {
    this.say('');
    parent.append(this.box);
  }

  say(text: string, isAll = false): void {
    const button = makeButton({ label: '显示全部', text: '显示全部' }, this.showAll);
    this.box.replaceChildren(make('span', '', text), button);
    this.box.classList.toggle('all', isAll);
    this.box.hidden = !text;
  }
}
