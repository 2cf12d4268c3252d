import type { QueryClient } from '@tanstack/react-query';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { marketQueries } from '@/http/market/market-queries';
import { volatilityQueries } from '@/http/volatility/volatility-queries';
import { SECOND_MS } from '@/shared-core/clock';
import { calculateChangePercentage } from '@/shared-core/format/numbers';
import { isDisplayablePrice } from '@/shared-core/format/prices';
import { buildLightChartPriceInfo, readOptionIndicators } from '@/shared-core/series/light-chart-header';
import { buildOptionChainDataviewFilter } from '@/shared-realtime/chain-filters';
import type { RealtimeContextValue } from '@/shared-realtime/realtime-context';
import { recordTime } from '@/shared-realtime/record-time';
import { equals, type StreamRecord } from '@/shared-realtime/subscription-filter';
import { onTradingDayFetch } from '../../../shared/market-parts/refresh/trading-day-start';
import type { LightChartSymbol } from '../page-contract';
import type { ChartState, PriceSeries } from '../store/chart-store';

type Figures = Partial<Record<string, unknown>>;

const RETRY_MS = 30 * SECOND_MS;

/** What was heard live after a question went out is newer than the answer. */
class LatestFields {
  readonly #heardAt = new Map<string, number>();

  hear(fields: Figures, at: number): void {
    for (const name of Object.keys(fields)) this.#heardAt.set(name, at);
  }
  withoutOlder<Fields extends Figures>(fields: Fields, askedAt: number): Partial<Fields> {
    const kept = Object.entries(fields).filter(([name]) => (this.#heardAt.get(name) ?? 0) <= askedAt);
    return Object.fromEntries(kept) as Partial<Fields>;
  }
}

/** Keeps price, change and volatilities of the page's month in its store, until the returned function is called. */
export function followFigures(
  { profile, expiry, code }: LightChartSymbol,
  queries: QueryClient,
  realtime: Pick<RealtimeContextValue, 'subscribe' | 'getLastData' | 'onLinked'>,
  readStore: () => ChartState,
): () => void {
  const latest = new LatestFields();
  let isStopped = false;
  let retry: ReturnType<typeof setTimeout> | undefined;

  const setPrice = (changes: Partial<PriceSeries>) => {
    const { currentPrice, preClose } = { ...readStore().priceSeries, ...changes };
    const percentageChange = preClose ? calculateChangePercentage(preClose, currentPrice) : null;
    readStore().updatePriceSeries({ ...changes, percentageChange });
  };
  const hearPrice = (record: StreamRecord, arrivedAt?: number) => {
    const { value, pre_close: preClose } = record;
    if (!isDisplayablePrice(value)) return;
    const changes = { currentPrice: value, ...(isDisplayablePrice(preClose) && { preClose }) };
    latest.hear(changes, recordTime(record, arrivedAt));
    setPrice(changes);
  };
  const hearVolatility = (record: StreamRecord, arrivedAt?: number) => {
    const changes = readOptionIndicators(record);
    if (!changes) return;
    latest.hear({ ...changes }, recordTime(record, arrivedAt));
    readStore().updateOptionMetrics(changes);
  };

  /** What fails leaves the figures as they are, and is asked for again: after the close no live ones follow. */
  const ask = (isFirst: boolean) => {
    const askedAt = Date.now();
    const freshness = isFirst ? {} : { staleTime: 0 };
    const askAgainLater = () => {
      clearTimeout(retry);
      if (!isStopped) retry = setTimeout(ask, RETRY_MS, false);
    };
    const take = <Answer>(question: Promise<Answer>, use: (answer: Answer) => void) =>
      void question.then((answer) => isStopped || use(answer), askAgainLater).catch(() => undefined);
    take(queries.fetchQuery({ ...marketQueries.lastBar(code), ...freshness }), (bar) => {
      const { percentageChange: _, ...prices } = buildLightChartPriceInfo(bar);
      setPrice(latest.withoutOlder(prices, askedAt));
    });
    const indicators = volatilityQueries.indicators(profile.productUnd, expiry);
    take(queries.fetchQuery({ ...indicators, ...freshness }), (record) => {
      const changes = readOptionIndicators({ ...record });
      if (changes) readStore().updateOptionMetrics(latest.withoutOlder({ ...changes }, askedAt));
    });
  };

  readStore().resetFigures();
  const prices = buildOptionChainDataviewFilter(profile, expiry);
  const volatilities = { sym: equals(profile.symbolId), exp: equals(expiry) };
  const lastPrice = realtime.getLastData(DATA_SOURCES.DATAVIEW, prices);
  const lastVolatility = realtime.getLastData(DATA_SOURCES.FITTERPORT, volatilities);
  if (lastPrice) hearPrice(lastPrice);
  if (lastVolatility) hearVolatility(lastVolatility);
  const stops = [
    realtime.subscribe(DATA_SOURCES.DATAVIEW, prices, hearPrice),
    realtime.subscribe(DATA_SOURCES.FITTERPORT, volatilities, hearVolatility),
    realtime.onLinked(() => ask(false)),
    onTradingDayFetch(() => ask(false)),
  ];
  ask(true);
  return () => {
    isStopped = true;
    clearTimeout(retry);
    for (const stop of stops) stop();
  };
}
