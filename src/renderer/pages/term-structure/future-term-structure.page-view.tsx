import { useQuery } from '@tanstack/react-query';
import { useDeferredValue, useMemo, useState } from 'react';
import { marketQueries } from '@/http/market/market-queries';
import { useWatchedProducts } from '../../shared/market-parts/filters/use-watched-products';
import { OverviewFrame } from '../../shared/market-parts/overview/OverviewFrame';
import { OverviewToolbar } from '../../shared/market-parts/overview/OverviewToolbar';
import { useOverviewRefresh } from '../../shared/market-parts/overview/use-overview-refresh';
import { useFutureProductProfiles, useProductProfiles } from '../../shared/products/product-runtime';
import { profilesByUnderlying } from '../../shared/products/profiles-by-underlying';
import { FutureTermStructureCard } from './futures/FutureTermStructureCard';
import { buildFutureProducts, filterFutureProducts, type TermShape } from './futures/future-products';
import { type ShapeFilter, ShapePills } from './futures/ShapePills';
import { useFutureTermStructureSettings } from './futures/settings';

/** The stock exchanges list options on funds, and no futures. */
const EXCLUDED_EXCHANGES: readonly string[] = ['SHSE', 'SZSE'];

export default function FutureTermStructureTarvikPage() {
  const settings = useFutureTermStructureSettings();
  const [shape, setShape] = useState<ShapeFilter>('all');
  const structures = useQuery(marketQueries.allFutureTermStructures({ add_overseas: true }));
  const state = useOverviewRefresh({
    interval: 60,
    refresh: () => structures.refetch({ throwOnError: true }),
    query: structures,
  });
  const options = useProductProfiles();
  const futures = useFutureProductProfiles().data;
  const watched = useWatchedProducts();

  // Seventy cards are built between two keystrokes, not before the next one.
  const filters = useDeferredValue(settings);
  const shownShape = useDeferredValue(shape);
  const data = useDeferredValue(structures.data);
  const products = useMemo(
    () => data && buildFutureProducts(data, profilesByUnderlying(futures ?? [], options)),
    [data, futures, options],
  );
  const passing = useMemo(
    () => products && filterFutureProducts(products, filters, watched),
    [products, filters, watched],
  );

  const count = (wanted: TermShape) => passing?.filter((product) => product.shape === wanted).length ?? 0;
  return (
    <OverviewFrame
      {...state}
      mostColumns={4}
      loadingText="加载期货期限结构"
      emptyText="暂无期限结构数据"
      failureText="期货期限结构加载失败"
      activeTab={filters.activeTab}
      toolbar={
        <OverviewToolbar
          settings={settings}
          exchangeOptionFilter={({ value }) => !EXCLUDED_EXCHANGES.includes(value)}
          secondRow={
            <ShapePills
              value={shape}
              counts={{ contango: count('contango'), back: count('back') }}
              onChange={setShape}
            />
          }
        />
      }
      total={products?.length ?? 0}
      cards={passing
        ?.filter((product) => shownShape === 'all' || product.shape === shownShape)
        .map((product) => <FutureTermStructureCard key={product.metadata.product_und} product={product} />)}
    />
  );
}
