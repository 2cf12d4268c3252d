/*
 * Lays out up to six smile cards in a grid and gives each its full chart, matched by expiry. One
 * time series dialog serves all the cards: selecting an option in any of them opens it, and it is
 * drawn once after the grid. The profile supplies the product codes and the price decimals.
 */
import { NEAR_VIEW } from '@/components/charts/near-view-task';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { cn } from '@/ui/cn';
import { buildLightChartPath } from '../../../ground/navigation/page-paths';
import { useTimeSeriesDialog } from '../../../shared/market-parts/option-day/use-time-series-dialog';
import { VolatilityChartCard } from '../../../shared/market-parts/smile-card/VolatilityChartCard';
import type { VolatilityViewModel } from '../../../shared/market-parts/volatility-view-model';

const MOST_CARDS = 6;

/**
 * Both lists come from the view model. A simple chart without a full chart of the same
 * currentExpiry still gets its card, with fullChart undefined.
 */
interface Props extends Pick<VolatilityViewModel, 'simpleCharts' | 'fullCharts'> {
  profile: ProductProfile;
}

/** The smiles of the nearest months. */
export function OptionViewerCharts({ profile, simpleCharts, fullCharts }: Props) {
  const { productOpt, productUnd } = profile;
  const series = useTimeSeriesDialog();
  // Takes the cards from the front, so the order of simpleCharts decides which months are left
  // out. Of eight charts the first six remain, and more than four allow a third column in a wide
  // container; four stay in two columns.
  const charts = simpleCharts.slice(0, MOST_CARDS);
  return (
    <div className="@container flex flex-1">
      <div
        className={cn(
          'grid flex-1 auto-rows-fr gap-2.5 @md:grid-cols-2',
          charts.length > 4 && '@2xl:grid-cols-3',
        )}
      >
        {charts.map((chart) => (
          // A drawn chart has a size of its own, which must not keep the row from shrinking.
          <div key={chart.currentExpiry} className="relative min-h-60">
            <VolatilityChartCard
              className="absolute inset-0"
              chart={chart}
              fullChart={fullCharts.find(({ currentExpiry }) => currentExpiry === chart.currentExpiry)}
              productOpt={productOpt}
              productUnd={productUnd}
              productHref={buildLightChartPath(productUnd, chart.currentExpiry) ?? undefined}
              priceDecimals={profile.underlyingPricePrecision}
              expandable
              onOptionSelect={series.open}
              drawWithin={NEAR_VIEW}
            />
          </div>
        ))}
      </div>
      {series.dialog}
    </div>
  );
}
