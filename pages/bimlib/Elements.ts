/*
 * Draws the elements of a model as boxes and finds the one that a ray or a finger means. The
 * constructor gives each element a part, which holds its box and its slot in one of two instanced
 * meshes. The list of parts and the index by id hold the same objects, so what filter hides is
 * also gone for hit, bounds and isShown. Colours are kept by id apart from the pick, and paint
 * decides between them. Rays are tested against the boxes and not against the meshes.
 */
import {
  Box3,
  BoxGeometry,
  BufferAttribute,
  BufferGeometry,
  Color,
  Group,
  InstancedMesh,
  LineBasicMaterial,
  LineSegments,
  Matrix4,
  MeshLambertMaterial,
  Ray,
  Vector3,
} from 'three';
import type { Scene } from '../../server/models/scene';
import type { Point } from './Marks';

export type SceneElement = Scene['elements'][number];

const COLORS: Record<string, string | undefined> = {
  结构柱: '#c3cad3',
  结构框架: '#b4bdc9',
  楼板: '#d9dee5',
  墙: '#f1ebe0',
  窗: '#7fb6e6',
  风管: '#57b8a6',
  管道: '#e07a5f',
};
const OTHER_COLOR = '#c8ced6';
const PICKED_COLOR = '#1f6feb';
const GLASS = new Set(['窗']);
/**
 * An instance can't be switched off by itself, so a hidden one is shrunk to nothing.
 */
const HIDDEN = new Matrix4().makeScale(0, 0, 0);
/** The twelve edges of a box, by its corners: each of the three bits is one axis. */
const EDGES = [0, 1, 0, 2, 0, 4, 1, 3, 1, 5, 2, 3, 2, 6, 3, 7, 4, 5, 4, 6, 5, 7, 6, 7];

interface Part {
  element: SceneElement;
  box: Box3;
  mesh: InstancedMesh;
  /** Its place in the mesh. */
  index: number;
  isShown: boolean;
}

export const toBox = ({ boundingBox: { min, max } }: Pick<SceneElement, 'boundingBox'>) =>
  new Box3(new Vector3(min.x, min.y, min.z), new Vector3(max.x, max.y, max.z));

const makeMesh = (count: number, isGlass: boolean) => {
  const material = new MeshLambertMaterial({
    transparent: isGlass,
    opacity: isGlass ? 0.55 : 1,
    // Keeps the edges, which lie in the same planes, from flickering.
    polygonOffset: true,
    polygonOffsetFactor: 1,
    polygonOffsetUnits: 1,
  });
  const mesh = new InstancedMesh(new BoxGeometry(), material, count);
  // Culling goes by bounds that don't follow matrices set later, and could drop the whole mesh
  // while some of its instances are in view.
  mesh.frustumCulled = false;
  return mesh;
};

/** What runs through the middle of an element from end to end, and its thickness across. */
const toAxis = (box: Box3) => {
  const size = box.getSize(new Vector3());
  // Sorted from thin to long, the middle size counts as thickness. A pipe of 0.1 × 0.1 × 3 gets
  // 0.1, but a wall of 0.2 × 3 × 5 gets 3, so a wall isn't taken for something thin.
  const [, across, along] = (['x', 'y', 'z'] as const).slice().sort((one, other) => size[one] - size[other]);
  const [from, to] = [box.getCenter(new Vector3()), box.getCenter(new Vector3())];
  from[along] = box.min[along];
  to[along] = box.max[along];
  return { from, to, thickness: size[across] };
};

interface Hit {
  element: SceneElement;
  box: Box3;
  /** Where the ray meets it. */
  point: Vector3;
}

/** All elements in two draws, whatever their number, and their edges in a third. */
export class Elements extends Group {
  private parts: Part[] = [];
  /**
   * Several elements may carry the same id, so each id leads to a list.
   */
  private byId = new Map<string, Part[]>();
  private colors = new Map<string, string>();
  private edges = new LineSegments(
    new BufferGeometry(),
    new LineBasicMaterial({ color: '#3b4656', transparent: true, opacity: 0.35 }),
  );
  private picked?: string;

  constructor(elements: SceneElement[]) {
    super();
    // The order matters: setFaded knows the glass mesh as the second child. Indexes start at 0 in
    // each mesh.
    for (const isGlass of [false, true]) {
      const own = elements.filter(({ category }) => GLASS.has(category) === isGlass);
      const mesh = makeMesh(own.length, isGlass);
      this.add(mesh);
      for (const [index, element] of own.entries()) {
        this.parts.push({ element, box: toBox(element), mesh, index, isShown: true });
      }
    }
    for (const part of this.parts) {
      const { id } = part.element;
      this.byId.set(id, [...(this.byId.get(id) ?? []), part]);
      this.paint(part);
    }
    this.edges.frustumCulled = false;
    this.add(this.edges);
    // Gives every instance its matrix and builds the edges; until then nothing stands at its
    // place.
    this.filter(() => true);
  }

  /** Shows the elements that pass, and no others. */
  filter(isShown: (element: SceneElement) => boolean): void {
    const size = new Vector3();
    const center = new Vector3();
    for (const part of this.parts) {
      part.isShown = isShown(part.element);
      part.box.getSize(size);
      part.box.getCenter(center);
      // The mesh is a unit box around the origin, so size and centre are enough: from 2 to 5 on an
      // axis means scale 3 and position 3.5.
      const place = new Matrix4().makeScale(size.x, size.y, size.z).setPosition(center);
      part.mesh.setMatrixAt(part.index, part.isShown ? place : HIDDEN);
      part.mesh.instanceMatrix.needsUpdate = true;
    }
    this.drawEdges();
  }

  private drawEdges(): void {
    const shown = this.parts.filter(({ isShown }) => isShown);
    // 24 corners of 3 numbers make 72 for each shown element.
    const points = new Float32Array(shown.length * EDGES.length * 3);
    let at = 0;
    for (const { box } of shown) {
      for (const corner of EDGES) {
        // Corner 5 has bits 1 and 4 set, which gives the largest x, the smallest y and the largest
        // z.
        points[at++] = corner & 1 ? box.max.x : box.min.x;
        points[at++] = corner & 2 ? box.max.y : box.min.y;
        points[at++] = corner & 4 ? box.max.z : box.min.z;
      }
    }
    // The number of points changes with the filter, so the geometry is replaced, and the old one's
    // buffers have to be released by hand.
    this.edges.geometry.dispose();
    this.edges.geometry = new BufferGeometry().setAttribute('position', new BufferAttribute(points, 3));
  }

  private paint({ element: { id, category }, mesh, index }: Part): void {
    // The pick goes before a colour that was set, and that before the colour of the category.
    const color =
      id === this.picked ? PICKED_COLOR : (this.colors.get(id) ?? COLORS[category] ?? OTHER_COLOR);
    mesh.setColorAt(index, new Color(color));
    if (mesh.instanceColor) mesh.instanceColor.needsUpdate = true;
  }

  private repaint(ids: Iterable<string | undefined>): void {
    for (const id of ids) for (const part of this.byId.get(id ?? '') ?? []) this.paint(part);
  }

  pick(id?: string): void {
    // Remembered before it is overwritten, so that the element picked before gets its own colour
    // back.
    const previous = this.picked;
    this.picked = id;
    this.repaint([previous, id]);
  }

  /**
   * A picked element keeps the colour of the pick; the one set here appears once it is no longer
   * picked.
   */
  setColors(color: string, ids: string[]): void {
    for (const id of ids) this.colors.set(id, color);
    this.repaint(ids);
  }

  resetColors(): void {
    // Copied before the map is cleared, because repaint needs the ids and must no longer find
    // their colours.
    const painted = [...this.colors.keys()];
    this.colors.clear();
    this.repaint(painted);
  }

  /** Lets a room inside be seen. */
  setFaded(isFaded: boolean): void {
    for (const child of this.children) {
      if (!(child instanceof InstancedMesh)) continue;
      const material = child.material as MeshLambertMaterial;
      const isGlass = child === this.children[1];
      material.transparent = isFaded || isGlass;
      // Faded bodies would otherwise still hide what is drawn behind them later.
      material.depthWrite = !isFaded;
      material.opacity = isFaded ? 0.12 : isGlass ? 0.55 : 1;
      material.needsUpdate = true;
    }
  }

  find(id?: string): SceneElement | undefined {
    return this.byId.get(id ?? '')?.[0].element;
  }

  /** Whatever the model doesn't know isn't hidden. */
  isShown(id: string): boolean {
    return this.byId.get(id)?.some(({ isShown }) => isShown) ?? true;
  }

  listShown(): SceneElement[] {
    return this.parts.filter(({ isShown }) => isShown).map(({ element }) => element);
  }

  boxOf(id: string): Box3 | undefined {
    return this.byId.get(id)?.[0].box;
  }

  /** Of everything that is shown. */
  bounds(): Box3 {
    // Stays an empty box, with infinite limits, when nothing is shown.
    const bounds = new Box3();
    for (const { box, isShown } of this.parts) if (isShown) bounds.union(box);
    return bounds;
  }

  /** The nearest shown element on the ray. */
  hit(ray: Ray): Hit | undefined {
    let nearest = Infinity;
    let found: Hit | undefined;
    for (const { element, box, isShown } of this.parts) {
      // From inside a box this is the point where the ray leaves it. Squared distances are enough
      // for comparing.
      const point = isShown && ray.intersectBox(box, new Vector3());
      const distance = point ? point.distanceToSquared(ray.origin) : Infinity;
      if (!point || distance >= nearest) continue;
      nearest = distance;
      found = { element, box, point };
    }
    return found;
  }

  /**
   * What a finger means that covers `reach`, an angle, on each side of the ray. It hardly ever meets a pipe itself, but
   * the wall behind it: something thinner than the finger, and in sight, only has to be near.
   */
  hitNear(ray: Ray, reach: number): Hit | undefined {
    const { origin } = ray;
    const exact = this.hit(ray);
    const end = exact?.point.distanceTo(origin) ?? Infinity;
    // Half the thickness is compared with the finger's reach at that distance. With a reach of
    // 0.02 at 10 away, that is 0.2: a pipe of 0.1 is thin and wins at once, a wall of 3 isn't.
    if (exact && toAxis(exact.box).thickness / 2 < reach * end) return exact;
    let nearest = reach;
    let thin: { element: SceneElement; middle: Vector3 } | undefined;
    for (const { element, box, isShown } of this.parts) {
      const { from, to, thickness } = toAxis(box);
      const middle = new Vector3();
      // Also writes into middle the point of the axis that is nearest to the ray.
      const aside = Math.sqrt(ray.distanceSqToSegment(from, to, undefined, middle));
      const distance = middle.distanceTo(origin);
      const isThin = thickness / 2 < reach * distance;
      // Leaves out what lies farther than the exact hit. The rest compete by angle, sideways
      // distance over distance from the eye, starting at the reach itself.
      if (!isShown || !isThin || distance > end || aside / distance >= nearest) continue;
      nearest = aside / distance;
      thin = { element, middle };
    }
    // A second ray, aimed at the thin element, tells whether something stands before it. If so,
    // the exact hit counts after all.
    const hit = thin && this.hit(new Ray(origin, thin.middle.sub(origin).normalize()));
    return hit && hit.element === thin?.element ? hit : exact;
  }

  /** Whether nothing lies before a point. */
  isInSight(point: Point, viewer: Point): boolean {
    const eye = new Vector3().copy(viewer);
    const way = new Vector3().copy(point).sub(eye);
    const distance = way.length();
    const hit = this.hit(new Ray(eye, way.normalize()));
    // The slack lets a point on an element's own surface count as in sight: at a distance of 5, a
    // hit at 4.995 doesn't hide it, one at 4.9 does.
    return !hit || hit.point.distanceTo(eye) > distance - 0.01;
  }

  dispose(): void {
    for (const child of this.children) if (child instanceof InstancedMesh) child.dispose();
    this.edges.geometry.dispose();
  }
}
