/*
 * Describes the two registrations at the gate as data, visitor and vehicle, and checks their
 * texts. The order of the fields is both the order on screen and the order in which faults are
 * found. Each send picks its texts by name and passes the record to the attempt, with the calls
 * that create such a record and list the newest ones.
 */
import { addVehicle, addVisitor, vehicleList, visitorList } from '@/api/antiepidemic';
import type { Id } from '@/core/types';
import { type Attempt, NEWEST } from '@/forms/Attempt';
import type { TextField } from './FormRows';

/** The texts of a form, by the names that the server has for them. */
export type Texts = Record<string, string>;

/** What differs between the registrations at the gate. */
export interface Registration {
  /**
   * Also identifies the kept form of this kind, so no two kinds may share a title.
   */
  title: string;
  fields: TextField[];
  /** The day of entry stands after so many fields. */
  datePlace: number;
  /**
   * Expects texts that passed findFault: a field that was never filled would arrive as undefined.
   */
  send(projectId: Id, texts: Texts, visitDate: string, attempt: Attempt): Promise<unknown>;
}

const PHONE: TextField = { name: 'phone', title: '联系方式', maxLength: 15, kind: 'phone' };
/**
 * Serves both as the limit while typing and as the exact length that findFault demands.
 */
const ID_LENGTH = 18;

export const ID_CARD: TextField = {
  name: 'idCardNum',
  title: '身份证号',
  maxLength: ID_LENGTH,
  kind: 'idCard',
};
export const TEMPERATURE: TextField = { name: 'temperature', title: '体温', maxLength: 5, kind: 'measure' };

/** The first field that is not as it must be. */
export const findFault = (fields: readonly TextField[], texts: Texts): string | undefined => {
  for (const { name, title } of fields) {
    // A missing key and an empty text are the same fault. The ID card is named by its own title,
    // so the visitor form, which labels it 身份证, still reports 请填写身份证号.
    if (!texts[name]) return `请填写${name === ID_CARD.name ? ID_CARD.title : title}`;
    // Only the length is checked: 17 characters fail, any 18 pass.
    if (name === ID_CARD.name && texts[name].length !== ID_LENGTH) return '身份证号为18位';
  }
  return undefined;
};

export const visitor: Registration = {
  title: '外来人员登记',
  fields: [
    { name: 'visitorName', title: '姓名' },
    { ...ID_CARD, title: '身份证' },
    PHONE,
    { name: 'departurePlace', title: '出发地点' },
    TEMPERATURE,
  ],
  datePlace: 1,
  // contactHubei is a constant that no field asks for, and it is left out of own for that reason
  // or not named there at all.
  send: (projectId, { visitorName, idCardNum, phone, departurePlace, temperature }, visitDate, attempt) =>
    attempt.send(
      { contactHubei: false, departurePlace, idCardNum, phone, temperature, visitorName, visitDate },
      {
        create: (record, key) => addVisitor(projectId, record, key),
        listNewest: () => visitorList(projectId, NEWEST),
        own: ['departurePlace', 'idCardNum', 'phone', 'temperature', 'visitorName', 'visitDate'],
        isAnonymous: true,
        subject: ['visitorName', 'idCardNum'],
      },
    ),
};

export const vehicle: Registration = {
  title: '外来车辆登记',
  fields: [{ name: 'plateNumber', title: '车牌号' }, { name: 'driverName', title: '司机姓名' }, PHONE],
  datePlace: 3,
  // The plate alone is the subject, so the driver's name and phone are part of the record but not
  // of whom it is about.
  send: (projectId, { plateNumber, driverName, phone }, visitDate, attempt) =>
    attempt.send(
      { driverName, phone, plateNumber, visitDate },
      {
        create: (record, key) => addVehicle(projectId, record, key),
        listNewest: () => vehicleList(projectId, NEWEST),
        own: ['driverName', 'phone', 'plateNumber', 'visitDate'],
        isAnonymous: true,
        subject: ['plateNumber'],
      },
    ),
};
