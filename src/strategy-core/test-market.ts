import { DateTime } from 'luxon';
import type { StrikeDto } from '@/shared-core/quotes/market-dto';
import { ClockContext } from './calendar/clock-context';
import { Expiration } from './calendar/expiration';
import type { MarketDataDto, SeriesDto, UnderlyingDto } from './instruments/market-data';
import { MarketDataBuilder } from './instruments/market-data-builder';
import type { StrategyContext } from './instruments/strategy-context';
import { OptionPricingCalculator } from './pricing/option-pricing-calculator';
import { ExerciseStyle, InstrumentType, OptionType, SettlementStyle } from './pricing/option-types';

// A small copper market for tests: two months of futures with options on each.

const NOW = '2025-05-26T15:00:00+08:00';
const ZONE = 'Asia/Shanghai';
const RATE = 0.02;

export interface MonthOptions {
  symbol: string;
  /** YYMMDD */
  exp: string;
  last: number;
  strikes?: number[];
  volatility?: number;
  multiplier?: number;
  /** Options on a fund: each delivers that many shares. */
  shares?: number;
}

export const JUNE: MonthOptions = { symbol: 'CU2506', exp: '250625', last: 100 };
export const JULY: MonthOptions = { symbol: 'CU2507', exp: '250725', last: 102 };

const STRIKES = Array.from({ length: 17 }, (_, index) => 80 + 2.5 * index);

/** Stops the engine's clock; the returned function lets it run again. */
export function freezeClock(now = NOW): () => void {
  const context = new ClockContext(now);
  return () => context.dispose();
}

export function createMarketData(months: MonthOptions[] = [JUNE, JULY]): MarketDataDto {
  return {
    context: {
      i: {
        i: months.map(createUnderlying),
        c: Object.fromEntries(months.map((month) => [month.symbol, [createSeries(month)]])),
        s: { day: { tz: ZONE, r: '9:00-15:00' } },
      },
      r: { '1d': RATE },
    },
  };
}

export function createContext(months?: MonthOptions[]): StrategyContext {
  return new MarketDataBuilder(createMarketData(months)).context;
}

function createUnderlying({
  symbol,
  last,
  shares,
  multiplier = shares ? 1 : 10,
}: MonthOptions): UnderlyingDto {
  return {
    s: symbol,
    n: symbol,
    t: shares ? InstrumentType.Fund : InstrumentType.Future,
    sh: 'day',
    pf: { type: 1, increment: 0.01, decimals: 2 },
    x: multiplier,
    l: last,
    p: last,
    cc: symbol.toLowerCase(),
  };
}

function createSeries(month: MonthOptions): SeriesDto {
  const { symbol, exp, strikes = STRIKES, shares, multiplier = shares ?? 10 } = month;
  return {
    n: `${symbol.replace(/\d+/, '')}:${exp}`,
    exp,
    x: multiplier,
    ss: SettlementStyle.Close,
    ae: ExerciseStyle.American,
    spc: shares ?? 1,
    pf: { type: 1, increment: 0.01, decimals: 2 },
    sh: 'day',
    s: Object.fromEntries(strikes.map((strike) => [String(strike), createPair(month, strike)])),
  };
}

/** Quoted one hundredth around the model's price. */
function createPair({ exp, last, volatility = 0.25 }: MonthOptions, strike: number): StrikeDto {
  const settlement = Expiration.of(exp).toDate(ZONE).set({ hour: 15 });
  const dte = settlement.diff(DateTime.fromISO(NOW)).as('days');
  const quote = (type: OptionType) => {
    const price = OptionPricingCalculator.getTheoreticalOptionPrice(
      last,
      strike,
      type,
      ExerciseStyle.American,
      dte,
      volatility,
      RATE,
      RATE,
    );
    return {
      b: price - 0.01,
      a: price + 0.01,
      p: price,
      f: last,
      iv: volatility * 100,
      cc: `${type}-${strike}`,
    };
  };
  return { c: quote(OptionType.Call), p: quote(OptionType.Put) };
}
