import { bisect } from '../math/bisection-solver';
import { getApproaching } from '../math/strategy-math';
import type { Breakeven, StrategyView } from './strategy-view';

export interface MaxProfitAndLoss {
  maxProfit: number;
  maxLoss: number;
}

export interface ProfitLossCharacteristics {
  zeroes: Breakeven[];
  /** Prices where the slope changes its sign. */
  derivativeZeroes: number[];
}

/** A change of value that counts as one. */
const NOTICEABLE = 0.0001;
const MAX_HALVINGS = 30;
/** Sampled width on either side of the price, in implied moves. */
const SAMPLED_MOVES = 5;

const lastPrice = (strategy: StrategyView) => strategy.underlying?.quote.last ?? Number.NaN;

/** A price far enough out to stand for "without limit". */
export const getRightBound = (strategy: StrategyView) => 100 * lastPrice(strategy);

export function accountForCommissions(strategy: StrategyView, value: number): number {
  const { realized, unrealized } = strategy.stats.commissionLoss;
  return value - unrealized - realized;
}

const getProfit = (strategy: StrategyView, days: number) => {
  const { basis } = strategy.stats;
  return (price: number) =>
    accountForCommissions(strategy, strategy.getTheoreticalPrice(price, days)) - basis;
};

/** Extremes of the value at the earliest expiration. */
export function getMaxProfitAndLoss(strategy: StrategyView): MaxProfitAndLoss {
  const value = (price: number) => strategy.getTheoreticalPrice(price, 0);
  const rightBound = getRightBound(strategy);
  const values: number[] = [];

  if (strategy.earliestSeries === strategy.latestSeries) {
    // The value is straight between strikes: it is enough to look at them and at where it heads beyond the last.
    const { strikes } = strategy;
    for (const price of [0, ...strikes, (strikes.at(-1) ?? lastPrice(strategy)) + rightBound]) {
      values.push(value(price));
    }
    const [beforeLast = 0, last = 0] = values.slice(-2);
    if (last > beforeLast + NOTICEABLE) values.push(Number.POSITIVE_INFINITY);
    if (last < beforeLast - NOTICEABLE) values.push(Number.NEGATIVE_INFINITY);
  } else {
    values.push(...strategy.stats.plFunctionCharacteristics.derivativeZeroes.map(value), value(0));
    values.push(getApproaching(value, rightBound, 1));
  }

  const { basis } = strategy.stats;
  return {
    maxProfit: accountForCommissions(strategy, Math.max(...values)) - basis,
    maxLoss: basis - accountForCommissions(strategy, Math.min(...values)),
  };
}

export function getBreakevens(
  strategy: StrategyView,
  days: number,
  getCharacteristics: () => ProfitLossCharacteristics,
): Breakeven[] {
  const found =
    strategy.series.length <= 1 && days === 0 ? getStraightCrossings(strategy) : getCharacteristics().zeroes;
  const distinct = new Map<number, Breakeven>();
  for (const breakeven of found) if (!distinct.has(breakeven.at)) distinct.set(breakeven.at, breakeven);
  return [...distinct.values()].sort((a, b) => a.at - b.at);
}

/** Zeroes of a profit that is straight between strikes. */
function getStraightCrossings(strategy: StrategyView): Breakeven[] {
  const profit = getProfit(strategy, 0);
  const points = [0, ...strategy.strikes, getRightBound(strategy)].map((at) => ({ at, profit: profit(at) }));
  return points.slice(1).flatMap((point, index) => {
    const previous = points[index]!;
    const direction = compareSigns(previous.profit, point.profit);
    if (direction === 0) return [];
    const share = -previous.profit / (point.profit - previous.profit);
    return [{ at: previous.at + share * (point.at - previous.at), direction }];
  });
}

/** Samples the profit around the price for its zeroes and turning points. */
export function getProfitLossFunctionCharacteristics(
  strategy: StrategyView,
  days: number,
  steps = 500,
): ProfitLossCharacteristics {
  const zeroes: Breakeven[] = [];
  const derivativeZeroes: number[] = [];
  const series = strategy.latestSeries;
  if (strategy.openItems.length === 0 || !series || !strategy.underlying) return { zeroes, derivativeZeroes };

  const price = lastPrice(strategy);
  const width = SAMPLED_MOVES * series.impliedMove * Math.max(1, strategy.getIvMultiplier(series));
  const low = Math.min(Math.max(0, price - width), ...strategy.strikes);
  const high = Math.max(price + width, ...strategy.strikes);
  const step = (high - low) / steps;
  const resolution = strategy.underlying.profile.priceFormat.increment / 10;

  const profit = getProfit(strategy, days);
  const slope = (x: number) => (profit(x + resolution) - profit(x)) / resolution;
  let last: { value: number; slope: number } | undefined;

  for (let i = 0; i < steps; i++) {
    const x = low + i * step;
    const value = profit(x);
    // Flat stretches would only show the noise of the pricing.
    if (Math.abs(value - (last?.value ?? 0)) < resolution) continue;
    const point = { value, slope: (profit(x + resolution) - value) / resolution };
    if (i > 0) {
      const direction = compareSigns(last?.value ?? 0, value);
      if (direction !== 0) {
        zeroes.push({ at: bisect(profit, x - step, x, resolution, MAX_HALVINGS), direction });
      } else if (compareSigns(last?.slope ?? 0, point.slope) !== 0) {
        derivativeZeroes.push(bisect(slope, x - step, x + step, resolution, MAX_HALVINGS));
      }
    }
    last = point;
  }
  return { zeroes, derivativeZeroes };
}

/** Which way the sign changes from one value to the next; 0 when it stays. */
function compareSigns(from: number, to: number): 1 | -1 | 0 {
  const change = Math.sign(to) - Math.sign(from);
  return change > 0 ? 1 : change < 0 ? -1 : 0;
}
