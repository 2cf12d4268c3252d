import { addDays, dayCode, parseDay } from '@/shared-core/clock';
import type { Product } from '../../market/catalogue/products';
import type { MarketView } from '../market-view';

/** The last instant of a trading day; nothing on a closed day. */
export function closingOf({ market }: MarketView, product: Product, day: string): number | undefined {
  const end = market.sessionsOn(day, product)?.segments.at(-1)?.end;
  return end === undefined ? undefined : end - 1;
}

/** The trading days that have ended by the last of them, in order. */
export function finishedDays(view: MarketView, product: Product, count: number, last?: string): string[] {
  const days: string[] = [];
  const from = parseDay(last ?? '') ?? view.at;
  // A year has more than twice as many days as it takes to find that many trading days.
  for (let back = 0; days.length < count && back < 2 * count + 20; back++) {
    const day = dayCode(addDays(from, -back));
    if ((closingOf(view, product, day) ?? Number.POSITIVE_INFINITY) < view.at) days.unshift(day);
  }
  return days;
}
