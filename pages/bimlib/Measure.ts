/*
 * Measures straight distances between tapped points of a model and draws them as SVG lines with
 * labels. A tap is snapped to a corner and goes on to setPoint, which moves a chosen end, else
 * completes the open distance, else begins a new one. The ends are buttons that Marks keeps in
 * place; update here redraws only lines and labels, so it has to run after camera moves as well as
 * after each new point.
 */
import { type Box3, Vector3 } from 'three';
import { make, makeButton } from '../shared/dom';
import { corners } from './corners';
import type { Marks, Point, Project } from './Marks';

interface End {
  point: Point;
  button: HTMLButtonElement;
  remove(): void;
}

interface Hit {
  point: Point;
  box: Box3;
}

interface Distance {
  ends: End[];
  line: SVGLineElement;
  label: HTMLElement;
}

/** A tap this near to a corner means the corner. */
const SNAP_REACH = 22;

const toVector = ({ x, y, z }: Point) => new Vector3(x, y, z);

/** Distances between two tapped points each. A tapped point can be set anew. */
export class Measure {
  isActive = false;
  private layer = document.createElementNS('http://www.w3.org/2000/svg', 'svg');
  private distances: Distance[] = [];
  private moving?: End;

  constructor(
    parent: HTMLElement,
    private marks: Marks,
    private project: Project,
    private isInSight: (point: Point) => boolean,
    private onFirstDistance: () => void,
  ) {
    this.layer.setAttribute('class', 'lines');
    this.layer.style.display = 'none';
    parent.append(this.layer);
  }

  /** The app shows its guide first. */
  show(isShown: boolean): void {
    this.layer.style.display = isShown ? '' : 'none';
    // A record beside a corner would take the tap.
    this.marks.layer.classList.toggle('measuring', isShown);
  }

  private snap({ point, box }: Hit, x: number, y: number): Point {
    const distanceTo = (corner: Point) => {
      const at = this.project(corner);
      return at ? Math.hypot(at.x - x, at.y - y) : Infinity;
    };
    // Corners behind the viewer count as infinitely far and drop out here. Of the rest the nearest
    // in sight wins: a covered corner 5 pixels away gives way to a visible one at 15. With none
    // left, the hit point itself is used.
    const near = corners(box).filter(corner => distanceTo(corner) < SNAP_REACH);
    near.sort((one, other) => distanceTo(one) - distanceTo(other));
    return near.find(this.isInSight) ?? point;
  }

  private makeEnd(point: Point): End {
    const button = makeButton({ className: 'end', label: '测量点' }, () => this.press(end));
    const end: End = { point, button, remove: this.marks.add(button, point) };
    return end;
  }

  /**
   * At most one distance is open, since setPoint begins another only when there is none.
   */
  private get open(): Distance | undefined {
    return this.distances.find(({ ends }) => ends.length === 1);
  }

  /** Edges that meet share a corner: what has begun elsewhere can end at an old point. */
  private press(end: End): void {
    // The open distance's own end is chosen for moving instead; joining it to itself would measure
    // zero.
    if (this.open && !this.open.ends.includes(end)) this.setPoint(end.point);
    else this.choose(end);
  }

  private choose(end: End | undefined): void {
    this.moving?.button.classList.remove('chosen');
    // Choosing the chosen end again lets go of it.
    this.moving = end === this.moving ? undefined : end;
    this.moving?.button.classList.add('chosen');
  }

  private replaceEnd(old: End, point: Point): void {
    // Otherwise moving would go on holding the removed end, and the next point would be spent on
    // it.
    this.choose(undefined);
    old.remove();
    const distance = this.distances.find(({ ends }) => ends.includes(old));
    if (distance) distance.ends = distance.ends.map(end => (end === old ? this.makeEnd(point) : end));
  }

  /** The finger can be a little beside what it has hit. */
  tap(hit: Hit, x: number, y: number): void {
    this.setPoint(this.snap(hit, x, y));
  }

  private setPoint(point: Point): void {
    const { open } = this;
    if (this.moving) this.replaceEnd(this.moving, point);
    else if (open) {
      open.ends.push(this.makeEnd(point));
      if (this.distances.length === 1) this.onFirstDistance();
    } else this.begin(point);
    this.update();
  }

  private begin(point: Point): void {
    const line = document.createElementNS('http://www.w3.org/2000/svg', 'line');
    const label = make('output', 'distance');
    this.layer.append(line);
    this.layer.after(label);
    this.distances.push({ ends: [this.makeEnd(point)], line, label });
  }

  clear(): void {
    this.moving = undefined;
    for (const { ends, line, label } of this.distances) {
      for (const end of ends) end.remove();
      line.remove();
      label.remove();
    }
    this.distances = [];
  }

  update(): void {
    for (const { ends, line, label } of this.distances) {
      // With one end so far, to is undefined, and line and label stay hidden just as when an end
      // lies behind the viewer.
      const [from, to] = ends.map(({ point }) => this.project(point));
      const isDrawn = !!from && !!to;
      line.style.display = isDrawn ? '' : 'none';
      label.hidden = !isDrawn;
      if (!from || !to) continue;
      for (const [name, value] of Object.entries({ x1: from.x, y1: from.y, x2: to.x, y2: to.y })) {
        line.setAttribute(name, String(value));
      }
      // Taken from the model points, not the screen: (0, 0, 0) and (3, 4, 0) read 5.00 m from any
      // angle.
      label.textContent = `${toVector(ends[0].point).distanceTo(toVector(ends[1].point)).toFixed(2)} m`;
      label.style.transform = `translate(${(from.x + to.x) / 2}px, ${(from.y + to.y) / 2}px)`;
    }
  }
}
