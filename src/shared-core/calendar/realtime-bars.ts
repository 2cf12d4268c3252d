/*
 * Merges one live price into the last bar of a series. The moment is first assigned to a trading
 * day, then to the time of its period, and comparing that time with the last bar's decides between
 * updating, appending and asking for a reload. The given bar is not changed; a new object is
 * returned.
 */
import { type Moment, startOfDay } from '../clock';
import { calculateTickTime } from './bar-times';
import type { HolidaySet, SessionConfig } from './session-types';
import { TradingHours } from './trading-hours';

export interface Bar {
  /** Epoch milliseconds. */
  time: number;
  open: number;
  high: number;
  low: number;
  close: number;
  volume?: number;
}

export interface BarRequest<T extends Bar = Bar> {
  price: number;
  resolution: string;
  /** A single-value series: each value replaces the last one of its period. */
  isVolatilityData?: boolean;
  lastBar?: T | null;
  /**
   * Counts as true when left out.
   */
  hasNightTrading?: boolean;
  baseTime?: Moment;
  sessionConfig: SessionConfig;
  holidaysSet: HolidaySet;
  isAdvancedTradingView?: boolean;
}

export interface BarResult<T extends Bar = Bar> {
  bar: T | Bar;
  isNewBar: boolean;
  /** The tick lies before the last bar: the series has to be loaded anew. */
  needsResetCache?: boolean;
}

export function updateExistingBar<T extends Bar>(
  lastBar: T,
  price: number,
  time: number,
  isVolatilityData: boolean,
): T | Bar {
  // Starting afresh drops the earlier high and low, the volume and any extra fields of the last
  // bar.
  if (isVolatilityData) return newBar(time, price);
  // Open, time and volume stay as they were. With high 105 and low 99, a price of 106 gives high
  // 106, low 99, close 106.
  return {
    ...lastBar,
    high: Math.max(lastBar.high, price),
    low: Math.min(lastBar.low, price),
    close: price,
  };
}

const newBar = (time: number, price: number): Bar => ({
  time,
  open: price,
  high: price,
  low: price,
  close: price,
  volume: 0,
});

/** The current bar of a series after one more live price. */
export async function createOrUpdateBarAsync<T extends Bar>(request: BarRequest<T>): Promise<BarResult<T>> {
  const { price, resolution, isVolatilityData = false, lastBar, hasNightTrading = true } = request;
  const { baseTime = Date.now(), sessionConfig, holidaysSet } = request;
  const tradingDate = new TradingHours(sessionConfig, holidaysSet, hasNightTrading).tradingDayOf(baseTime);
  // A daily bar of the same trading day keeps its own time, whatever clock time it carries. The
  // comparisons below then see equal times and update it instead of adding a second bar for that
  // day.
  const isLastBarOfTheDay =
    resolution === '1D' && !!lastBar && startOfDay(lastBar.time) === startOfDay(tradingDate);
  const time = isLastBarOfTheDay
    ? lastBar.time
    : calculateTickTime(
        resolution,
        baseTime,
        tradingDate,
        request.isAdvancedTradingView,
        sessionConfig,
        holidaysSet,
        hasNightTrading,
      );
  if (!lastBar || time > lastBar.time) return { bar: newBar(time, price), isNewBar: true };
  if (time < lastBar.time) return { bar: newBar(time, price), isNewBar: true, needsResetCache: true };
  return { bar: updateExistingBar(lastBar, price, time, isVolatilityData), isNewBar: false };
}
