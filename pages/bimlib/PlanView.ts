/*
 * Shows one floor as a flat drawing on which a single position can be marked. Taps, undone taps,
 * positions sent by the app and closing the card all pass through setPosition, which keeps
 * position, pin and card in step. Positions are held in drawing units with y upwards; project and
 * tap convert to and from the sheet, whose y runs down.
 */
import type { DrawingPosition, ElementPick } from '@/viewer/bridge/BridgeMessage';
import type { Scene } from '../../server/models/scene';
import { make } from '../shared/dom';
import { followThumb } from '../shared/followThumb';
import { Sheet } from '../shared/Sheet';
import { globals, tellApp } from './appBridge';
import { Card } from './Card';
import { Dots } from './Dots';
import { drawPlan, PLAN_MARGIN } from './drawPlan';
import { Marks, type Point } from './Marks';
import type { SceneView } from './SceneView';
import { addZoomButtons } from './Toolbar';

/** Positions on drawings count in millimetres, the scene in metres. */
const UNIT = 1000;

/** One floor from above, as a drawing. */
export class PlanView implements SceneView {
  private sheet: Sheet;
  private marks: Marks;
  private dots: Dots;
  private card: Card;
  private position?: DrawingPosition;
  /** What the last tap replaced. */
  private earlier?: DrawingPosition;
  private removePin?: () => void;

  constructor(
    private root: HTMLElement,
    scene: Scene,
    floorId: string,
  ) {
    const { picture, size } = drawPlan(scene, floorId);
    this.sheet = new Sheet(root, picture, size, () => this.marks.update());
    this.marks = new Marks(root, this.project);
    this.dots = new Dots(this.marks);
    // The factor is turned over for the sheet: 0.5, which means nearer, becomes 2.
    const zoom = (factor: number) => this.sheet.zoom(1 / factor);
    addZoomButtons(root, zoom, () => this.sheet.fit());
    this.card = new Card(root);
    followThumb(this.sheet.area, {
      onTap: this.tap,
      onDoubleTap: (x, y) => {
        this.undoTap();
        this.sheet.zoom(2, x, y);
      },
      onZoom: factor => {
        this.undoTap();
        zoom(factor);
      },
    });
  }

  /**
   * The exact reverse of tap, apart from rounding. With a height of 12 and a margin of 1, a y of
   * 4000 lands at 12 - 1 - 4 = 7, and a tap there gives (12 - 1 - 7) * 1000 = 4000 again.
   */
  private project = ({ x, y }: Point) =>
    this.sheet.toScreen(x / UNIT + PLAN_MARGIN, this.sheet.size.height - PLAN_MARGIN - y / UNIT);

  private tap = (x: number, y: number): void => {
    // Noted even when touches are not processed, so that undoTap then finds no difference.
    this.earlier = this.position;
    if (!globals.processTouch) return;
    const spot = this.sheet.toSheet(x, y);
    this.setPosition({
      drawingPositionX: Math.round((spot.x - PLAN_MARGIN) * UNIT),
      drawingPositionY: Math.round((this.sheet.size.height - PLAN_MARGIN - spot.y) * UNIT),
    });
  };

  /** It was the first of two that only bring something nearer. */
  private undoTap(): void {
    // Compares the objects, not their numbers. After one undo both are the same object, so further
    // zoom steps change nothing.
    if (this.position !== this.earlier) this.setPosition(this.earlier);
  }

  private setPosition(position?: DrawingPosition): void {
    this.position = position;
    this.removePin?.();
    this.removePin = undefined;
    if (!position) return this.card.hide();
    const { drawingPositionX: x = 0, drawingPositionY: y = 0 } = position;
    this.removePin = this.marks.add(make('i', 'pin'), { x, y, z: 0 });
    // The pin appears in either case, but the card that invites another tap makes sense only when
    // taps are processed.
    if (!globals.processTouch) return;
    this.card.show({
      title: '已选位置',
      text: '再次点击图纸可重新选择',
      onClose: () => this.setPosition(),
    });
  }

  getSelectedComponent(): void {
    const pick: ElementPick = { env: globals.env ?? 'online', ...this.position };
    tellApp('getPosition', this.position ? JSON.stringify(pick) : '');
  }

  showSelectedComponent(json: string): void {
    const { drawingPositionX, drawingPositionY }: DrawingPosition = JSON.parse(json);
    const [x, y] = [Number(drawingPositionX), Number(drawingPositionY)];
    // Number(null) is 0, so a null x has to be ruled out by itself. A missing or unreadable
    // coordinate gives NaN, which the sum passes on, and clears the position.
    const isPlace = drawingPositionX != null && !Number.isNaN(x + y);
    this.setPosition(isPlace ? { drawingPositionX: x, drawingPositionY: y } : undefined);
  }

  loadMarkup(json?: string): void {
    if (json) this.showSelectedComponent(json);
  }

  loadCircleItems(json: string): void {
    this.dots.show(JSON.parse(json));
  }

  dispose(): void {
    this.root.replaceChildren();
  }
}
