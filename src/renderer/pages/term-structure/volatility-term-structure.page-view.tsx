import { useQuery } from '@tanstack/react-query';
import { useDeferredValue, useMemo, useState } from 'react';
import { marketQueries } from '@/http/market/market-queries';
import { Button } from '@/ui/Button';
import { useWatchedProducts } from '../../shared/market-parts/filters/use-watched-products';
import { OverviewFrame } from '../../shared/market-parts/overview/OverviewFrame';
import { OverviewToolbar } from '../../shared/market-parts/overview/OverviewToolbar';
import { useOverviewRefresh } from '../../shared/market-parts/overview/use-overview-refresh';
import { useProductProfiles } from '../../shared/products/product-runtime';
import { parseVolTsAllData } from './overview/all-products';
import { useVolatilityTermStructureSettings } from './overview/settings';
import { selectShownProducts } from './overview/shown-products';
import { type TermMetric, VolTsProductCard } from './overview/VolTsProductCard';

const METRIC_OPTIONS: readonly { value: TermMetric; label: string }[] = [
  { value: 'atmv', label: '平值隐波' },
  { value: 'rho', label: '偏度' },
];

interface Props {
  showRefreshControl?: boolean;
  /** Where the name of a product leads. */
  getAnalysisHref?: (productUnd: string) => string;
}

export default function VolatilityTermStructureTarvikPage() {
  return <VolatilityTermStructureOverviewPage showRefreshControl={false} />;
}

/** The volatilities at the money, or the skews, of all products from month to month. */
export function VolatilityTermStructureOverviewPage({ showRefreshControl = true, getAnalysisHref }: Props) {
  const settings = useVolatilityTermStructureSettings();
  const [metric, setMetric] = useState<TermMetric>('atmv');
  const structures = useQuery(marketQueries.allVolatilityTermStructures({ add_overseas: true }));
  const { refreshControl, ...state } = useOverviewRefresh({
    interval: 60,
    showRefreshControl,
    refresh: () => structures.refetch({ throwOnError: true }),
    query: structures,
  });
  const profiles = useProductProfiles();
  const watched = useWatchedProducts();

  // Sixty cards are built between two keystrokes, not before the next one.
  const filters = useDeferredValue(settings);
  const mode = useDeferredValue(metric);
  const data = useDeferredValue(structures.data);
  const products = useMemo(() => data && parseVolTsAllData(data), [data]);
  const shown = useMemo(
    () => products && selectShownProducts(products, profiles, filters, watched),
    [products, profiles, filters, watched],
  );

  return (
    <OverviewFrame
      {...state}
      mostColumns={5}
      loadingText="加载期限结构总览"
      failureText="获取波动率期限结构数据失败"
      activeTab={filters.activeTab}
      toolbar={
        <OverviewToolbar
          settings={settings}
          isAboutOptions
          refreshControl={showRefreshControl && refreshControl}
        >
          <div className="flex gap-0.5">
            {METRIC_OPTIONS.map(({ value, label }) => (
              <Button
                key={value}
                size="mini"
                variant={value === metric ? 'default' : 'ghost'}
                aria-pressed={value === metric}
                onClick={() => setMetric(value)}
              >
                {label}
              </Button>
            ))}
          </div>
        </OverviewToolbar>
      }
      total={Object.keys(products ?? {}).length}
      cards={shown?.map((product) => (
        <VolTsProductCard
          key={product.productUnd}
          {...product}
          mode={mode}
          analysisHref={getAnalysisHref?.(product.productUnd)}
        />
      ))}
    />
  );
}
