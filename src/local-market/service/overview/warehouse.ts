import type { SeasonalReceipts, WarehouseHistoryReply } from '@/http/market/market-contract';
import { dayCode, formatTime, parseTime, shanghaiTime, wallClock, weekdayOf } from '@/shared-core/clock';
import type { Product } from '../../market/catalogue/products';
import type { MarketView } from '../market-view';

const FIRST_YEAR = 2013;

/** The days of a year, without the leap day. */
const LABELS = Array.from({ length: 365 }, (_, day) => formatTime(shanghaiTime(2025, 1, 1 + day), 'MM-DD'));

interface Count {
  date: string;
  /** None on closed days and on those to come. */
  lots: number | null;
}

function countsOf({ market, at }: MarketView, product: Product, year: number): Count[] {
  return LABELS.map((label) => {
    const date = `${year}-${label}`;
    const time = parseTime(date) ?? Number.NaN;
    const isWeekday = weekdayOf(time) % 6 !== 0;
    const isCounted = time <= at && isWeekday && !market.holidays.includes(dayCode(time));
    return { date, lots: isCounted ? market.warehouseReceipts(product, time) : null };
  });
}

/** The lots registered in some years, to be laid over one another. */
export function seasonalReceipts(
  view: MarketView,
  product: Product,
  years: readonly number[],
): SeasonalReceipts {
  const lines = years.map((year) => [`year${year}`, countsOf(view, product, year).map(({ lots }) => lots)]);
  return { dataCategory: LABELS, ...Object.fromEntries(lines) };
}

/** The same of all years, and one after the other. */
export function receiptHistory(view: MarketView, product: Product): WarehouseHistoryReply {
  const years = Array.from({ length: wallClock(view.at).year - FIRST_YEAR + 1 }, (_, i) => FIRST_YEAR + i);
  const counts = years
    .flatMap((year) => countsOf(view, product, year))
    .flatMap(({ date, lots }) => (lots === null ? [] : [{ date, lots }]));
  return {
    ...seasonalReceipts(view, product, years),
    category: counts.map(({ date }) => date),
    value: counts.map(({ lots }) => lots),
    value2: counts.map(({ lots }, i) => lots - (counts[i - 1]?.lots ?? lots)),
  };
}
