import { useQuery } from '@tanstack/react-query';
import { marketQueries } from '@/http/market/market-queries';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { useDataviewHeaderQuote } from '../../../shared/market-parts/symbol-header/use-dataview-header-quote';
import type { GexSymbol } from './gex-symbol';

/** What the month's underlying costs: its last bar, then its live prices. */
export function useGexHeaderMarketData({ profile, expiry }: GexSymbol) {
  const { data } = useQuery(marketQueries.lastBar(`${profile.productUnd}${expiry}`));
  const price = isFiniteNumber(data?.close) ? data.close : null;
  const preClose = isFiniteNumber(data?.pre_close) ? data.pre_close : 0;
  return useDataviewHeaderQuote(profile, expiry, { price, preClose });
}
