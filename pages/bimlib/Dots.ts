import { makeButton } from '../shared/dom';
import { tellApp } from './appBridge';
import type { Marks, Point } from './Marks';

interface DotRecord {
  drawingPositionX?: number | string;
  drawingPositionY?: number | string;
  drawingPositionZ?: number | string;
  color?: string;
}

const pointOf = (record: DotRecord): Point => ({
  x: Number(record.drawingPositionX),
  y: Number(record.drawingPositionY),
  z: Number(record.drawingPositionZ ?? 0),
});

/** Records at their places; the app hears which one was tapped. */
export class Dots {
  private removals: (() => void)[] = [];

  constructor(private marks: Marks) {}

  show(records: DotRecord[]): void {
    for (const remove of this.removals) remove();
    const taken = new Map<string, number>();
    this.removals = records.map(record => {
      const point = pointOf(record);
      const place = Object.values(point).join();
      const turn = taken.get(place) ?? 0;
      taken.set(place, turn + 1);
      const dot = makeButton({ className: 'dot', label: '单据' }, () =>
        tellApp('getPositionInfo', JSON.stringify(record)),
      );
      dot.style.setProperty('--color', record.color ?? '');
      // Records of one element stand side by side, or only the last could be tapped.
      dot.style.marginLeft = `${turn * 24}px`;
      return this.marks.add(dot, point);
    });
  }
}
