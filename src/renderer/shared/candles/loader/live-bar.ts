import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { barTimestamp } from '@/shared-core/calendar/bar-times';
import type { TradingHours } from '@/shared-core/calendar/trading-hours';
import { isDisplayablePrice } from '@/shared-core/format/prices';
import { toFigureOrNull } from '@/shared-core/records';
import { recordTime } from '@/shared-realtime/record-time';
import type { StreamRecord } from '@/shared-realtime/subscription-filter';
import type { KlineBar, KlineSeries } from './kline-series';

/** The bar that ticks go into, and how much of the day's volume the bars hold already. */
export interface LiveBarState {
  bar: KlineBar | null;
  cumulative?: number | undefined;
  /** YYYYMMDD: the trading day to which `cumulative` belongs. */
  tradingDay?: string;
}

/** A quote; some sources say with it between which prices the whole trading day has stood so far. */
export interface LiveTick extends MarketTick {
  readonly day?: { readonly open: number; readonly high: number; readonly low: number };
}

/** The running bar after a tick, or the one that it opens; nothing when the tick has no place. */
export function mergeTick(
  state: LiveBarState,
  tick: LiveTick,
  timestamp: number,
  { freq, tradingDay, hideVolume }: Pick<KlineSeries, 'freq' | 'tradingDay' | 'hideVolume'>,
): KlineBar | null {
  const { lastPrice: price, volume, openInterest } = tick;
  // A record of the service need not say how many lots there are.
  const isCounted = Number.isFinite(volume);
  const live = state.bar;
  if (!isDisplayablePrice(price) || (live && live.timestamp > timestamp)) return null;
  const before = state.tradingDay === tradingDay ? state.cumulative : undefined;
  // Until its first trade a day stands at the one price of the day before, which is no part of its bar.
  const isUntraded = live?.volume === 0 && live.high === live.low;
  const isFirstTrade = freq === '1D' && isUntraded && !before && volume > 0;
  const same = live?.timestamp === timestamp && !isFirstTrade ? live : null;
  // Only its orders have changed: the price is still that of the period before.
  if (!same && volume === before) return null;
  const day = freq === '1D' ? tick.day : undefined;
  const bar: KlineBar = {
    timestamp,
    open: same?.open ?? day?.open ?? price,
    high: Math.max(same?.high ?? price, day?.high ?? price, price),
    low: Math.min(same?.low ?? price, day?.low ?? price, price),
    close: price,
    openInterest: Number.isFinite(openInterest) ? openInterest : live?.openInterest,
  };
  if (live?.atmv !== undefined) bar.atmv = live.atmv;
  if (!hideVolume) {
    const added = before === undefined || !isCounted ? 0 : Math.max(0, volume - before);
    bar.volume = freq === '1D' && isCounted ? volume : (same?.volume ?? 0) + added;
  }
  state.bar = bar;
  // A tick from before the history was asked for must not count the lots since then twice, nor begin a past day anew.
  if (isCounted && tradingDay >= (state.tradingDay ?? '')) {
    // Fewer lots in a later period are those of another market: a practice account's front has its own.
    state.cumulative = same ? Math.max(volume, before ?? 0) : volume;
    state.tradingDay = tradingDay;
  }
  return bar;
}

export interface AtmvPoint {
  timestamp: number;
  value: number;
}

export function atmvPoint(
  record: StreamRecord,
  { freq, tradingDay }: Pick<KlineSeries, 'freq' | 'tradingDay'>,
  hours: TradingHours | null = null,
  arrivedAt?: number,
): AtmvPoint | null {
  const atmv = toFigureOrNull(record.atmv);
  if (atmv === null) return null;
  // On the stroke of a period it is the first of the next one.
  const moment = recordTime(record, arrivedAt) + 1;
  // By day it is filed under the calendar's date.
  return { timestamp: barTimestamp(freq, freq === '1D' ? '' : tradingDay, moment, null, hours), value: atmv };
}
