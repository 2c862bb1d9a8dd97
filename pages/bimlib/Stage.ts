import {
  type Box3,
  Color,
  DirectionalLight,
  HemisphereLight,
  MOUSE,
  PerspectiveCamera,
  type Ray,
  Raycaster,
  Scene,
  TOUCH,
  Vector2,
  Vector3,
  WebGLRenderer,
} from 'three';
import { OrbitControls } from 'three/addons/controls/OrbitControls.js';
import { make } from '../shared/dom';
import { corners } from './corners';
import type { Point } from './Marks';

/** Where the viewer stands, and what he looks at; kept with picks and markups. */
export interface View {
  eye: Point;
  target: Point;
}

const FLIGHT_MS = 380;
/** Leaves room for the tools. */
const MARGIN = 1.2;
const FROM_ABOVE = new Vector3(-0.62, -1, 0.62).normalize();

const plain = ({ x, y, z }: Vector3): Point => ({ x, y, z });
const toVector = ({ x, y, z }: Point) => new Vector3(x, y, z);
const ease = (share: number) => 1 - (1 - share) ** 3;

/** The scene on its canvas. It is drawn only when something has changed, which spares the battery. */
export class Stage {
  readonly scene = new Scene();
  readonly area = make('div', 'stage');
  private canvas = make('canvas');
  private camera = new PerspectiveCamera(45, 1, 0.1, 4000);
  private renderer: WebGLRenderer;
  private controls: OrbitControls;
  private frame = 0;
  private flight?: { from: View; to: View; start: number };
  /** Asking the canvas for it after each mark that was moved would lay out the page each time. */
  private size = { width: 0, height: 0 };
  /** What was brought into sight, and from where. */
  private fitted?: { box: Box3; eye: Point };

  constructor(
    parent: HTMLElement,
    private onMoved: () => void,
  ) {
    const { canvas } = this;
    this.area.append(canvas);
    parent.append(this.area);
    this.renderer = new WebGLRenderer({ canvas, antialias: true, alpha: true });
    this.renderer.setPixelRatio(Math.min(window.devicePixelRatio, 2));
    this.camera.up.set(0, 0, 1);
    this.controls = new OrbitControls(this.camera, canvas);
    this.controls.enableDamping = true;
    this.controls.dampingFactor = 0.12;
    this.controls.zoomToCursor = true;
    this.controls.maxPolarAngle = Math.PI * 0.95;
    this.controls.addEventListener('change', this.redraw);
    this.controls.addEventListener('start', () => {
      this.flight = undefined;
    });
    this.light();
    this.fitCanvas();
    new ResizeObserver(this.fitCanvas).observe(canvas);
  }

  private light(): void {
    const sun = new DirectionalLight('#ffffff', 2.1);
    sun.position.set(-0.5, -1, 1.4);
    this.scene.add(sun, new HemisphereLight(new Color('#ffffff'), new Color('#c3cad3'), 2.3));
  }

  private fitCanvas = () => {
    const { clientWidth: width, clientHeight: height } = this.canvas;
    if (width === 0 || height === 0) return;
    this.size = { width, height };
    this.camera.aspect = width / height;
    this.camera.updateProjectionMatrix();
    this.renderer.setSize(width, height, false);
    this.fitAgain();
    this.redraw();
  };

  /** What was brought into sight, unless the user has moved the model since. */
  private get fittedBox(): Box3 | undefined {
    if (!this.fitted) return undefined;
    const { box, eye } = this.fitted;
    return this.flight || this.camera.position.distanceTo(toVector(eye)) < 0.01 ? box : undefined;
  }

  /** After the phone was turned. */
  private fitAgain(): void {
    const box = this.fittedBox;
    if (box) this.show(box, { isSudden: true });
  }

  /** For what shows now in place of the rest; a view that the user has chosen stays. */
  follow(box: Box3): void {
    if (this.fittedBox) this.show(box);
  }

  redraw = (): void => {
    this.frame ||= requestAnimationFrame(this.draw);
  };

  private draw = (time: number) => {
    this.frame = 0;
    this.fly(time);
    this.controls.update();
    this.renderer.render(this.scene, this.camera);
    this.onMoved();
  };

  private fly(time: number): void {
    if (!this.flight) return;
    const { from, to, start } = this.flight;
    const share = Math.min((time - start) / FLIGHT_MS, 1);
    this.camera.position.lerpVectors(toVector(from.eye), toVector(to.eye), ease(share));
    this.controls.target.lerpVectors(toVector(from.target), toVector(to.target), ease(share));
    if (share === 1) this.flight = undefined;
    this.redraw();
  }

  getView(): View {
    return { eye: plain(this.camera.position), target: plain(this.controls.target) };
  }

  setView(view: View, isSudden = false): void {
    this.fitted = undefined;
    if (isSudden) {
      this.flight = undefined;
      this.camera.position.copy(view.eye);
      this.controls.target.copy(view.target);
    } else this.flight = { from: this.getView(), to: view, start: performance.now() };
    this.redraw();
  }

  /** Brings the whole box into sight, from where the viewer looks now or, at first, from above. */
  show(box: Box3, { isFirst = false, isSudden = false } = {}): void {
    if (box.isEmpty()) return;
    const center = box.getCenter(new Vector3());
    const look = isFirst
      ? FROM_ABOVE.clone()
      : this.camera.position.clone().sub(this.controls.target).normalize();
    const distance = this.distanceTo(box, look);
    if (isFirst) this.controls.maxDistance = distance * 8;
    const eye = plain(look.multiplyScalar(distance).add(center));
    this.setView({ eye, target: plain(center) }, isFirst || isSudden);
    this.fitted = { box, eye };
  }

  /** From where all corners of a box are just in sight. */
  private distanceTo(box: Box3, look: Vector3): number {
    const center = box.getCenter(new Vector3());
    const across = new Vector3().crossVectors(this.camera.up, look).normalize();
    const upwards = new Vector3().crossVectors(look, across);
    const slope = Math.tan((this.camera.fov / 2) * (Math.PI / 180));
    const distances = corners(box).map(corner => {
      const way = toVector(corner).sub(center);
      const sideways = Math.abs(way.dot(across)) / (slope * this.camera.aspect);
      return way.dot(look) + Math.max(sideways, Math.abs(way.dot(upwards)) / slope);
    });
    return Math.max(...distances, 1) * MARGIN;
  }

  /** Nearer with a factor below one; at once under a moving thumb. */
  zoom(factor: number, isSudden = false): void {
    const { eye, target } = this.getView();
    const away = toVector(eye).sub(toVector(target)).multiplyScalar(factor);
    this.setView({ eye: plain(away.add(toVector(target))), target }, isSudden);
  }

  /** One finger turns the model or moves it; two always move and zoom it. */
  setPanning(isPanning: boolean): void {
    this.controls.touches.ONE = isPanning ? TOUCH.PAN : TOUCH.ROTATE;
    this.controls.mouseButtons.LEFT = isPanning ? MOUSE.PAN : MOUSE.ROTATE;
  }

  rayAt(x: number, y: number): Ray {
    const { left, top, width, height } = this.canvas.getBoundingClientRect();
    const spot = new Vector2(((x - left) / width) * 2 - 1, 1 - ((y - top) / height) * 2);
    const caster = new Raycaster();
    caster.setFromCamera(spot, this.camera);
    return caster.ray;
  }

  project = (point: Point): { x: number; y: number } | undefined => {
    const { x, y, z } = toVector(point).project(this.camera);
    if (z > 1) return undefined;
    return { x: ((x + 1) / 2) * this.size.width, y: ((1 - y) / 2) * this.size.height };
  };

  dispose(): void {
    cancelAnimationFrame(this.frame);
    this.controls.dispose();
    this.renderer.dispose();
  }
}
