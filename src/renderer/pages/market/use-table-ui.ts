import { useCallback, useMemo, useState } from 'react';
import { toast } from '@/components/toast/toast';
import { useLifetime } from '@/ui/use-lifetime';
import { useNavigation } from '../../ground/navigation/navigation';
import { getMarketLightChartHref } from '../../ground/navigation/page-paths';
import { settleWithNotice } from '../../ground/window/settle-with-notice';
import { useProductProfiles } from '../../shared/products/product-runtime';
import type { useWatchlist } from '../../shared/watchlist/account-watchlist';
import type { MarketRow } from './data/live-market';
import type { MarketTableUi } from './table/table-context';

const NONE: ReadonlySet<string> = new Set();

/** What can be done with a row of the market page. */
export function useMarketTableActions(watchlist: ReturnType<typeof useWatchlist>): MarketTableUi {
  const { push } = useNavigation();
  const profiles = useProductProfiles();
  const [pending, setPending] = useState(NONE);
  const { hasSymbol, isListed, addItem, removeItem } = watchlist;
  const signal = useLifetime();

  const onOpenChart = useCallback(
    ({ prodUnd, exp }: MarketRow) => {
      const path = getMarketLightChartHref({ prodUnd: prodUnd ?? undefined, exp: exp ?? undefined });
      if (path) push(path);
    },
    [push],
  );
  const onToggleWatch = useCallback(
    async ({ prodUnd, product_alias, sector, exchange }: MarketRow) => {
      const symbol = prodUnd ?? '';
      setPending((current) => new Set(current).add(symbol));
      const isWanted = !hasSymbol(symbol);
      const item = {
        symbol,
        name: `${product_alias}:主力`,
        sector: sector ?? '',
        exchange: exchange ?? '',
      };
      try {
        await settleWithNotice(
          '自选结果未知',
          () => (isWanted ? addItem(item) : removeItem(symbol)).then(() => true),
          {
            signal,
            mayBeRepeated: true,
            look: async () => (await isListed(symbol)) === isWanted || undefined,
          },
        );
      } catch {
        toast.error('操作失败', { description: '请稍后重试' });
      }
      setPending((current) => new Set([...current].filter((other) => other !== symbol)));
    },
    [hasSymbol, isListed, addItem, removeItem, signal],
  );

  return useMemo(() => {
    const decimals = new Map(
      profiles.map((profile) => [profile.productUnd, profile.underlyingPricePrecision]),
    );
    return {
      onOpenChart,
      isWatched: (row) => hasSymbol(row.prodUnd ?? ''),
      isWatchPending: (row) => pending.has(row.prodUnd ?? ''),
      onToggleWatch: (row) => void onToggleWatch(row),
      priceDecimals: (row) => decimals.get(row.prodUnd ?? ''),
    };
  }, [profiles, onOpenChart, onToggleWatch, hasSymbol, pending]);
}
