/*
 * Shows the volatility overview as a grid of product cards under a toolbar. Product smiles,
 * profiles, the watchlist and the settings are combined into the list of shown products, and a
 * month picked on a card goes back to the smiles hook, which supplies that card's picked entry. An
 * error takes the whole page only while there is no data; later failures leave the cards in place.
 */
import { useDeferredValue, useMemo } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { Loading } from '@/components/query-state/Loading';
import { DefaultErrorFallback } from '@/components/query-state/QueryStateBoundary';
import { createWatchlistProductSet } from '../market-parts/filters/market-filter';
import { CardGrid } from '../market-parts/overview/CardGrid';
import { FailedRefreshNotice } from '../market-parts/overview/FailedRefreshNotice';
import { OverviewToolbar } from '../market-parts/overview/OverviewToolbar';
import { useOverviewRefresh } from '../market-parts/overview/use-overview-refresh';
import { useProductProfiles } from '../products/product-runtime';
import { useWatchlist } from '../watchlist/account-watchlist';
import { useVolatilityOverviewSettings } from './overview/settings';
import { selectShownProducts } from './overview/shown-products';
import { useProductSmiles } from './overview/use-product-smiles';
import { VolatilityProductCard } from './overview/VolatilityProductCard';

export default function VolatilityOverviewPage() {
  const settings = useVolatilityOverviewSettings();
  const { main, picks, pickMonth, refresh } = useProductSmiles();
  const { outdatedSince, renew } = useOverviewRefresh({
    interval: 30,
    refresh,
    updatedAt: main.dataUpdatedAt,
  });
  const profiles = useProductProfiles();
  const { items } = useWatchlist();
  // The set is kept while the items are the same; a new one on each render would make the
  // selection below run every time.
  const watched = useMemo(() => createWatchlistProductSet(items), [items]);

  // Sixty cards are built between two keystrokes, not before the next one.
  const filters = useDeferredValue(settings);
  // The first render gets undefined even if data is already there, so the loading state appears at
  // once and the cards follow in a deferred render.
  const products = useDeferredValue(main.data, undefined);
  // Stays undefined until products arrive, which differs from an empty list: the former shows
  // loading, the latter the empty state.
  const shown = useMemo(
    () => products && selectShownProducts(products, profiles, filters, watched),
    [products, profiles, filters, watched],
  );

  // This check reads the data itself, not the deferred value, so old data still waiting to be
  // shown does not count as missing.
  if (main.isError && !main.data)
    return (
      <div className="flex items-center justify-center py-16">
        <DefaultErrorFallback error={main.error} retry={() => void renew()} />
      </div>
    );
  if (!shown) return <Loading text="加载波动率总览" className="h-full" />;
  return (
    <>
      <OverviewToolbar settings={settings} />
      {outdatedSince !== null && <FailedRefreshNotice since={outdatedSince} onRetry={renew} />}
      {shown.length === 0 && <EmptyDataState variant="minimal" className="py-16" />}
      <CardGrid>
        {shown.map(([product, entry]) => (
          <VolatilityProductCard
            key={product}
            product={product}
            entry={entry}
            picked={picks.smiles[product]}
            awaited={picks.awaited[product]}
            onPick={pickMonth}
          />
        ))}
      </CardGrid>
    </>
  );
}
