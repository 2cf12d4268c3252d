import type { Strategy } from '../strategy/strategy';

/** One price of the underlying that the strategy is valued at. */
export interface PriceRow {
  price: number;
  /** Distance from the current price in percent. */
  percent: number;
  /** The current price lies between this row and the one above. */
  showLine: boolean;
  isStrike?: boolean;
}

export const MIN_PRICE_ROW_COUNT = 4;
const ROW_HEIGHT = 20;

/** Parts of a unit that prices are rounded to, by the rows for each unit of the range. */
const GRIDS: readonly (readonly [rowsPerUnit: number, increment: number])[] = [
  [5000, 100000],
  [1000, 10000],
  [500, 1000],
  [100, 500],
  [20, 100],
  [6, 50],
  [2, 10],
  [1, 2],
];

export function calculateIncrement(rangeSize: number, rowCount: number): number {
  return GRIDS.find(([rowsPerUnit]) => rangeSize < rowCount / rowsPerUnit)?.[1] ?? 1;
}

export function roundPrice(price: number, rangeSize: number, rowCount: number, increment: number): number {
  return rangeSize < rowCount ? Math.round(price * increment) / increment : Math.round(price);
}

/** Prices within the range around the current one, highest first, on request with the strategy's strikes. */
export function generatePricePoints(
  height: number,
  strategy: Strategy,
  range: number,
  includeStrategyStrikes = false,
): PriceRow[] {
  const current = strategy.underlying?.quote.last ?? Number.NaN;
  const rowCount = Math.max(MIN_PRICE_ROW_COUNT, Math.floor(height / ROW_HEIGHT));
  const lower = Math.max(current - current * range, 0);
  const upper = current + current * range;
  const size = upper - lower;
  const increment = calculateIncrement(size, rowCount);
  const rows = new Map<number, PriceRow>();
  const toRow = (price: number) => ({
    price,
    percent: ((price - current) / current) * 100,
    showLine: false,
  });

  let isAbove = true;
  for (let i = rowCount; i >= 0; i--) {
    const price = roundPrice(lower + (i / rowCount) * size, size, rowCount, increment);
    const showLine = isAbove && price < current;
    if (showLine) isAbove = false;
    if (!rows.has(price)) rows.set(price, { ...toRow(price), showLine });
  }
  for (const strike of includeStrategyStrikes ? strategy.strikes : []) {
    if (strike >= lower && strike <= upper) {
      rows.set(strike, { ...(rows.get(strike) ?? toRow(strike)), isStrike: true });
    }
  }
  return [...rows.values()].sort((a, b) => b.price - a.price);
}
