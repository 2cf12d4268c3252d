import type { Bar } from '@/charts/candlestick/bar';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import type { ChartRange } from '../settings/chart-periods';

/** What a chart shows. Another record is another series: the chart loads anew. */
export interface KlineSeries {
  /** The service's name of the price history; empty: there is nothing to load. */
  ticker: string;
  /** Empty: its volatilities are not wanted. */
  atmvTicker: string;
  freq: ChartFreq;
  range: ChartRange;
  /** Of the trading session: YYYYMMDD or YYYY-MM-DD. */
  tradingDay: string;
  hasNightTrading: boolean;
  hideVolume: boolean;
  exchange: string;
  /** Whose ticks move the last bar. */
  instrumentId: string;
  /** Whose live volatility is shown; empty: none. */
  symbolId: string;
  exp: string;
  pricePrecision: number;
}

/**
 * Daily bars stand at 00:00 UTC of their trading day, others at the end of their period. The volatility at the
 * money is in percent.
 */
export type KlineBar = Bar & { openInterest?: number; atmv?: number };

export interface KlineLoaderSnapshot {
  input: KlineSeries;
  loading: boolean;
  error: string | null;
  bar: KlineBar | null;
  quote: MarketTick | null;
}
