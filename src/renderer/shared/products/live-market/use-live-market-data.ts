import { useQuery } from '@tanstack/react-query';
import { use, useEffect, useMemo, useSyncExternalStore } from 'react';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { marketQueries } from '@/http/market/market-queries';
import { isDisplayablePrice } from '@/shared-core/format/prices';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { buildOptionChainGreeksFilter } from '@/shared-realtime/chain-filters';
import { RealtimeContext } from '@/shared-realtime/realtime-context';
import { withUnderlyingKey } from '@/strategy-core/instruments/market-checks';
import { resolveCtpUnderlyingContractCode } from '../../trading/positions/linked-products';
import { useCtpMarketDataBus, useCtpTradingState } from '../../trading/provider/hooks';
import type { MarketDataBatch } from '../../trading/quotes/market-data-bus';
import { useCtpMarketDataBatch, useCtpMarketDataDemand } from '../../trading/quotes/quote-hooks';
import { LiveMarketData, type LiveMarketSnapshot } from './LiveMarketData';

interface LiveMarketRequest {
  /** Of the demand for quotes; unique within the window. */
  readonly ownerId: string;
  readonly profile: ProductProfile | null | undefined;
  /** YYYYMM; its underlying's price is the one that counts. */
  readonly activeExpiration: string | null | undefined;
  readonly expirations: readonly string[];
}

interface LiveMarket extends LiveMarketSnapshot {
  readonly isError: boolean;
  readonly retry: () => void;
}

const toSymbol = (profile: ProductProfile, expiration: string) =>
  `${profile.productUnd}${formatYYMM(expiration)}`.toUpperCase();

/** A product's market data with live greeks and prices, for strategies on some of its months. */
export function useLiveMarketData(request: LiveMarketRequest): LiveMarket {
  const { ownerId, profile, activeExpiration } = request;
  const isWanted = Boolean(profile && activeExpiration);
  const monthsKey = [...new Set(request.expirations)].sort().join();
  const months = useMemo(() => (monthsKey ? monthsKey.split(',') : []), [monthsKey]);
  const productUnd = profile?.productUnd ?? '';

  // biome-ignore lint/correctness/useExhaustiveDependencies: other months are another market
  const market = useMemo(
    () => new LiveMarketData(profile && activeExpiration ? toSymbol(profile, activeExpiration) : ''),
    [productUnd, activeExpiration, monthsKey],
  );
  const {
    data: loaded,
    dataUpdatedAt,
    isError,
    refetch,
  } = useQuery({
    ...marketQueries.dto(productUnd, months),
    enabled: isWanted,
  });
  useEffect(() => {
    if (!loaded) return;
    const [month, other] = months;
    const named = month && !other ? withUnderlyingKey(productUnd, month, loaded) : loaded;
    market.takeLoaded(named, dataUpdatedAt);
  }, [market, loaded, dataUpdatedAt, productUnd, months]);

  const instruments = useCtpTradingState((state) => state.instruments);
  const symbolsByCode = useMemo(() => {
    const known = months.map((month) => [
      resolveCtpUnderlyingContractCode(profile, month, instruments),
      month,
    ]);
    return new Map(
      known.flatMap(([code, month]) => (profile && code ? [[code, toSymbol(profile, month!)]] : [])),
    );
  }, [profile, months, instruments]);
  const codes = useMemo(() => [...symbolsByCode.keys()], [symbolsByCode]);
  const takeTicks = (ticks: MarketDataBatch) => {
    const prices = codes.flatMap((code) => {
      const price = ticks.get(code)?.lastPrice;
      return isDisplayablePrice(price) ? [[symbolsByCode.get(code)!, price] as const] : [];
    });
    if (prices.length > 0) market.takePrices(new Map(prices));
  };
  useCtpMarketDataDemand(ownerId, codes, isWanted);
  // An empty batch tells that no quote of the exchange holds any longer.
  useCtpMarketDataBatch(codes, isWanted, (ticks) =>
    ticks.size > 0 ? takeTicks(ticks) : market.loseExchange(),
  );
  const bus = useCtpMarketDataBus();
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is known already when the market begins
  useEffect(() => takeTicks(bus.getLatestMany(codes)), [market, loaded, codes, bus]);

  const realtime = use(RealtimeContext);
  // biome-ignore lint/correctness/useExhaustiveDependencies: of the profile only the product counts
  useEffect(() => {
    if (!realtime || !isWanted) return;
    const stops = months.map((month) =>
      realtime.subscribe(DATA_SOURCES.OPTIONGREEKS, buildOptionChainGreeksFilter(profile, month), (message) =>
        market.takeGreeks(message),
      ),
    );
    return () => {
      for (const stop of stops) stop();
    };
  }, [realtime, isWanted, productUnd, months, market]);

  const snapshot = useSyncExternalStore(market.subscribe, market.getSnapshot);
  return { ...snapshot, isError: isError && !loaded, retry: () => void refetch() };
}
