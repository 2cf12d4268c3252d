import { isOptionGreekFullyValid } from '@/shared-core/quotes/greek-point';
import type { TradeItem } from '../trades/trade-types';
import {
  GREEK_DELTA_INDEX,
  GREEK_FWD_INDEX,
  GREEK_GAMMA_INDEX,
  GREEK_IV_INDEX,
  GREEK_THEO_INDEX,
  GREEK_THETA_INDEX,
  GREEK_VEGA_INDEX,
  type GreekSeriesRow,
} from './greek-series';
import { getElapsedTradingDays, toHolidayKeys } from './trading-time';

/** One leg of one trade with its series. */
export interface StrategyPosition {
  item: TradeItem;
  priceSeries: (readonly [time: string, price: number])[];
  quantity: number;
  /** Of the trade. */
  code: string;
  instrumentType?: 'option' | 'future' | 'etf';
  greekSeries?: GreekSeriesRow[];
}

export const PROFIT_COMPONENT_KEYS = [
  'deltaProfit',
  'gammaProfit',
  'vegaProfit',
  'thetaProfit',
  'residualProfit',
] as const;

/** A profit and what it comes from; the parts add up to the total. */
export type ProfitComponents = Record<'totalProfit' | (typeof PROFIT_COMPONENT_KEYS)[number], number>;

export const EMPTY_COMPONENT: Readonly<ProfitComponents> = {
  totalProfit: 0,
  deltaProfit: 0,
  gammaProfit: 0,
  vegaProfit: 0,
  thetaProfit: 0,
  residualProfit: 0,
};

export interface PositionAttribution {
  /** Per unit of the instrument. */
  byTime: Map<string, ProfitComponents>;
  code: string;
}

/** Splits a position's profit into the parts that its greeks explain, each from one known point to the next. */
export function computePositionAttribution(
  position: StrategyPosition,
  holidays: readonly string[] = [],
): PositionAttribution {
  return attributePosition(position, toHolidayKeys(holidays));
}

export function attributePosition(
  position: StrategyPosition,
  holidays: ReadonlySet<string>,
): PositionAttribution {
  const basis = position.item.basis ?? 0;
  const byTime =
    position.instrumentType === 'option'
      ? attributeOption(position.greekSeries ?? [], basis, holidays)
      : attributeLinear(position.priceSeries, basis);
  return { byTime, code: position.code };
}

function attributeOption(rows: readonly GreekSeriesRow[], basis: number, holidays: ReadonlySet<string>) {
  const byTime = new Map<string, ProfitComponents>();
  const sums = { deltaProfit: 0, gammaProfit: 0, vegaProfit: 0, thetaProfit: 0 };
  let last: GreekSeriesRow | undefined;
  for (const row of rows) {
    if (!isOptionGreekFullyValid(row)) continue;
    if (last) {
      const from = last;
      const change = (index: number) => read(row, index) - read(from, index);
      const move = change(GREEK_FWD_INDEX);
      sums.deltaProfit += read(from, GREEK_DELTA_INDEX) * move;
      sums.gammaProfit += 0.5 * read(from, GREEK_GAMMA_INDEX) * move ** 2;
      sums.vegaProfit += read(from, GREEK_VEGA_INDEX) * change(GREEK_IV_INDEX);
      sums.thetaProfit += read(from, GREEK_THETA_INDEX) * getElapsedTradingDays(from[0], row[0], holidays);
    }
    byTime.set(row[0], withResidual(read(row, GREEK_THEO_INDEX) - basis, sums));
    last = row;
  }
  return byTime;
}

const read = (row: GreekSeriesRow, index: number) => row[index] as number;

/** Futures and funds: all that happens within the series is delta. */
function attributeLinear(prices: StrategyPosition['priceSeries'], basis: number) {
  const byTime = new Map<string, ProfitComponents>();
  let deltaProfit = 0;
  let last: number | undefined;
  for (const [time, price] of prices) {
    const change = last === undefined ? 0 : price - last;
    if (Number.isFinite(change)) deltaProfit += change;
    byTime.set(time, withResidual(price - basis, { deltaProfit }));
    last = price;
  }
  return byTime;
}

function withResidual(totalProfit: number, explained: Partial<ProfitComponents>): ProfitComponents {
  const sum = Object.values(explained).reduce((total, part) => total + part, 0);
  return { ...EMPTY_COMPONENT, ...explained, totalProfit, residualProfit: totalProfit - sum };
}
