/** Marks are larger for fingers than for eyes, and so lie over their neighbours: the nearest one is meant. */
export const tapNearest = (view: HTMLElement): void => {
  const tap = (event: MouseEvent) => {
    const { target, clientX: x, clientY: y, detail } = event;
    // Without a count it comes from no finger, or from here.
    if (detail === 0 || !(target as Element).closest('.marks')) return;
    const distanceTo = (mark: Element) => {
      const { left, top, width, height } = mark.getBoundingClientRect();
      return Math.hypot(left + width / 2 - x, top + height / 2 - y);
    };
    const nearest = document
      .elementsFromPoint(x, y)
      .filter((element): element is HTMLElement => element.matches('.marks button'))
      .reduce((best, mark) => (distanceTo(mark) < distanceTo(best) ? mark : best), target as HTMLElement);
    if (nearest === target) return;
    event.stopPropagation();
    nearest.click();
  };
  view.addEventListener('click', tap, true);
};
