import { makeButton } from '../shared/dom';
import { tellApp } from './appBridge';
import type { Marks, Point } from './Marks';

/** Of the touch target, whose middle stands on the place. */
const HALF = 22;

interface DotRecord {
  drawingPositionX?: number | string;
  drawingPositionY?: number | string;
  drawingPositionZ?: number | string;
  color?: string;
  isDone?: boolean;
  elementId?: number | string;
}

/** Nothing of a record without a place: it would stick in a corner of the screen. */
const pointOf = (record: DotRecord): Point | undefined => {
  const { drawingPositionX: x, drawingPositionY: y, drawingPositionZ: z = 0 } = record;
  const point = { x: Number(x ?? Number.NaN), y: Number(y ?? Number.NaN), z: Number(z) };
  return Object.values(point).every(Number.isFinite) ? point : undefined;
};

/** Records at their places; the app hears which one was tapped. */
export class Dots {
  private removals: (() => void)[] = [];

  constructor(
    private marks: Marks,
    /** A dot without its element would float in the air. */
    private isShown: (elementId: string) => boolean = () => true,
  ) {}

  show(records: DotRecord[]): void {
    for (const remove of this.removals) remove();
    const taken = new Map<string, number>();
    this.removals = records.flatMap(record => {
      const point = pointOf(record);
      if (!point) return [];
      const place = Object.values(point).join();
      const turn = taken.get(place) ?? 0;
      taken.set(place, turn + 1);
      const className = record.isDone ? 'dot done' : 'dot';
      const dot = makeButton({ className, label: '单据' }, () =>
        tellApp('getPositionInfo', JSON.stringify(record)),
      );
      dot.style.setProperty('--color', record.color ?? '');
      // Records of one element stand side by side, or only the last could be tapped.
      dot.style.marginLeft = `${turn * 24 - HALF}px`;
      return this.marks.add(dot, point, () => this.isShown(String(record.elementId ?? '')));
    });
  }
}
