/*
 * Describes the lists of supplies: movements in and out, the stock at the end of a day, and the
 * stock as a whole. The two movements differ only in their request and captions and are made by
 * one function. Both views of the stock get their rows from the same request and their sums from
 * sumUp, one as cards and one as a table.
 */
import {
  getSupplies,
  getSuppliesInStocks,
  getSuppliesOutStocks,
  type SupplyOperation,
  type SupplyStock,
} from '@/api/antiepidemic';
import { getAntiEpidemicSuppliesDict } from '@/api/dictionaries';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { lastDays, today } from '@/ui/filters/filterPanels';
import { ALL_ARTICLES, ofArticle, startFilter, upToDay, withinDays } from './filters';
import { RecordCard } from './RecordCard';
import type { RecordKind } from './RecordList';
import { StockCard, StockMark } from './StockCard';
import { sumUp } from './sumUp';
import { tableOf } from './tableOf';

const PAGE_SIZE = 20;

/**
 * Both requests have to take the same arguments and return the same rows, which the type borrowed
 * from one of them enforces.
 */
interface Movements {
  load: typeof getSuppliesInStocks;
  who: string;
  when: string;
}

const movementKind = ({ load, who, when }: Movements): RecordKind<SupplyOperation> => ({
  startFilter: () => startFilter({ range: lastDays('近7天', 7) }),
  filters: [withinDays],
  // The load called here is the one passed to movementKind, not the property being defined.
  load: ({ range }, page) =>
    load(storage.loadProject(), page, PAGE_SIZE, { startDate: range.start, endDate: range.end }),
  keyOf: ({ id }) => id as Id,
  // The count is turned into a number before it is marked, since the mark compares it with 0. Its
  // sign comes from the record.
  renderRow: ({ name, unit, operateCount, operateDeptName, operateTime }) => (
    <RecordCard
      icon="icon_main_antiepidemic_supplies"
      title={name}
      mark={<StockMark count={Number(operateCount)} />}
      lines={[`单位：${unit}`]}
      foot={[`${who}：${operateDeptName}`, `${when}：${formatUnixtimestampSimple(operateTime)}`]}
    />
  ),
});

export const inStock = movementKind({ load: getSuppliesInStocks, who: '入库人', when: '入库时间' });
export const outStock = movementKind({ load: getSuppliesOutStocks, who: '领用单位', when: '领用时间' });

/** What there was of each article at the end of a day. */
export const stocktaking: RecordKind<SupplyStock> = {
  // Begins with the entry that ofArticle lists first, not with the general one from startFilter.
  startFilter: () => startFilter({ entry: ALL_ARTICLES }),
  filters: [upToDay, ofArticle],
  loadEntries: () => getAntiEpidemicSuppliesDict(),
  // A day of 0 becomes today at the time of loading, so a list open since yesterday asks for the
  // new day.
  load: ({ day, entry }, page) =>
    getSupplies(storage.loadProject(), page, PAGE_SIZE, { endDate: day || today(), supplyCode: entry.code }),
  // Built from name and unit, so the same article in two units gets two keys; rows that agree in
  // both would clash.
  keyOf: ({ name, unit }) => `${name}/${unit}`,
  renderRow: stock => <StockCard stock={stock} />,
};

/** Everything that ever came in and was issued. */
export const allStock: RecordKind<SupplyStock> = {
  startFilter,
  filters: [],
  // Passes on neither filter nor page, only the project.
  load: () => getSupplies(storage.loadProject()),
  keyOf: stocktaking.keyOf,
  ...tableOf([
    { title: '物品名称', width: 3, toText: ({ name }) => name },
    { title: '单位', width: 1.5, toText: ({ unit }) => unit },
    { title: '库存总量', width: 2, toText: stock => sumUp(stock).total },
    {
      title: '领用总量',
      width: 2,
      // 120 issued is shown as -120. For none issued the minus gives -0, which counts as false and
      // is replaced by a plain 0.
      toText: stock => -sumUp(stock).issued || 0,
      toColor: () => AppTheme.reviewColor,
    },
  ]),
};
