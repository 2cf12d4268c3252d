import type { QueryClient } from '@tanstack/react-query';
import type { SymbolInfoRecord } from '@/http/charts/charts-contract';
import { tradingViewQueries } from '@/http/charts/trading-view-queries';
import { ApiError } from '@/http/client/api-error';
import { referenceQueries } from '@/http/reference/reference-queries';
import { periodMs } from '@/shared-core/calendar/bar-times';
import { CHART_FREQ_PERIOD, type ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import { TradingHours } from '@/shared-core/calendar/trading-hours';
import { DAY_MS, SECOND_MS } from '@/shared-core/clock';
import type { RealtimeContextValue } from '@/shared-realtime/realtime-context';
import type { KlineBar, KlineSeries } from '../../../shared/candles/loader/kline-series';
import type { LiveFeedServices } from '../../../shared/candles/loader/live-feed';
import { type KlineHistory, loadBars } from '../../../shared/candles/loader/load-history';
import type { MarketDataBus } from '../../../shared/trading/quotes/market-data-bus';
import { ChartQuotes } from './chart-quotes';
import { serviceQuoteName, withDecimals } from './chart-symbol';
import { searchSymbols } from './symbol-search';

interface DatafeedSources {
  readonly bus: MarketDataBus;
  readonly realtime: RealtimeContextValue;
  readonly queries: QueryClient;
  /** The trading front's code whose quotes a contract's bars take; empty: the service's are taken. */
  readonly instrumentOf: (info: SymbolInfoRecord) => string;
}

const BARS_A_LOAD = 500;
/** No market stays closed for longer. */
const LONGEST_BREAK_DAYS = 30;

/** The calendar days in which so many bars come about: markets trade for a part of the day. */
function daysOf(freq: ChartFreq): number {
  if (freq === '1D') return BARS_A_LOAD * 1.5;
  return Math.max(1, Math.ceil((BARS_A_LOAD * CHART_FREQ_PERIOD[freq].span * 7) / (24 * 60)));
}

const toSeconds = (ms: number) => Math.floor(ms / SECOND_MS);

/** Everything that a chart draws: what a symbol is, its bars as far back as they go, and its live prices. */
export class ZentDatafeed implements LiveFeedServices {
  readonly market: ChartQuotes;
  readonly realtime: RealtimeContextValue;
  readonly #queries: QueryClient;
  readonly #infos = new Map<string, SymbolInfoRecord>();

  constructor({ bus, realtime, queries, instrumentOf }: DatafeedSources) {
    this.realtime = realtime;
    this.#queries = queries;
    this.market = new ChartQuotes(bus, realtime, (ticker) => {
      const info = this.#infos.get(ticker);
      if (!info) return { instrumentId: '', serviceName: '' };
      return { instrumentId: instrumentOf(info), serviceName: serviceQuoteName(info) };
    });
  }

  /** Fails with a text for the user. */
  async resolveSymbol(symbol: string): Promise<SymbolInfoRecord> {
    const name = symbol.trim();
    if (name === '') throw new Error('品种名称不能为空');
    const described = await this.#queries.fetchQuery(tradingViewQueries.symbol(name));
    if (!described?.ticker) throw new Error('品种解析失败');
    const info = described.pricescale
      ? described
      : withDecimals(
          described,
          await this.#queries.fetchQuery(referenceQueries.futureProfiles()).catch(() => []),
        );
    this.#infos.set(info.ticker, info);
    return info;
  }

  /** Whether a contract can still be traded; nothing speaks against one that can't be asked for. */
  async isListed(symbol: string): Promise<boolean> {
    try {
      const { ticker } = await this.resolveSymbol(symbol);
      const found = await searchSymbols({ text: ticker, exchange: '', type: '', ctpCatalogOnly: false });
      return found.some((info) => info.ticker === ticker);
    } catch (error) {
      return !(error instanceof ApiError && error.status === 404);
    }
  }

  readonly load = async (series: KlineSeries, since?: number): Promise<KlineHistory> => {
    const now = Date.now();
    const hours = this.hoursOf(series);
    const tradingDay = hours?.latestDayAt(now) ?? '';
    const to = now + periodMs(series.freq);
    const load = (from: number) =>
      loadBars({ ...series, tradingDay }, { from: toSeconds(from), to: toSeconds(to) }, hours, now);
    if (since !== undefined) {
      // The day's lots are counted from its opening on.
      const opening = hours?.openingOf(tradingDay) ?? since;
      return { ...(await load(Math.min(since, opening) - periodMs(series.freq))), tradingDay };
    }
    const history = await searchBack(daysOf(series.freq), async (days) => {
      const found = await load(now - days * DAY_MS);
      return { found, isEmpty: found.bars.length === 0 };
    });
    return { ...history, tradingDay };
  };

  readonly loadOlder = (series: KlineSeries, before: number): Promise<KlineBar[]> =>
    searchBack(daysOf(series.freq), async (days) => {
      const span = { from: toSeconds(before - days * DAY_MS), to: toSeconds(before) - 1 };
      const { bars, late } = await loadBars(series, span, this.hoursOf(series), Date.now());
      await late;
      const found = bars.filter(({ timestamp }) => timestamp < before);
      return { found, isEmpty: found.length === 0 };
    });

  hoursOf({ ticker }: KlineSeries): TradingHours | null {
    return TradingHours.of(this.#infos.get(ticker));
  }
}

/** Looks further back, over weekends and holidays, before it says that there is nothing. */
async function searchBack<Found>(
  days: number,
  load: (days: number) => Promise<{ found: Found; isEmpty: boolean }>,
): Promise<Found> {
  const { found, isEmpty } = await load(days);
  if (!isEmpty || days >= LONGEST_BREAK_DAYS) return found;
  return searchBack(Math.min(2 * days, LONGEST_BREAK_DAYS), load);
}
