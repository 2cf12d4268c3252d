import { addDays, formatTime, shanghaiTime, wallClock, weekdayOf } from '@/shared-core/clock';
import type { ProductProfile } from '@/shared-core/products/product-profile';

export interface ExpiryCalendarProduct {
  product_alias: string;
  prodUnd: string;
  /** YYYYMM */
  exp: string;
}

/** What expires on one day at one exchange. */
export interface ExpiryCalendarItem {
  exchange: string;
  products: ExpiryCalendarProduct[];
}

/** By day, YYYYMMDD. */
export type ExpiryCalendarData = ReadonlyMap<string, readonly ExpiryCalendarItem[]>;

type Profile = Pick<ProductProfile, 'exchange' | 'productAlias' | 'productUnd' | 'availableExpirations'>;

/** Exchanges and their products in the order of the profiles. */
export function groupByExpiryDate(profiles: readonly Profile[]): ExpiryCalendarData {
  const days = new Map<string, ExpiryCalendarItem[]>();
  for (const { exchange, productAlias, productUnd, availableExpirations } of profiles) {
    for (const { exp, expDate } of availableExpirations) {
      if (!expDate) continue;
      const items = days.get(expDate) ?? [];
      days.set(expDate, items);
      let item = items.find((known) => known.exchange === exchange);
      if (!item) {
        item = { exchange, products: [] };
        items.push(item);
      }
      item.products.push({ product_alias: productAlias, prodUnd: productUnd, exp });
    }
  }
  return days;
}

/** Tells one set of expiries from another, in whichever order they come. */
export const buildExpiryKey = (profiles: readonly Profile[]): string =>
  profiles
    .flatMap(({ exchange, productAlias, productUnd, availableExpirations }) =>
      availableExpirations.map(({ exp, expDate }) =>
        [expDate, exchange, productAlias, productUnd, exp].join('|'),
      ),
    )
    .sort()
    .join();

export interface DayCell {
  /** YYYYMMDD */
  key: string;
  date: number;
  currentMonth: boolean;
}

export function startOfMonth(moment: number, monthsLater = 0): number {
  const { year, month } = wallClock(moment);
  return shanghaiTime(year, month + monthsLater, 1);
}

/** The days of a month in whole weeks, which begin on Sunday. */
export function buildMonthGrid(moment: number): DayCell[] {
  const first = startOfMonth(moment);
  const before = weekdayOf(first);
  const days = wallClock(addDays(startOfMonth(moment, 1), -1)).day;
  return Array.from({ length: Math.ceil((before + days) / 7) * 7 }, (_, place) => {
    const date = addDays(first, place - before);
    return {
      key: formatTime(date, 'YYYYMMDD'),
      date,
      currentMonth: place >= before && place < before + days,
    };
  });
}
