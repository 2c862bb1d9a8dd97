/*
 * Describes the lists of temperature checks, visitors and vehicles for RecordList. Filter and page
 * go through toQuery to the request, and the rows that come back are drawn as cards or as a table.
 * Checks and visitors have different fields, so each is first read into one common shape that a
 * single table can draw. Checks appear twice, as cards for recent days and as a ledger that starts
 * with no limit of days.
 */
import { Text } from 'react-native';
import {
  getTemperatureChecksAreaDict,
  type TemperatureCheck,
  temperatureChecks,
  type Vehicle,
  type Visitor,
  vehicleList,
  visitorList,
} from '@/api/antiepidemic';
import { DateUtil } from '@/core/DateUtil';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { readable } from '@/framework/AppTheme';
import { lastDays } from '@/ui/filters/filterPanels';
import { atPlace, onDay, sinceDay, startFilter, toDays, withTemperature } from './filters';
import { RecordCard } from './RecordCard';
import type { RecordFilter, RecordKind } from './RecordList';
import { tableOf } from './tableOf';

/**
 * As the server returns it: recordTime and alert are required here, while the id may be missing.
 */
type StoredCheck = TemperatureCheck & { id?: Id; recordTime: number; alert: boolean };

const toDay = (time: Id) => DateUtil.formatDate(time, 'yyyy/MM/dd');
/** The gate's records need not have one. */
const keyOf = ({ id }: { id?: Id }) => id;

/** Lists leave out what they cannot be narrowed by. */
const toQuery = (filter: RecordFilter, page: number, size = 20) => ({
  page,
  size,
  ...toDays(filter),
  placeCode: filter.entry.code,
  alert: filter.temperature.alert,
});

/**
 * The colour follows the alert stored with the check; no limit is compared here.
 */
const Temperature = ({ temperature, alert }: StoredCheck) => (
  <Text style={{ fontSize: 18, fontWeight: 'bold', color: readable(alert ? '#FF9900' : '#00AA00') }}>
    {temperature}℃
  </Text>
);

/** What was noted, or that something was. */
const symptomOf = ({ symptom, symptomDescription }: Pick<StoredCheck, 'symptom' | 'symptomDescription'>) =>
  symptomDescription || (symptom ? '有' : '');

/** Checks as cards, with all that was said about a person. */
export const temperatureCards: RecordKind<StoredCheck> = {
  // Six days before today, the same choice that sinceDay offers as 近7天. The day stays 0, since
  // this list has no filter for it.
  startFilter: () => startFilter({ range: lastDays('近7天', 6) }),
  filters: [sinceDay, withTemperature],
  // Ten to a page, where the tables take the default of 20.
  load: (filter, page) => temperatureChecks(storage.loadProject(), toQuery(filter, page, 10)),
  keyOf,
  // Sex and ID card may be missing and then leave a blank after the name or the label, instead of
  // the word undefined.
  renderRow: check => (
    <RecordCard
      icon="icon_main_antiepidemic_temperature"
      title={`${check.userName}  ${check.sex ?? ''}`}
      mark={<Temperature {...check} />}
      lines={[`症状：${symptomOf(check) || '无'}`, `身份证：${check.idCardNum ?? ''}`]}
      foot={[`地点：${check.placeName}`, `录入时间：${DateUtil.formatDate(check.recordTime, 'MM/dd')}`]}
    />
  ),
};

const ALERT_COLOR = '#FF6600';

/**
 * The common shape of a table row. It is read anew for each cell, so the function that makes it
 * has to be cheap and free of side effects.
 */
interface Measured {
  name: string;
  time: Id;
  place: string;
  temperature: Id;
  alert?: boolean;
  symptom?: string;
}

/** Checks and visitors stand in the same table. */
const measuredTable = <Row,>(read: (row: Row) => Measured) => {
  // Undefined leaves a cell in the table's usual colour. Temperature and symptoms share this
  // function, so both stand out together.
  const toColor = (row: Row) => (read(row).alert ? ALERT_COLOR : undefined);
  // An alert with the symptom 咳嗽 gives 发热、咳嗽, the alert alone gives 发热, and with neither the join
  // is empty and 无异常 takes over.
  const toSymptoms = ({ alert, symptom }: Measured) =>
    [alert && '发热', symptom].filter(Boolean).join('、') || '无异常';
  // The widths add up to 12, so the time gets 3.4 of 12 parts, a good quarter of the row.
  return tableOf<Row>([
    { title: '姓名', width: 2, toText: row => read(row).name },
    { title: '测量时间', width: 3.4, toText: row => toDay(read(row).time) },
    { title: '测量地点', width: 2.6, toText: row => read(row).place },
    { title: '体温', width: 2, toText: row => read(row).temperature, toColor },
    { title: '症状', width: 2, toText: row => toSymptoms(read(row)), toColor },
  ]);
};

/**
 * Each filter listed has its field in toQuery; one without a field there would change nothing in
 * the request. The entries loaded here are the places that atPlace offers.
 */
export const temperatureLedger: RecordKind<StoredCheck> = {
  startFilter,
  filters: [onDay, atPlace, withTemperature],
  loadEntries: getTemperatureChecksAreaDict,
  load: (filter, page) => temperatureChecks(storage.loadProject(), toQuery(filter, page)),
  keyOf,
  ...measuredTable(check => ({
    name: check.userName,
    time: check.recordTime,
    place: check.placeName,
    temperature: check.temperature,
    alert: check.alert,
    symptom: symptomOf(check),
  })),
};

/**
 * A visitor's place is the one they came from, and no symptom is read, so that column says either
 * 发热 or 无异常.
 */
export const visitors: RecordKind<Visitor & { id?: Id; alert?: boolean }> = {
  startFilter,
  filters: [onDay, withTemperature],
  load: (filter, page) => visitorList(storage.loadProject(), toQuery(filter, page)),
  keyOf,
  ...measuredTable(({ visitorName, visitDate, departurePlace, temperature, alert }) => ({
    name: visitorName,
    time: visitDate,
    place: departurePlace,
    temperature,
    alert,
  })),
};

/**
 * Place and temperature have no filter here, so their fields stay as startFilter set them.
 */
export const vehicles: RecordKind<Vehicle & { id?: Id }> = {
  startFilter,
  filters: [onDay],
  load: (filter, page) => vehicleList(storage.loadProject(), toQuery(filter, page)),
  keyOf,
  ...tableOf([
    { title: '车牌号', width: 1.2, toText: ({ plateNumber }) => plateNumber },
    { title: '司机姓名', width: 0.98, toText: ({ driverName }) => driverName },
    { title: '联系方式', width: 1.63, toText: ({ phone }) => phone },
    { title: '进场时间', width: 1.4, toText: ({ visitDate }) => toDay(visitDate) },
  ]),
};
