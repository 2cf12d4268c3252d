import { type ReactNode, useMemo } from 'react';
import { SymbolMetricsHeader } from '../../../shared/market-parts/chart-controls/SymbolMetricsHeader';
import { toOptionMetrics } from '../../../shared/market-parts/option-metrics/option-metrics';
import { useExpirationSelectorOptions } from '../../../shared/market-parts/symbol-header/use-expiration-selector-options';
import { useRefreshProductProfiles } from '../../../shared/products/product-runtime';
import { type LightChartSymbol, useChart, useOpenLightChart } from '../page-contract';
import { chartSelectors } from '../store/chart-store';

interface Props {
  symbol: LightChartSymbol;
  /** Stands after the choice of the product. */
  trailingContent?: ReactNode;
}

/** The month's price and volatilities, and the way to other months. Draws itself anew with every price. */
export function ChartHeader({ symbol: { profile, expiry }, trailingContent }: Props) {
  const { currentPrice, percentageChange } = useChart(chartSelectors.priceSeries);
  const figures = useChart(chartSelectors.optionMetrics);
  const metrics = useMemo(() => {
    const known = Object.entries(figures).filter(([, value]) => value !== '');
    return toOptionMetrics(Object.fromEntries(known));
  }, [figures]);
  const refreshProducts = useRefreshProductProfiles();
  const open = useOpenLightChart();
  const expirationOptions = useExpirationSelectorOptions(profile);
  return (
    <SymbolMetricsHeader
      price={currentPrice}
      percentageChange={percentageChange}
      activeProfile={profile}
      currentExpiration={expiry}
      expirationOptions={expirationOptions}
      updateActiveProductExp={open}
      updateActiveExpiration={(month) => open(profile.productUnd, month)}
      onRefresh={refreshProducts}
      metrics={metrics}
      trailingContent={trailingContent}
    />
  );
}
