/*
 * Loads an option and its underlying for a range of trading days and aligns the two. Each step
 * feeds the next: the symbol info gives the trading ranges, these give the query window and its
 * frequency, and the window goes into the request body and comes back with the result. An
 * incomplete request ends early with a shared empty result.
 */
import {
  buildTimeSeriesQueryWindowFromUnixSeconds,
  getRangeDays,
  type TimeRange,
  type TimeWindow,
} from '@/shared-core/calendar/query-windows';
import { resolveSymbolTradingRanges } from '@/shared-core/calendar/symbol-window';
import {
  type AlignedOptionSeries,
  buildAlignedOptionWithUnderlyingSeries,
} from '@/shared-core/series/aligned-series';
import { fetchTimeSeriesSessionSymbolInfo } from '@/shared-core/series/series-symbol';
import { http } from '../client/api-client';
import { servicePath } from '../client/service-path';
import { tradingViewApi } from './chart-api';
import { CHART_PATHS, type OptionSeriesReply, type SeriesWindowBody } from './charts-contract';

interface OptionOfSeries {
  readonly exp: string;
  readonly right: string;
  readonly strike: string;
}

export interface OptionSeriesRequest {
  readonly option: OptionOfSeries | null | undefined;
  readonly productOpt: string | null | undefined;
  readonly productUnd: string | null | undefined;
  readonly selectedRange: TimeRange;
}

export interface OptionSeriesWithUnderlying extends AlignedOptionSeries {
  /** From the first to the last minute of the trading days that were asked for. */
  readonly effectiveSessionRange?: TimeWindow;
}

/**
 * This one object is handed to every caller with an incomplete request, so its arrays must not be
 * changed in place. It has no `effectiveSessionRange`, as no window was worked out.
 */
export const EMPTY_ALIGNED_SERIES: OptionSeriesWithUnderlying = {
  alignedPrice: [],
  alignedUnderlying: [],
  alignedIv: [],
  alignedAtmv: [],
  optionCandles: [],
  underlyingCandles: [],
};

/** An option and its underlying over the last trading days, on one time axis. */
export async function fetchOptionSeriesWithUnderlying(
  { option, productOpt, productUnd, selectedRange }: OptionSeriesRequest,
  signal?: AbortSignal,
): Promise<OptionSeriesWithUnderlying> {
  // Empty product strings count as missing too, and nothing is sent.
  if (!option || !productOpt || !productUnd) return EMPTY_ALIGNED_SERIES;
  // The callback closes over `signal`, so cancelling reaches the symbol lookup as well as the
  // series request.
  const symbolInfo = await fetchTimeSeriesSessionSymbolInfo(productUnd, option.exp, (symbol) =>
    tradingViewApi.getSymbol(symbol, signal),
  );
  const days = getRangeDays(selectedRange);
  const { freq, startTime, endTime } = buildTimeSeriesQueryWindowFromUnixSeconds(
    resolveSymbolTradingRanges(symbolInfo, days),
    { days },
  );
  const { exp, right, strike } = option;
  const reply = await http<OptionSeriesReply>({
    path: servicePath(CHART_PATHS.optionSeries, { product: productOpt, exp, right, strike }),
    method: 'POST',
    body: { freq, start_time: startTime, end_time: endTime } satisfies SeriesWindowBody,
    signal,
  });
  // Alignment must use the same `freq` that was asked for in the body.
  return {
    ...buildAlignedOptionWithUnderlyingSeries(reply, { freq }),
    effectiveSessionRange: { startTime, endTime },
  };
}
