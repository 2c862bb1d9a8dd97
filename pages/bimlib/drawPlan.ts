/*
 * Turns one floor of a scene into an SVG element, measured in metres, that the caller has to
 * place. The boxes of the floor's elements and rooms set the size of the sheet, and two helpers
 * then move building coordinates onto it, with y flipped. Parts are appended from back to front:
 * axes, elements, room names, title.
 */
import type { Scene } from '../../server/models/scene';

type Attributes = Record<string, string | number>;
type Box = Scene['elements'][number]['boundingBox'];

/** Around the building, for its axes and the title; in metres, as everything here. */
export const PLAN_MARGIN = 4;
const AXIS_STEP = 8;
const BUBBLE = 0.8;
const DRAWN = new Set(['墙', '结构柱', '结构框架', '窗', '风管', '管道']);

const draw = (name: string, attributes: Attributes, text = '') => {
  // Plain `createElement` would make HTML elements, which browsers don't draw as shapes.
  const shape = document.createElementNS('http://www.w3.org/2000/svg', name);
  for (const [key, value] of Object.entries(attributes)) shape.setAttribute(key, String(value));
  shape.textContent = text;
  return shape;
};

/**
 * Measured from 0, not from the smallest corner: the sheet takes it that the building starts at
 * the origin.
 */
const spread = (boxes: Box[]) => ({
  right: Math.max(...boxes.map(({ max }) => max.x)),
  back: Math.max(...boxes.map(({ max }) => max.y)),
});

/**
 * A length of 20 gives floor(2.5) + 1 = 3 axes, 0 to 2, which stand at 0, 8 and 16.
 */
const axisNames = (length: number) =>
  Array.from({ length: Math.floor(length / AXIS_STEP) + 1 }, (_, index) => index);

/** One floor: its walls, columns and pipes between numbered axes, with the names of the rooms. */
export const drawPlan = (scene: Scene, floorId: string) => {
  // An unknown id falls back to the first floor.
  const floor = scene.floors.find(({ id }) => id === floorId) ?? scene.floors[0];
  const elements = scene.elements.filter(
    ({ floorId: id, category }) => id === floor.id && DRAWN.has(category),
  );
  const { right, back } = spread([...elements, ...floor.rooms].map(({ boundingBox }) => boundingBox));
  const size = { width: right + 2 * PLAN_MARGIN, height: back + 2 * PLAN_MARGIN };
  // Drawings count upwards, screens downwards.
  const across = (x: number) => x + PLAN_MARGIN;
  // With `back` 12 the sheet is 20 high: y 0 lands at 16 and y 12 at 4, a margin away from either
  // edge.
  const down = (y: number) => size.height - PLAN_MARGIN - y;

  const axis = (name: string, x: number, y: number, toX: number, toY: number) => [
    draw('line', { class: 'axis', x1: x, y1: y, x2: toX, y2: toY }),
    draw('circle', { class: 'bubble', cx: x, cy: y, r: BUBBLE }),
    draw('text', { class: 'name', x, y, 'font-size': 0.9 }, name),
  ];
  const picture = draw('svg', { class: 'plan' }) as SVGSVGElement;
  picture.append(
    ...axisNames(right).flatMap(index => {
      const x = across(index * AXIS_STEP);
      return axis(String(index + 1), x, down(-2.6), x, down(back + 1));
    }),
    ...axisNames(back).flatMap(index => {
      const y = down(index * AXIS_STEP);
      return axis(String.fromCharCode(65 + index), across(-2.6), y, across(right + 1), y);
    }),
    ...elements.map(({ category, boundingBox: { min, max } }) =>
      draw('rect', {
        'data-kind': category,
        x: across(min.x),
        y: down(max.y),
        width: max.x - min.x,
        height: max.y - min.y,
      }),
    ),
    ...floor.rooms.map(({ name, boundingBox: { min, max } }) =>
      draw(
        'text',
        { class: 'room', x: across((min.x + max.x) / 2), y: down((min.y + max.y) / 2 - 2), 'font-size': 1 },
        name,
      ),
    ),
    draw(
      'text',
      { class: 'title', x: size.width / 2, y: size.height - 0.5, 'font-size': 0.9 },
      `${floor.name}平面图`,
    ),
  );
  // The picture carries no viewBox itself; `size` gives the extent that its coordinates cover.
  return { picture, size };
};
