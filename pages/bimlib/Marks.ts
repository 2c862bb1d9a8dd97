import { make } from '../shared/dom';

export interface Point {
  x: number;
  y: number;
  z: number;
}

/** Where a point of the model stands on the screen; nothing when it lies behind the viewer. */
export type Project = (point: Point) => { x: number; y: number } | undefined;

interface Mark {
  element: HTMLElement;
  point: Point;
  isShown(): boolean;
}

/** Buttons, pins and labels that stay at their points while the model moves. */
export class Marks {
  readonly layer = make('div', 'marks');
  private marks = new Set<Mark>();

  constructor(
    parent: HTMLElement,
    private project: Project,
  ) {
    parent.append(this.layer);
  }

  /** Answers how to take the mark away. */
  add(element: HTMLElement, point: Point, isShown = () => true): () => void {
    const mark = { element, point, isShown };
    this.marks.add(mark);
    this.layer.append(element);
    this.place(mark);
    return () => {
      this.marks.delete(mark);
      element.remove();
    };
  }

  private place({ element, point, isShown }: Mark): void {
    const spot = isShown() ? this.project(point) : undefined;
    element.style.visibility = spot ? '' : 'hidden';
    if (spot) element.style.transform = `translate(${spot.x}px, ${spot.y}px)`;
  }

  /** After every move of the model. */
  update(): void {
    for (const mark of this.marks) this.place(mark);
  }
}
