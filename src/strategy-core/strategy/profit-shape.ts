import { bisect } from '../math/bisection-solver';
import type { Breakeven, StrategyView } from './strategy-view';

export interface MaxProfitAndLoss {
  maxProfit: number;
  maxLoss: number;
}

export interface ProfitLossCharacteristics {
  zeroes: Breakeven[];
  /** Prices where the slope changes its sign. */
  derivativeZeroes: number[];
  /** The prices that were looked at. */
  low: number;
  high: number;
  /** The extremes of the profit there and at a price of 0. */
  lowest: number;
  highest: number;
}

/** The profit at a price of the underlying. */
interface Point {
  at: number;
  profit: number;
}

type Profit = (price: number) => number;

const MAX_HALVINGS = 30;
/** Sampled width on either side of the price, in implied moves. */
const SAMPLED_MOVES = 5;
/** The same as a part of the price, where no volatility is known. */
const SAMPLED_WIDTH = 0.5;

const lastPrice = (strategy: StrategyView) => strategy.underlying?.quote.last ?? Number.NaN;

/** A price far enough out to stand for "without limit". */
export const getRightBound = (strategy: StrategyView) => 100 * lastPrice(strategy);

const getIncrement = (strategy: StrategyView) => strategy.underlying?.profile.priceFormat.increment ?? 0.01;

/** A profit that is smaller than this is none: it would only show the noise of the pricing. */
const getResolution = (strategy: StrategyView) => getIncrement(strategy) / 10;

export function accountForCommissions(strategy: StrategyView, value: number): number {
  const { realized, unrealized } = strategy.stats.commissionLoss;
  return value - unrealized - realized;
}

function getProfit(strategy: StrategyView, days: number): Profit {
  const { basis } = strategy.stats;
  const resolution = getResolution(strategy);
  return (price) => {
    const profit = accountForCommissions(strategy, strategy.getTheoreticalPrice(price, days)) - basis;
    return Math.abs(profit) < resolution ? 0 : profit;
  };
}

/**
 * Whether the value at the earliest expiration is straight between the strikes. An option of a later month has time
 * value left then, and an underlying of another month moves in a ratio of its own.
 */
function isStraight({ openOptions, openEquities, underlying }: StrategyView): boolean {
  const [first] = openOptions;
  return (
    openOptions.every((item) => item.instrument.series === first?.instrument.series) &&
    openEquities.every((item) => item.instrument === underlying)
  );
}

/** What the strategy gains for each unit that a very high price still rises: calls and legs on the underlying. */
export function getSlopeAtTop({ openOptions, openEquities }: StrategyView): number {
  const rising = [...openOptions.filter((item) => item.isCall), ...openEquities];
  return rising.reduce((sum, item) => sum + item.quantity * item.multiplier, 0);
}

/** Futures of several months that cancel out: all that they earn lies in the difference, which nothing here tells. */
const isFuturesSpread = (strategy: StrategyView): boolean =>
  strategy.openOptions.length === 0 &&
  new Set(strategy.openEquities.map((item) => item.instrument)).size > 1 &&
  getSlopeAtTop(strategy) === 0;

/** Extremes of the profit at the earliest expiration. */
export function getMaxProfitAndLoss(strategy: StrategyView): MaxProfitAndLoss {
  if (isFuturesSpread(strategy)) return { maxProfit: Number.NaN, maxLoss: Number.NaN };
  const { lowest, highest } = isStraight(strategy)
    ? getExtremes([0, ...strategy.strikes].map(getProfit(strategy, 0)))
    : strategy.stats.plFunctionCharacteristics;
  const slope = getSlopeAtTop(strategy);
  // An infinite part leaves an unknown profit unknown.
  return {
    maxProfit: slope > 0 ? highest + Number.POSITIVE_INFINITY : highest,
    maxLoss: slope < 0 ? Number.POSITIVE_INFINITY - lowest : 0 - lowest,
  };
}

const getExtremes = (values: readonly number[]) => ({
  lowest: Math.min(...values),
  highest: Math.max(...values),
});

export function getBreakevens(
  strategy: StrategyView,
  days: number,
  getCharacteristics: () => ProfitLossCharacteristics,
): Breakeven[] {
  if (isFuturesSpread(strategy)) return [];
  if (days !== 0 || !isStraight(strategy)) return getCharacteristics().zeroes;
  const profit = getProfit(strategy, 0);
  const points = [0, ...strategy.strikes, getRightBound(strategy)].map((at) => ({ at, profit: profit(at) }));
  return findCrossings(points, getIncrement(strategy), (from, to) => {
    const share = -from.profit / (to.profit - from.profit);
    return from.at + share * (to.at - from.at);
  });
}

/** Where the profit changes its sign. A single point at 0 is one break-even; a stretch at 0 has two, its ends. */
function findCrossings(
  points: readonly Point[],
  closest: number,
  locate: (from: Point, to: Point) => number,
): Breakeven[] {
  const found: Breakeven[] = [];
  points.slice(1).forEach((to, index) => {
    const from = points[index]!;
    const direction = compareSigns(from.profit, to.profit);
    if (direction === 0) return;
    const at = locate(from, to);
    const previous = found.at(-1);
    if (!previous || at - previous.at >= closest) found.push({ at, direction });
  });
  return found;
}

/** The stretches of price in which the strategy ends with a profit at the earliest expiration. */
export function getProfitableStretches(strategy: StrategyView): { from: number; to: number }[] {
  const profit = getProfit(strategy, 0);
  const { low, high } = isStraight(strategy)
    ? { low: 0, high: getRightBound(strategy) }
    : strategy.stats.plFunctionCharacteristics;
  const edges = strategy.stats.breakevens.map(({ at }) => at);
  return [low, ...edges].flatMap((start, index) => {
    const end = edges[index] ?? high;
    if (!(profit((start + end) / 2) > 0)) return [];
    return [{ from: index === 0 ? 0 : start, to: edges[index] ?? Number.POSITIVE_INFINITY }];
  });
}

/** Samples the profit around the price for its extremes, zeroes and turning points. */
export function getProfitLossFunctionCharacteristics(
  strategy: StrategyView,
  days: number,
  steps = 500,
): ProfitLossCharacteristics {
  const series = strategy.latestSeries;
  if (strategy.openItems.length === 0 || !series || !strategy.underlying) {
    return { zeroes: [], derivativeZeroes: [], low: 0, high: 0, lowest: 0, highest: 0 };
  }
  const price = lastPrice(strategy);
  const moves = SAMPLED_MOVES * series.impliedMove * Math.max(1, strategy.getIvMultiplier(series));
  const width = moves > 0 ? moves : SAMPLED_WIDTH * price;
  const low = Math.min(Math.max(0, price - width), ...strategy.strikes);
  const high = Math.max(price + width, ...strategy.strikes);
  const profit = getProfit(strategy, days);
  const resolution = getResolution(strategy);

  const samples = Array.from({ length: steps + 1 }, (_, index) => {
    const at = low + (index / steps) * (high - low);
    return { at, profit: profit(at) };
  });
  const points = dropFlatStretches(samples, resolution);
  const derivativeZeroes = findTurns(points, profit, resolution);
  return {
    zeroes: findCrossings(points, getIncrement(strategy), (from, to) =>
      bisect(profit, from.at, to.at, resolution, MAX_HALVINGS),
    ),
    derivativeZeroes,
    low,
    high,
    ...getExtremes([
      ...samples.map((point) => point.profit),
      ...[0, ...strategy.strikes, ...derivativeZeroes].map(profit),
    ]),
  };
}

/** Leaves out the points that hardly differ from the one before. */
function dropFlatStretches([first, ...others]: readonly Point[], resolution: number): Point[] {
  const points = first ? [first] : [];
  for (const point of others) {
    if (Math.abs(point.profit - points.at(-1)!.profit) >= resolution) points.push(point);
  }
  return points;
}

function findTurns(points: readonly Point[], profit: Profit, resolution: number): number[] {
  const slope = (x: number) => profit(x + resolution) - profit(x);
  return points.slice(2).flatMap((after, index) => {
    const [before, middle] = [points[index]!, points[index + 1]!];
    const turns = middle.profit > before.profit !== after.profit > middle.profit;
    return turns ? [bisect(slope, before.at, after.at, resolution, MAX_HALVINGS)] : [];
  });
}

/** Which way the sign changes from one value to the next; 0 when it stays. */
function compareSigns(from: number, to: number): 1 | -1 | 0 {
  const change = Math.sign(to) - Math.sign(from);
  return change > 0 ? 1 : change < 0 ? -1 : 0;
}
