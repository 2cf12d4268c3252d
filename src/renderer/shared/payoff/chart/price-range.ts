import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { Strategy } from '@/strategy-core/strategy/strategy';

/** Room beyond a target that would lie outside, as a share of its price. */
const TARGET_ROOM = 0.1;

export type ChartTarget = number | readonly number[] | null;

export function getTargetPrices(target: ChartTarget | undefined): number[] {
  return [target].flat().filter(isFiniteNumber);
}

export function resolveChartPrice(price: number | null | undefined, fallback: number): number {
  return isFiniteNumber(price) && price > 0 ? price : fallback;
}

/** Whether the underlying has a price, without which a chart has no middle. */
export const hasChartPrice = ({ underlying }: Strategy, price?: number | null): boolean =>
  resolveChartPrice(price, underlying?.quote.last ?? 0) > 0;

/** The prices that the chart shows: so much of the price to both sides, and as far as the targets reach. */
export function getPriceRange(
  price: number,
  range: number,
  targets: readonly number[],
): [lowest: number, highest: number] {
  if (!(range > 0)) throw new Error('图表范围必须为正数');
  let lowest = price - price * range;
  let highest = price + price * range;
  for (const target of targets) {
    if (target < lowest) lowest = target - TARGET_ROOM * target;
    if (target > highest) highest = target + TARGET_ROOM * target;
  }
  return [Math.max(0, lowest), highest];
}
