import { DAY_MS, type Moment, startOfDay, wallClock } from '@/shared-core/clock';
import type { Product } from '../catalogue/products';
import { driftAt, hashOf, type Key, normalAt, uniformAt } from '../random-stream';

/** Financial products and freight are delivered in cash. */
export function hasWarehouse({ sector, isOverseas }: Product): boolean {
  return !isOverseas && sector.code !== 'EQ' && sector.code !== 'BD' && sector.code !== 'SP';
}

/** What spoils is struck off at the end of one of these months, each product in its own. */
const CLEARING_MONTHS = [3, 7, 9, 11];
/** On this share of days nothing is brought in or taken out. */
const QUIET_SHARE = 0.45;

const isPerishable = ({ sector, group }: Product) => sector.code === 'AG' || group === '橡胶';

/** Registered lots on a date. Harvests come in, are used up and struck off; other stocks swell and ebb for years. */
export function warehouseReceiptsOn(seed: Key, product: Product, date: Moment): number {
  if (!hasWarehouse(product)) return 0;
  const hash = hashOf(seed, 'warehouse', product.code);
  const today = startOfDay(date) / DAY_MS;
  let day = today;
  const usual = product.openInterest * 0.02;
  const unrest = (period: number) => driftAt(hash + period, day, period);
  if (!isPerishable(product)) {
    while (uniformAt(hash, day) < QUIET_SHARE) day--;
    return Math.round(usual * Math.exp(0.6 * unrest(300) + 0.3 * unrest(70) + 0.08 * unrest(12)));
  }
  const clearing = CLEARING_MONTHS[hash % CLEARING_MONTHS.length]!;
  const { year, month, day: dayOfMonth } = wallClock(date);
  const season = month > clearing ? year + 1 : year;
  const monthsIn = ((month - clearing + 11) % 12) + (dayOfMonth - 1) / 31;
  // The first days of a season never show the stock of the last one.
  while (uniformAt(hash, day) < QUIET_SHARE && monthsIn > 0.3) day--;
  const done = Math.max(0, monthsIn - (today - day) / 31) / 12;
  const filled = (done / 0.4) ** 1.5 * Math.exp(1.5 * (1 - done / 0.4));
  const harvest = Math.exp(0.6 * normalAt(hash, season) + 0.2 * unrest(70) + 0.06 * unrest(12));
  return Math.round(usual * 1.5 * harvest * (0.03 + filled));
}
