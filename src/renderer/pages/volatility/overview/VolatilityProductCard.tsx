/*
 * Draws the card of one product. shownSmile chooses between the picked smile and that of the main
 * month, the record becomes a simple chart, and this chart feeds both the figures in the head and
 * the chart below. A click on a month leaves through onPick and comes back as the props awaited
 * and picked, so the card itself remembers no choice. While a month is awaited, the former chart
 * stays in place, dimmed.
 */
import { memo, type ReactNode, useMemo } from 'react';
import { NEAR_VIEW } from '@/components/charts/near-view-task';
import type { SkewmapProductData } from '@/http/volatility/volatility-contract';
import { formatTickPrice } from '@/shared-core/format/prices';
import { cn } from '@/ui/cn';
import { ImpliedVolatilityDisplay } from '../../../shared/market-parts/option-metrics/ImpliedVolatilityDisplay';
import { ProductCard } from '../../../shared/market-parts/overview/ProductCard';
import { readVolatilityData } from '../../../shared/market-parts/smile/read-expiry-data';
import {
  createVolatilityCharts,
  type VolatilityChart,
} from '../../../shared/market-parts/smile/smile-charts';
import { useMonthRemaining } from '../../../shared/market-parts/smile-card/use-month-remaining';
import {
  VolatilityChartCard,
  type VolatilityChartCardProps,
} from '../../../shared/market-parts/smile-card/VolatilityChartCard';
import { MonthBadges } from './MonthBadges';
import { type Smile, shownSmile } from './picked-months';

/** What a page may put into all its cards; by themselves they lead nowhere. */
export interface VolatilityProductCardLinks {
  getAnalysisHref?: (productUnd: string) => string;
  /**
   * Gets the month that the card shows, which may be a picked one and not the main month.
   */
  getChartHref?: (productUnd: string, expiry: string) => string;
  /**
   * Receives the complete props of the common card, so a host can spread them and add its own.
   */
  renderVolatilityChartCard?: (props: VolatilityChartCardProps) => ReactNode;
}

const renderCommonCard = (props: VolatilityChartCardProps) => <VolatilityChartCard {...props} />;

interface Props extends VolatilityProductCardLinks {
  product: string;
  entry: SkewmapProductData;
  /** Of the underlying: as many as its tick has. */
  priceDecimals: number | undefined;
  /**
   * May be a month that the entry no longer lists; shownSmile then falls back to the main month.
   */
  picked: Smile | undefined;
  /** The month that is on its way. */
  awaited: string | undefined;
  /**
   * The result is ignored, so an async handler has to deal with its own errors.
   */
  onPick: (product: string, expiry: string, isMain: boolean) => unknown;
}

/** The smile of one product, with the way to its other months. */
export const VolatilityProductCard = memo(function VolatilityProductCard(props: Props) {
  const { product, entry, priceDecimals, awaited, onPick } = props;
  // Is called as a plain function and not mounted as a component, so a host's inline renderer does
  // not remount the chart card each time its identity changes.
  const { renderVolatilityChartCard = renderCommonCard } = props;
  // Null when there is neither a listed pick nor a record for the main month. The empty object
  // below lets the hooks run all the same.
  const smile = shownSmile(entry, props.picked);
  const { expiry, record } = smile ?? {};
  // Depends on the two parts and not on the smile, because shownSmile makes a new object for the
  // main month at each call, which would defeat the memo.
  const data = useMemo(
    () => readVolatilityData(expiry && record ? { [expiry]: record } : {}),
    [expiry, record],
  );
  // At most one expiry goes in, so the first chart is the one wanted. It is undefined when the
  // data give no chart.
  const chart = useMemo(() => createVolatilityCharts(data, { chartType: 'simple' })[0], [data]);
  // Expiries have the form 202609, all of one length, so their order as text is also their order
  // in time.
  const expiries = useMemo(() => Object.keys(entry.exp_data).sort(), [entry.exp_data]);
  const { exp, prodUnd, product_alias, is_overseas } = entry.ctamap_data;
  // Runs before the early return below, with an empty expiry and NaN days when there is nothing to
  // show.
  const remaining = useMonthRemaining(prodUnd, expiry ?? '', chart?.daysToExpiry ?? Number.NaN);
  // Also covers a record for which readVolatilityData gave no entry. It has to stay below the
  // hooks, which React needs in the same order at each render.
  if (!expiry || !data[expiry]) return null;

  return (
    <ProductCard
      name={product_alias}
      productUnd={prodUnd}
      href={props.getAnalysisHref?.(prodUnd)}
      isOverseas={Number(is_overseas) > 0}
      figures={chart && <Figures chart={chart} priceDecimals={priceDecimals} />}
      isBusy={awaited !== undefined}
    >
      <div className="flex items-start justify-between gap-2">
        <MonthBadges
          expiries={expiries}
          mainExpiry={exp}
          shown={expiry}
          awaited={awaited}
          onSelect={(month) => onPick(product, month, month === exp)}
        />
        <span className="shrink-0 leading-5 text-muted-foreground tabular-nums">{remaining}</span>
      </div>
      <div className={cn('h-47.5 transition-opacity', awaited !== undefined && 'opacity-40')}>
        {chart &&
          renderVolatilityChartCard({
            className: 'h-full border-0 pt-2.5',
            chart,
            productOpt: product,
            productUnd: prodUnd,
            productHref: props.getChartHref?.(prodUnd, expiry),
            priceDecimals,
            showHeader: false,
            expandable: true,
            // Makes the larger chart when it is called, from the same data but without the simple
            // type.
            fullChartResolver: () => createVolatilityCharts(data, { activeExpiration: expiry })[0],
            expandedTitle: `${product_alias || prodUnd} - 波动率曲线`,
            drawWithin: NEAR_VIEW,
          })}
      </div>
    </ProductCard>
  );
});

/**
 * A negative ratio brings its own minus sign, so a plus is written before the others: 1.5 reads
 * (+1.50%) and -0.3 reads (-0.30%). Zero counts as up. An undefined underlying shows as two
 * dashes, and an undefined ratio is left out.
 */
const Figures = ({ chart, priceDecimals }: { chart: VolatilityChart } & Pick<Props, 'priceDecimals'>) => (
  <dl className="flex shrink-0 gap-3 text-right tabular-nums">
    <div>
      <dt className="text-2xs text-muted-foreground">合成标的</dt>
      <dd>
        <span className="text-future">
          {chart.underlying === undefined ? '--' : formatTickPrice(chart.underlying, priceDecimals)}
        </span>
        {chart.underlyingRatio !== undefined && (
          <span className={cn('ml-1', chart.underlyingRatio < 0 ? 'text-down' : 'text-up')}>
            ({chart.underlyingRatio < 0 ? '' : '+'}
            {chart.underlyingRatio.toFixed(2)}%)
          </span>
        )}
      </dd>
    </div>
    <div title="今日波动率">
      <dt className="text-2xs text-muted-foreground">平值隐波</dt>
      <dd>
        <ImpliedVolatilityDisplay iv={chart.atmvol_tday} iv_1d_pre={chart.atmvol_yday} />
      </dd>
    </div>
  </dl>
);
