import type { InstrumentRequestEntry } from '@/shared-core/instruments/instruments';
import type { OptionWithUnderlyingResponse } from '@/shared-core/series/aligned-series';
import type { DailyOhlcRecord } from '@/shared-core/series/history-bars';
import type { SeriesRow } from '@/shared-core/series/series-points';

/** History and description of everything that has a price. */
export const CHART_PATHS = {
  history: 'history',
  atmvHistory: 'history-atmvol',
  skewHistory: 'history-skew',
  /** By day only; empty for other resolutions. */
  rv22History: 'history-rv22',
  symbol: 'symbol/:symbol',
  searchSymbols: 'search-symbols',
  optionSeries: 'option-series-with-underlying/:product/:exp/:right/:strike',
  /** The running trading day of a month's underlying; `?freq=1m`. */
  underlyingSeries: 'underlying-series/:product/:exp',
  instrumentSeriesBatch: 'instrument-series-batch',
  /** The same, each over a time of its own. */
  instrumentQueryBatch: 'instrument-query-batch',
  expectedMoves: 'expected-moves/:product/:exp',
} as const;

/** Query of the four histories. */
export interface HistoryQuery {
  symbol: string;
  /** Minutes, or "1D". */
  resolution: string;
  /** Unix seconds. */
  from: number;
  to: number;
}

export interface HistoryReply {
  data: DailyOhlcRecord[];
}

/** In percent, at the times of the bars. */
export interface VolatilityHistoryReply {
  data: [time: string, value: number | null][];
}

export interface SymbolInfoRecord {
  ticker: string;
  name: string;
  description: string;
  type: 'option' | 'future' | 'fund';
  exchange: string;
  /** "2100F-2300,0900-1015,…" */
  session: string | null;
  /** YYYYMMDD, joined by commas. */
  session_holidays: string | null;
  pricescale: number | null;
  minmov: number;
}

export interface SearchSymbolsReply {
  data: SymbolInfoRecord[];
}

/** Body of `optionSeries`. Times are "YYYY-MM-DD HH:mm:ss". */
export interface SeriesWindowBody {
  /** "5m", "30m", "60m" */
  freq: string;
  start_time?: string;
  end_time?: string;
}

/**
 * Option rows: time, price, change, open interest, lots at bid, ask and between, open, high, low, volume, volatility.
 * Underlying rows: time, price, change, open interest, open, high, low, volume, volatility at the money.
 */
export type OptionSeriesReply = OptionWithUnderlyingResponse;

/** Underlying rows. */
export type UnderlyingSeriesReply = SeriesRow[];

export interface InstrumentSeriesBody extends SeriesWindowBody {
  instruments: readonly InstrumentRequestEntry[];
}

export type InstrumentQuery = InstrumentRequestEntry & SeriesWindowBody;

export interface InstrumentQueryBody {
  instrument_queries: readonly InstrumentQuery[];
}

/** Signed fractions until expiry. */
export interface ExpectedMovesReply {
  move_up: number;
  move_dn: number;
}
