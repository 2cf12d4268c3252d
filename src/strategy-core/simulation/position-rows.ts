import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { computeLatestInstrumentAttributionRows } from '../attribution/portfolio-attribution';
import type { StrategyPosition } from '../attribution/position-attribution';
import { getCardKey, type InstrumentCard } from './instrument-cards';

export interface SimulatedPositionRow {
  /** The card's id. */
  key: string;
  symbol: string;
  quantity: number;
  /** Opening price per unit, over all trades that hold the instrument. */
  basis: number;
  /** Signed: negative for what was sold. */
  cost: number;
  latestPrice: number | null;
  /** Not known without a price, or without the one at which it was opened. */
  profit: number | null;
}

/** What is held of each instrument; trades that share one are added up. */
export function buildSimulatedPositionRows(
  cards: readonly InstrumentCard[],
  positions: readonly StrategyPosition[],
  holidays: readonly string[] = [],
): SimulatedPositionRow[] {
  const attributed = computeLatestInstrumentAttributionRows(positions, holidays);
  return cards.map((card) => {
    const held = positions
      .filter(({ item }) => getCardKey(item.instr) === card.id)
      .map(({ item, quantity }) => ({
        quantity,
        basis: item.basis ?? Number.NaN,
        multiplier: item.multiplier ?? 1,
      }));
    const rows = attributed.filter((row) => getCardKey(row.key) === card.id);
    const latestPrice = rows.at(-1)?.latestPrice ?? getLastNonNullPrice(card);
    const quantity = sum(held, (leg) => leg.quantity);
    const size = sum(held, (leg) => Math.abs(leg.quantity));
    return {
      key: card.id,
      symbol: card.title,
      quantity,
      basis:
        size === 0 ? (held[0]?.basis ?? 0) : sum(held, (leg) => leg.basis * Math.abs(leg.quantity)) / size,
      cost: sum(held, (leg) => leg.basis * leg.quantity * leg.multiplier),
      latestPrice,
      profit: toFiniteNumberOrNull(
        rows.length > 0
          ? sum(rows, (row) => row.profit)
          : latestPrice === null
            ? null
            : sum(held, (leg) => (latestPrice - leg.basis) * leg.quantity * leg.multiplier),
      ),
    };
  });
}

const sum = <T>(values: readonly T[], read: (value: T) => number) =>
  values.reduce((total, value) => total + read(value), 0);

function getLastNonNullPrice({ series }: InstrumentCard): number | null {
  return series.findLast(([, price]) => price !== null)?.[1] ?? null;
}
