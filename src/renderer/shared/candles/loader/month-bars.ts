import type { QueryClient } from '@tanstack/react-query';
import { tradingViewQueries } from '@/http/charts/trading-view-queries';
import { periodMs } from '@/shared-core/calendar/bar-times';
import type { ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import type { SessionSymbolInfo } from '@/shared-core/calendar/symbol-window';
import { TradingHours } from '@/shared-core/calendar/trading-hours';
import { SECOND_MS } from '@/shared-core/clock';
import { toChartYYMM } from '@/shared-core/instruments/expiry';
import { buildDataviewUnderlyingSymbol } from '@/shared-core/instruments/product-month';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { KlineSeries } from './kline-series';
import { type KlineHistory, loadBars } from './load-history';

/** A month of a product, by its expiry (YYYYMM). */
interface ProductMonth {
  profile: ProductProfile;
  expiry: string;
}

/** The bars of a month's underlying, as the parts of all candlestick charts take them. */
export function seriesOf({ profile, expiry }: ProductMonth, freq: ChartFreq): KlineSeries {
  return {
    ticker: `${profile.productUnd}${toChartYYMM(expiry)}`,
    atmvTicker: `${profile.productUnd}${toChartYYMM(expiry)}`,
    freq,
    // Both move on with the market, and are found anew with every load.
    range: { from: 0, to: 0 },
    tradingDay: '',
    hasNightTrading: profile.hasNightTrading,
    hideVolume: false,
    exchange: profile.exchange,
    instrumentId: buildDataviewUnderlyingSymbol(profile, expiry),
    symbolId: profile.symbolId,
    exp: expiry,
    pricePrecision: profile.underlyingPricePrecision,
  };
}

/** All bars since the window's start (in Unix seconds), or those since a moment. */
export async function loadWindow(
  queries: QueryClient,
  series: KlineSeries,
  windowStart: (symbol: SessionSymbolInfo | undefined, now: number) => number,
  since?: number,
): Promise<KlineHistory> {
  const symbol = await queries.fetchQuery(tradingViewQueries.symbol(series.ticker)).catch(() => undefined);
  const now = Date.now();
  const period = periodMs(series.freq);
  const hours = TradingHours.of(symbol);
  const tradingDay = hours?.latestDayAt(now) ?? '';
  // The day's lots are counted from its opening on.
  const opening = hours?.openingOf(tradingDay) ?? since;
  const from =
    since === undefined || opening == null
      ? windowStart(symbol, now)
      : (Math.min(since, opening) - period) / SECOND_MS;
  const range = { from: Math.floor(from), to: Math.floor((now + period) / SECOND_MS) };
  const history = await loadBars({ ...series, tradingDay }, range, hours, now);
  // The canvas charts have bars of their own, which nobody completes later.
  await history.late;
  return { ...history, tradingDay };
}
