import { instantOf } from '@/shared-core/clock';
import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { isDisplayablePrice } from '@/shared-core/format/prices';
import { getKeyFromType } from '@/shared-core/instruments/instruments';
import { toFigureOrNull } from '@/shared-core/records';
import { getTradeItems, type SavedTrade, type TradeItem } from '../trades/trade-types';
import { GREEK_THEO_INDEX, type GreekSeriesRow, readGreek } from './greek-series';
import type { StrategyPosition } from './position-attribution';

/** The series of one instrument as the service returns them. */
export interface InstrumentSeriesResult {
  /** "option", "future" or "etf" */
  type: string;
  success?: boolean;
  productOpt?: string | null;
  productUnd?: string | null;
  exp?: string | null;
  right?: string | null;
  strike?: string | number | null;
  /** Time, price and further columns. */
  price_series?: readonly (readonly unknown[])[] | null;
  greek_series?: readonly (readonly unknown[])[] | null;
}

const TYPES = ['option', 'future', 'etf'] as const;
type InstrumentKind = (typeof TYPES)[number];

interface TradeLeg {
  trade: SavedTrade;
  item: TradeItem;
}

/** A position for each leg of the trades whose series came back, options first. */
export function convertInstrumentResultsToStrategyPositions(
  results: readonly InstrumentSeriesResult[],
  trades: readonly SavedTrade[],
  useSeriesFirstPointAsBasis: boolean,
  seriesWindowStartTime?: string,
): StrategyPosition[] {
  const legs = trades.flatMap((trade) => getTradeItems(trade).map((item) => ({ trade, item })));
  return TYPES.flatMap((type) => {
    const legsByKey = indexLegs(legs, type);
    return results
      .filter(
        (result) => result.type === type && (type !== 'option' || (result.success && result.price_series)),
      )
      .flatMap((result) =>
        (legsByKey.get(getResultKey(result, type)) ?? []).map((leg) => {
          const position = createPosition(result, type, leg);
          if (!useSeriesFirstPointAsBasis) return position;
          return withSeriesBasis(position, leg.trade, seriesWindowStartTime);
        }),
      );
  });
}

function indexLegs(legs: readonly TradeLeg[], type: InstrumentKind): Map<string, TradeLeg[]> {
  const index = new Map<string, TradeLeg[]>();
  for (const leg of legs) {
    const key = getKeyFromType(leg.item, type);
    if (key !== null) index.set(key, [...(index.get(key) ?? []), leg]);
  }
  return index;
}

function getResultKey(result: InstrumentSeriesResult, type: InstrumentKind): string {
  const { productOpt, productUnd, exp, right, strike } = result;
  if (type === 'option') return [productOpt, exp, right, strike].join(':');
  return `${productUnd}:${type === 'future' ? (exp ?? '') : ''}`;
}

function createPosition(
  result: InstrumentSeriesResult,
  type: InstrumentKind,
  { trade, item }: TradeLeg,
): StrategyPosition {
  const isHeld = createWindowTest(trade);
  const priceSeries = (result.price_series ?? []).flatMap(([time, value]) => {
    const price = toFigureOrNull(value);
    return isHeld(time) && isDisplayablePrice(price) ? [[String(time), price] as const] : [];
  });
  const position = {
    item,
    priceSeries,
    quantity: item.quantity ?? 0,
    code: trade.code,
    instrumentType: type,
  };
  if (type !== 'option') return position;
  const greekSeries = (result.greek_series ?? [])
    .filter(([time]) => isHeld(time))
    .map(([time, ...values]): GreekSeriesRow => [String(time), ...values.map(toFiniteNumberOrNull)]);
  return { ...position, greekSeries };
}

/** Whether the trade was open at a time; a time that cannot be read is let through. */
function createWindowTest({ created, closedAt }: SavedTrade): (time: unknown) => boolean {
  const opened = instantOf(created ?? '');
  const closed = instantOf(closedAt ?? '');
  return (time) => {
    const instant = instantOf(String(time));
    return !(instant < opened || instant > closed);
  };
}

/** Counts the profit from where the series begins, unless the trade was opened within the window. */
function withSeriesBasis(
  position: StrategyPosition,
  { created }: SavedTrade,
  windowStart: string | undefined,
): StrategyPosition {
  const { item, greekSeries, priceSeries } = position;
  const values = greekSeries?.map((row) => readGreek(row, GREEK_THEO_INDEX));
  const first = values?.find((value) => value !== null) ?? priceSeries[0]?.[1];
  const hasOwnBasis = Number.isFinite(item.basis) && instantOf(created ?? '') > instantOf(windowStart ?? '');
  return first === undefined || hasOwnBasis ? position : { ...position, item: { ...item, basis: first } };
}
