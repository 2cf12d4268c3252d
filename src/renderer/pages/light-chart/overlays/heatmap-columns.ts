import type { DailyTimeSeries } from '@/strategy-core/session/session-types';
import type { ProfitCell } from '@/strategy-core/table/profit-table';

interface HeatLevel {
  readonly price: number;
  /** None while a leg has no price to reckon from. */
  readonly cell: ProfitCell | undefined;
}

/** What the strategy is worth from one trading day on, by the price of the underlying. */
export interface HeatColumn {
  /** 00:00 UTC of the trading day. */
  readonly time: number;
  /** The cheapest first. */
  readonly levels: readonly HeatLevel[];
  /** The largest profit or loss of the column; at least 1. */
  readonly scale: number;
}

/**
 * The sampled days of a strategy on the trading days of a chart: one on a closed day stands on the next that is open,
 * and of several on one day the last counts.
 */
export function placeColumns(
  series: readonly DailyTimeSeries[],
  tradingDays: readonly number[],
): readonly HeatColumn[] {
  const columns = new Map<number, HeatColumn>();
  for (const { time, timelineData } of series) {
    const day = Date.UTC(time.year, time.month - 1, time.day);
    const place = tradingDays.find((one) => one >= day);
    const levels = Object.entries(timelineData)
      .map(([price, cell]) => ({
        price: Number(price),
        cell: Number.isFinite(cell.value) ? cell : undefined,
      }))
      .sort((one, other) => one.price - other.price);
    if (place === undefined || levels.length < 2) continue;
    const scale = levels.reduce((most, { cell }) => Math.max(most, Math.abs(cell?.value ?? 0)), 1);
    columns.set(place, { time: place, levels, scale });
  }
  return [...columns.values()].sort((one, other) => one.time - other.time);
}

/** The column that reaches over a day: each does up to the next one. */
export const columnAt = (columns: readonly HeatColumn[], time: number): HeatColumn | undefined =>
  time > (columns.at(-1)?.time ?? 0) ? undefined : columns.findLast((column) => column.time <= time);

/** The level nearest to a price, the lower one of two; none outside of all levels. */
export function findClosestPrice(price: number, { levels }: HeatColumn): HeatLevel | undefined {
  const above = levels.findIndex((level) => level.price >= price);
  const [upper, lower] = [levels[above], levels[above - 1]];
  if (!upper || !lower) return upper?.price === price ? upper : undefined;
  return upper.price - price < price - lower.price ? upper : lower;
}
