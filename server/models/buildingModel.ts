/**
 * Generates a made-up building from constants: one template of boxes describes a storey, and each
 * floor repeats it, raised by that floor's elevation. makeBuilding makes the floors first, because
 * the elements take floor id and elevation from them, then numbers the elements and filters them
 * by specialty last. Nothing is random or stored, so equal arguments give equal ids, and a later
 * request can look up an element by an id from an earlier answer.
 */
export interface Box {
  min: { x: number; y: number; z: number };
  max: { x: number; y: number; z: number };
}

export interface ModelElement {
  id: string;
  name: string;
  floorId: string;
  specialty: string;
  category: string;
  family: string;
  familyType: string;
  systemType: string;
  material: string;
  boundingBox: Box;
}

interface Space {
  id: string;
  name: string;
  boundingBox: Box;
}

export interface ModelFloor {
  id: string;
  name: string;
  height: number;
  elevation: number;
  rooms: Space[];
  areas: Space[];
}

export interface BuildingModel {
  floors: ModelFloor[];
  elements: ModelElement[];
  drawings: { viewInfo: { id: number; name: string }; floorId: string }[];
}

const WIDTH = 24;
const DEPTH = 16;
const BAY = 8;
const FLOOR_HEIGHT = 3.6;
export const FLOOR_COUNT = 6;

/** Two corners of a box in metres; heights count from the floor. */
type Corners = [x: number, y: number, z: number, toX: number, toY: number, toZ: number];

interface Kind
  extends Pick<ModelElement, 'specialty' | 'category' | 'family' | 'familyType' | 'systemType' | 'material'> {
  boxes: Corners[];
}

/**
 * Both ends count: 24 / 8 + 1 = 4 positions, namely 0, 8, 16 and 24. A length that is no multiple
 * of BAY would lose its far edge, since Array.from drops the fraction: 20 / 8 + 1 = 3.5 gives only
 * 0, 8 and 16.
 */
const steps = (end: number) => Array.from({ length: end / BAY + 1 }, (_, index) => index * BAY);
/**
 * 4 positions along x times 3 along y make 12 points, with one column around each.
 */
const grid = steps(WIDTH).flatMap(x => steps(DEPTH).map(y => [x, y]));
const TOP = FLOOR_HEIGHT;

const kind = (
  specialty: string,
  [category, family, familyType, material]: [string, string, string, string],
  boxes: Corners[],
  systemType = '',
): Kind => ({ specialty, category, family, familyType, systemType, material, boxes });

/**
 * The order is part of the ids: elements are counted through this list, so a kind or box put in
 * the middle renumbers what follows. Columns take 1 to 12, beams 13 to 15, the slab 16, and the
 * outer walls begin at 17.
 */
const KINDS: Kind[] = [
  kind(
    '结构',
    ['结构柱', '混凝土矩形柱', '600 × 600', 'C40'],
    grid.map(([x, y]) => [x - 0.3, y - 0.3, 0, x + 0.3, y + 0.3, TOP]),
  ),
  kind(
    '结构',
    ['结构框架', '混凝土矩形梁', '300 × 600', 'C30'],
    steps(DEPTH).map(y => [0, y - 0.15, TOP - 0.6, WIDTH, y + 0.15, TOP]),
  ),
  kind('结构', ['楼板', '现浇楼板', '120 mm', 'C30'], [[0, 0, TOP - 0.12, WIDTH, DEPTH, TOP]]),
  kind(
    '建筑',
    ['墙', '基本墙', '外墙 200 mm', '加气混凝土砌块'],
    [
      [0, -0.1, 0, WIDTH, 0.1, 3],
      [0, DEPTH - 0.1, 0, WIDTH, DEPTH + 0.1, 3],
      [-0.1, 0, 0, 0.1, DEPTH, 3],
      [WIDTH - 0.1, 0, 0, WIDTH + 0.1, DEPTH, 3],
    ],
  ),
  kind(
    '建筑',
    ['墙', '基本墙', '内墙 100 mm', '加气混凝土砌块'],
    [BAY, 2 * BAY].map(x => [x - 0.05, 0, 0, x + 0.05, DEPTH, 3]),
  ),
  kind(
    '建筑',
    ['窗', '推拉窗', '1800 × 1500', '断桥铝合金'],
    [3, 11, 19].map(x => [x, -0.12, 0.9, x + 1.8, 0.12, 2.4]),
  ),
  kind(
    '机电',
    ['风管', '矩形风管', '500 × 250', '镀锌钢板'],
    [[1, DEPTH / 2 - 0.25, 2.7, WIDTH - 1, DEPTH / 2 + 0.25, 2.95]],
    '送风系统',
  ),
  kind(
    '机电',
    ['管道', '镀锌钢管', 'DN100', '镀锌钢'],
    [3, 5].map(y => [1, y - 0.05, 2.8, WIDTH - 1, y + 0.05, 2.9]),
    '消防系统',
  ),
];

/**
 * Only the heights move with the floor; x and y are the same on every storey.
 */
const toBox = ([x, y, z, toX, toY, toZ]: Corners, elevation: number): Box => ({
  min: { x, y, z: z + elevation },
  max: { x: toX, y: toY, z: toZ + elevation },
});

/**
 * Numbers begin at 1 for the ground floor. Floor 2 gets the id "102", the elevation 3.6 and the
 * rooms R201 to R203. Its name "2层" is also what floor mappings compare with the project's floors.
 */
const makeFloor = (number: number): ModelFloor => {
  const elevation = (number - 1) * FLOOR_HEIGHT;
  const space = (index: number, name: string, x: number): Space => ({
    id: `R${number}0${index}`,
    name,
    boundingBox: toBox([x, 0, 0, x + BAY, DEPTH, 3], elevation),
  });
  return {
    id: String(100 + number),
    name: `${number}层`,
    height: FLOOR_HEIGHT,
    elevation,
    rooms: [space(1, '客厅', 0), space(2, '卧室', BAY), space(3, '厨房', 2 * BAY)],
    areas: [{ ...space(9, '公共区域', 0), id: `A${number}01` }],
  };
};

/** Ids name the floor and count the elements of all specialties on it, such as "2001" on the second. */
const makeElements = (number: number, { id: floorId, elevation }: ModelFloor): ModelElement[] =>
  KINDS.flatMap(({ boxes, ...kind }) => boxes.map(corners => ({ kind, corners }))).map(
    ({ kind, corners }, index) => ({
      ...kind,
      id: String(number * 1000 + index + 1),
      name: `${kind.family} ${kind.familyType}`,
      floorId,
      boundingBox: toBox(corners, elevation),
    }),
  );

/**
 * A Set keeps the order of first appearance, so 结构 comes first, then 建筑 and 机电.
 */
export const SPECIALTIES = [...new Set(KINDS.map(({ specialty }) => specialty))];

/** A small house whose every part can be asked for, or what one specialty has in it. */
export const makeBuilding = (floorCount = FLOOR_COUNT, specialty?: string): BuildingModel => {
  const numbers = Array.from({ length: floorCount }, (_, index) => index + 1);
  const floors = numbers.map(makeFloor);
  // Floor numbers begin at 1 and array positions at 0, hence the subtraction.
  const elements = numbers.flatMap(number => makeElements(number, floors[number - 1]));
  // Filtering comes after numbering, so an element keeps its id whether or not a specialty is
  // asked for: the first outer wall is "1017" in both cases.
  return {
    floors,
    elements: elements.filter(element => !specialty || element.specialty === specialty),
    drawings: floors.map(({ id, name }, index) => ({
      viewInfo: { id: 701 + index, name: `${name}平面图` },
      floorId: id,
    })),
  };
};
