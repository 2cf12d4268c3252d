/*
 * Draws a product's term structures first and then one smile card per simple chart, all from a
 * view model that was built beforehand. Each simple chart finds its full chart by expiry, not by
 * position, so the two lists need not line up. Choosing a month in the term panel or an option on
 * a card opens one of two dialogs, which are rendered once after the cards and shared by them.
 */
import { NEAR_VIEW } from '@/components/charts/near-view-task';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { buildLightChartPath } from '../../../ground/navigation/page-paths';
import { useFutureDayDialog } from '../future-day/use-future-day-dialog';
import { useTimeSeriesDialog } from '../option-day/use-time-series-dialog';
import { VolatilityChartCard } from '../smile-card/VolatilityChartCard';
import { TermStructurePanel } from '../term-structure/TermStructurePanel';
import type { VolatilityViewModel } from '../volatility-view-model';

interface Props {
  activeProfile: ProductProfile;
  /**
   * Compared as a string, so undefined becomes "undefined" and marks no month as active.
   */
  activeExpiration: string | undefined;
  /**
   * When true, the cards get no link; otherwise a null path also ends up as undefined.
   */
  isEmbedded: boolean;
  viewModel: VolatilityViewModel;
}

/** The term structures of a product, and the smile of each month. */
export function MonthPictures({ activeProfile, activeExpiration, isEmbedded, viewModel }: Props) {
  const { productOpt, productUnd, productAlias, underlyingPricePrecision } = activeProfile;
  const day = useFutureDayDialog(activeProfile);
  const series = useTimeSeriesDialog();
  const { termStructure, simpleCharts, fullCharts } = viewModel;
  return (
    <>
      <TermStructurePanel
        {...termStructure}
        priceDecimals={underlyingPricePrecision}
        onMonthSelect={day.open}
      />
      {simpleCharts.map((chart) => (
        <VolatilityChartCard
          key={chart.currentExpiry}
          chart={chart}
          fullChart={fullCharts.find(({ currentExpiry }) => currentExpiry === chart.currentExpiry)}
          productOpt={productOpt}
          productUnd={productUnd}
          productHref={
            isEmbedded ? undefined : (buildLightChartPath(productUnd, chart.currentExpiry) ?? undefined)
          }
          isActive={chart.currentExpiry === String(activeExpiration)}
          priceDecimals={underlyingPricePrecision}
          expandable
          expandedTitle={`${productAlias || productUnd} - 波动率曲线`}
          onOptionSelect={series.open}
          drawWithin={NEAR_VIEW}
        />
      ))}
      {day.dialog}
      {series.dialog}
    </>
  );
}
