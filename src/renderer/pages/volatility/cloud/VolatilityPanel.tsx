/*
 * Shows the options of one product: a head with quote metrics, then the term structure and a smile
 * card for each chart of the bundle. Two queries feed it, one for the head and one for everything
 * below. When new volatility data arrives, the lower part calls back to the upper, which fetches
 * its metrics again, so both halves tell of about the same moment. What is drawn below is derived
 * in one memo and appears only once both volatilities and futures have come.
 */
import { useEffect, useEffectEvent, useMemo } from 'react';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { Spinner } from '@/ui/Spinner';
import { useFutureDayDialog } from '../../../shared/market-parts/future-day/use-future-day-dialog';
import { OptionMetricsPanel } from '../../../shared/market-parts/option-metrics/OptionMetricsPanel';
import { useOptionQuoteMetrics } from '../../../shared/market-parts/option-metrics/use-option-quote-metrics';
import { createVolatilityCharts } from '../../../shared/market-parts/smile/smile-charts';
import { useVolatilityData } from '../../../shared/market-parts/smile/use-volatility-data';
import { VolatilityChartCard } from '../../../shared/market-parts/smile-card/VolatilityChartCard';
import { buildFutureDataByExpiry } from '../../../shared/market-parts/term-structure/futures-data';
import { TermStructurePanel } from '../../../shared/market-parts/term-structure/TermStructurePanel';
import { buildTermStructureBundle } from '../../../shared/market-parts/term-structure/term-bundle';

/**
 * Without a profile the decimals and the available expirations are handed on as undefined.
 */
interface Props {
  name: string;
  product: string;
  productUnd: string;
  expiry: string;
  profile: ProductProfile | undefined;
}

/** All that the options of a product say: by month, and the smile of each. */
export function VolatilityPanel({ name, product, productUnd, expiry, profile }: Props) {
  // Loading here swaps only the metrics for a spinner; the smiles below do not wait for it. The
  // refetch passed down uses cancelRefetch: false, so a request already on its way is kept and not
  // started afresh.
  const { metrics, isLoading, refetch } = useOptionQuoteMetrics(productUnd, expiry);
  return (
    <section className="flex flex-col gap-2">
      <header className="flex items-center justify-between gap-2">
        <div>
          <h3 className="font-semibold">{name}</h3>
          <span className="rounded-sm bg-muted px-1 text-2xs text-muted-foreground">
            主 {formatYYMM(expiry)}
          </span>
        </div>
        {isLoading ? <Spinner size="sm" /> : <OptionMetricsPanel size="sm" metrics={metrics} />}
      </header>
      <Smiles
        product={product}
        productUnd={productUnd}
        profile={profile}
        onRenewed={() => void refetch({ cancelRefetch: false })}
      />
    </section>
  );
}

interface SmilesProps extends Pick<Props, 'product' | 'productUnd' | 'profile'> {
  /** Newer figures have come. */
  onRenewed: () => void;
}

function Smiles({ product, productUnd, profile, onRenewed }: SmilesProps) {
  // As fresh as the tile beside it.
  const { volatilityData, futureData, isError, outdatedSince, refetch } = useVolatilityData(productUnd, {
    autoRefresh: true,
    onlyRefreshInTradeTime: true,
  });
  // The head must not tell of an earlier moment than the smiles below it.
  const tellRenewed = useEffectEvent(onRenewed);
  // Runs when volatilityData changes, the first arrival included. The callback stays out of the
  // dependencies as an effect event: the parent makes a new one at each render, and its refetch
  // renders the parent again, so listing it could set off fetch after fetch.
  useEffect(() => {
    if (volatilityData) tellRenewed();
  }, [volatilityData]);
  // Called before the early returns below, since hooks must run in the same order at each render.
  const day = useFutureDayDialog(profile);
  // Falsy until both data sets are there. The memo spares rebuilding the bundle and the charts
  // when only the dialog opens or closes.
  const view = useMemo(
    () =>
      volatilityData &&
      futureData && {
        term: buildTermStructureBundle(
          volatilityData,
          buildFutureDataByExpiry(futureData),
          undefined,
          profile?.availableExpirations,
        ),
        charts: createVolatilityCharts(volatilityData, { chartType: 'simple' }),
      },
    [volatilityData, futureData, profile],
  );
  // The view is asked for before the error: if a refresh fails while older data is still held, the
  // charts stay and a notice stands above them. The full failure page is for having nothing to
  // draw.
  if (!view) {
    if (!isError) return <Loading />;
    return <LoadFailed title="波动率数据加载失败" onRetry={refetch} />;
  }
  return (
    <>
      {outdatedSince !== null && (
        <FailedRefreshNotice className="m-0" since={outdatedSince} onRetry={refetch} />
      )}
      <TermStructurePanel
        {...view.term}
        priceDecimals={profile?.underlyingPricePrecision}
        onMonthSelect={day.open}
      />
      {view.charts.map((chart) => (
        <VolatilityChartCard
          key={chart.currentExpiry}
          chart={chart}
          productOpt={product}
          productUnd={productUnd}
          priceDecimals={profile?.underlyingPricePrecision}
          className="h-56 shrink-0"
        />
      ))}
      {day.dialog}
    </>
  );
}
