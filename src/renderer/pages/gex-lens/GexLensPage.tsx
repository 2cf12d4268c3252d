import { useMemo } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { useNavigation, useSearchParams } from '../../ground/navigation/navigation';
import { buildGexLensPath } from '../../ground/navigation/page-paths';
import { SymbolMetricsHeader } from '../../shared/market-parts/chart-controls/SymbolMetricsHeader';
import { useOptionQuoteMetrics } from '../../shared/market-parts/option-metrics/use-option-quote-metrics';
import { useExpirationSelectorOptions } from '../../shared/market-parts/symbol-header/use-expiration-selector-options';
import { useRefreshProductProfiles } from '../../shared/products/product-runtime';
import { GexLensWorkbench } from './GexLensWorkbench';
import { GexLensHelpDrawer } from './help/GexLensHelpDrawer';
import { type GexSymbol, gexSymbolOf } from './structure/gex-symbol';
import { useGexHeaderMarketData } from './structure/use-header-quote';

/** Draws itself anew with every price, and nothing else with it. */
function Header({
  symbol,
  metrics,
}: {
  symbol: GexSymbol;
  metrics: ReturnType<typeof useOptionQuoteMetrics>['metrics'];
}) {
  const { profile, expiry } = symbol;
  const { price, percentageChange } = useGexHeaderMarketData(symbol);
  const refreshProducts = useRefreshProductProfiles();
  const { push } = useNavigation();
  const query = useSearchParams();
  const open = (productUnd: string, month: string) => {
    const path = buildGexLensPath(productUnd, month, query.toString());
    if (path) push(path);
  };
  const expirationOptions = useExpirationSelectorOptions(profile);
  return (
    <SymbolMetricsHeader
      price={price}
      percentageChange={percentageChange}
      activeProfile={profile}
      currentExpiration={expiry}
      expirationOptions={expirationOptions}
      updateActiveProductExp={open}
      updateActiveExpiration={(month) => open(profile.productUnd, month)}
      onRefresh={refreshProducts}
      metrics={metrics}
      trailingContent={<GexLensHelpDrawer />}
    />
  );
}

interface Props {
  profile: ProductProfile;
  /** YYYYMM */
  expiration: string;
}

/** One month of a product: its price, its options, and how they weigh on it. */
export function GexLensPage({ profile, expiration }: Props) {
  const symbol = useMemo(() => gexSymbolOf(profile, expiration), [profile, expiration]);
  const { metrics, refetch } = useOptionQuoteMetrics(profile.productUnd, expiration);
  return (
    <div className="flex h-full flex-col">
      <Header symbol={symbol} metrics={metrics} />
      <GexLensWorkbench symbol={symbol} refetchOptionMetrics={() => refetch({ throwOnError: true })} />
    </div>
  );
}
