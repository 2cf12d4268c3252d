import { useQuery } from '@tanstack/react-query';
import { useCallback, useState } from 'react';
import { REALTIME_STALE_TIME } from '@/http/market/cache-lifetimes';
import { marketQueries } from '@/http/market/market-queries';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { type OptimizerMarket, readOptimizerMarket } from './optimizer-market';

interface MonthState {
  readonly month: string;
  /** The latest answer; null when the service has nothing on the month. */
  readonly data?: MarketDataDto | null;
  readonly market?: OptimizerMarket;
  /** When the market's prices came. */
  readonly since?: number;
  /** The latest answer is of no use. */
  readonly isMissing?: boolean;
  /** Why it can't be read. */
  readonly failure?: Error | undefined;
}

function read(...asked: Parameters<typeof readOptimizerMarket>): Pick<MonthState, 'market' | 'failure'> {
  try {
    const market = readOptimizerMarket(...asked);
    return market ? { market } : {};
  } catch (failure) {
    return { failure: new TypeError('Invalid market data', { cause: failure }) };
  }
}

/** The market of one month. The last one stays when newer data can't be had or lack the month. */
export function useOptimizerMarket(profile: ProductProfile, expiration: string) {
  const { data, dataUpdatedAt, error, refetch } = useQuery({
    ...marketQueries.dto(profile.productUnd, [expiration]),
    staleTime: REALTIME_STALE_TIME,
  });
  const month = `${profile.productUnd}${expiration}`;
  const [state, setState] = useState<MonthState>({ month });
  const isOther = state.month !== month;
  if (isOther || (data !== undefined && data !== state.data)) {
    const { market, failure } = data ? read(profile, expiration, data) : {};
    const news = market ? { market, since: dataUpdatedAt } : { isMissing: data !== undefined && !failure };
    setState({ ...(isOther ? undefined : state), isMissing: false, failure, ...news, month, data });
  }
  return {
    market: state.market,
    since: state.since,
    isMissing: state.isMissing ?? false,
    error: error ?? state.failure ?? null,
    /** Fails when the request does. */
    refreshPrices: useCallback(() => refetch({ throwOnError: true }), [refetch]),
  };
}
