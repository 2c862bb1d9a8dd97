import type { BillPosition } from '@/api/billCalls';
import type { EquipmentRecord } from '@/api/equipment';
import type { ModelElementProperty } from '@/api/models';
import type { Id } from '@/core/billTypes';
import { AppTheme } from '@/framework/AppTheme';
import { toQcStateShowColor } from '@/framework/billStates';
import { QC_STATE_EDIT, QC_STATE_NOT_STANDARD, QC_STATE_STANDARD } from '@/framework/constants';
import { parseData } from '../bridge/BridgeMessage';

type Point = { x: number; y: number; z?: number };

/** A record where the viewer page draws it. */
export type RecordDot = Partial<Omit<BillPosition, 'position' | 'positionCoordinate'>> &
  Pick<EquipmentRecord, 'committed' | 'qualified'> & {
    facilityId?: Id;
    /** Servers write both as texts, the page reads values. */
    position?: unknown;
    positionCoordinate?: unknown;
    drawingPositionZ?: number;
    color?: string;
    isDone?: boolean;
  };

const EQUIPMENT_COLORS: Record<string, string | undefined> = {
  [QC_STATE_STANDARD]: AppTheme.closedColor,
  [QC_STATE_NOT_STANDARD]: AppTheme.todoColor,
  [QC_STATE_EDIT]: AppTheme.draftColor,
};

/** Equipment has no state of its own. */
const stateOf = ({ qcState, committed, qualified }: RecordDot) => {
  if (qcState) return qcState;
  if (!committed) return QC_STATE_EDIT;
  return qualified ? QC_STATE_STANDARD : QC_STATE_NOT_STANDARD;
};

const readPlace = (place: unknown) => parseData(place) ?? place;
const isNumber = (value: unknown) => value != null && value !== '' && Number.isFinite(Number(value));

/** Without the element's name, which the page would write beside every dot. */
const toDot = (record: RecordDot): RecordDot => {
  const qcState = stateOf(record);
  const color = EQUIPMENT_COLORS[qcState] ?? toQcStateShowColor(qcState);
  return {
    ...record,
    position: readPlace(record.position),
    positionCoordinate: readPlace(record.positionCoordinate),
    elementName: '',
    qcState,
    color,
    isDone: color === AppTheme.closedColor,
  };
};

const putAt = (record: RecordDot, { x, y, z }: Point): RecordDot => ({
  ...record,
  drawingPositionX: x,
  drawingPositionY: y,
  drawingPositionZ: z,
});

const readPoint = ({ positionCoordinate }: RecordDot): Point | undefined => {
  const point = readPlace(positionCoordinate) as Point | null | undefined;
  return point && [point.x, point.y, point.z].every(isNumber) ? point : undefined;
};

/** On top of the element, in its middle. */
const middleOf = ({ min, max }: ModelElementProperty['boundingBox']): Point => ({
  x: (min.x + max.x) / 2,
  y: (min.y + max.y) / 2,
  z: Math.max(min.z, max.z),
});

type FindBox = (elementId: Id) => Promise<ModelElementProperty['boundingBox'] | undefined>;

/** A bill can belong to a drawing without a place on it. */
export const drawingDots = (records: RecordDot[]): RecordDot[] =>
  records.filter(({ drawingPositionX: x, drawingPositionY: y }) => isNumber(x) && isNumber(y)).map(toDot);

/** Records that were placed by a point are there at once, the others when their elements are known. */
export const placeOnModel = async (
  records: RecordDot[],
  findBox: FindBox,
  onPlaced: (dots: RecordDot[]) => void,
): Promise<void> => {
  const known = records.flatMap(record => {
    const point = readPoint(record);
    return point ? putAt(toDot(record), point) : [];
  });
  if (known.length > 0) onPlaced(known);
  const others = records.filter(record => record.elementId && !readPoint(record));
  if (others.length === 0) return;
  const boxes = new Map<Id, ReturnType<FindBox>>();
  const find = (elementId: Id) => {
    const box = boxes.get(elementId) ?? findBox(elementId).catch(() => undefined);
    boxes.set(elementId, box);
    return box;
  };
  const placed = await Promise.all(
    others.map(async record => {
      const box = await find(record.elementId ?? '');
      return box?.min && box.max ? [putAt(toDot(record), middleOf(box))] : [];
    }),
  );
  onPlaced([...known, ...placed.flat()]);
};
