import type { ComponentProps, KeyboardEvent } from 'react';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { cn } from '@/ui/cn';
import { useNavigation } from '../../../ground/navigation/navigation';
import type { VolatilityChart } from '../smile/smile-charts';
import { ExpandButton } from './ExpandButton';
import type { OptionSeriesRef } from './open-interest-click';
import { useFullChart } from './use-full-chart';
import { VolatilityChartCanvas } from './VolatilityChartCanvas';
import { VolatilityChartExpanded } from './VolatilityChartExpanded';
import { VolatilityChartHeader } from './VolatilityChartHeader';

export interface VolatilityChartCardProps
  extends Pick<ComponentProps<typeof VolatilityChartExpanded>, 'renderShareDialog'> {
  chart: VolatilityChart;
  productOpt: string;
  productUnd: string;
  className?: string;
  showHeader?: boolean;
  /** The month that the page has selected. */
  isActive?: boolean;
  expandable?: boolean;
  /** Instead of the card's own large view. */
  onExpand?: () => void;
  /** The same month with the market's volatilities, for the large view. */
  fullChart?: VolatilityChart;
  fullChartResolver?: () => Promise<VolatilityChart | undefined> | VolatilityChart | undefined;
  /** Makes the whole card a link to the product's chart. */
  productHref?: string;
  expandedTitle?: string;
  /** Of the underlying: as many as its tick has. */
  priceDecimals?: number;
  canvasMinHeight?: number;
  onOptionSelect?: (option: OptionSeriesRef) => void;
  /** For pages full of cards: see `NEAR_VIEW`. */
  drawWithin?: number;
}

function useCardLink(href: string | undefined, label: string) {
  const { push } = useNavigation();
  if (!href) return {};
  return {
    role: 'link',
    tabIndex: 0,
    'aria-label': label,
    onClick: () => push(href),
    onKeyDown: (event: KeyboardEvent) => {
      if (event.key === 'Enter' && event.target === event.currentTarget) push(href);
    },
  };
}

/** The smile of one month. */
export function VolatilityChartCard({
  showHeader = true,
  isActive = false,
  ...props
}: VolatilityChartCardProps) {
  const { chart, productOpt, productUnd, productHref, priceDecimals } = props;
  const { expandable = false, onOptionSelect } = props;
  const { options, ...figures } = chart;
  const full = useFullChart(chart, props.fullChart, props.fullChartResolver);
  const expand = props.onExpand ?? full.open;
  const link = useCardLink(productHref, `查看 ${productUnd}${chart.currentExpiry} 行情`);
  const title = props.expandedTitle ?? `${productUnd} - 波动率曲线`;
  return (
    <>
      <div
        {...link}
        aria-current={productHref && isActive ? 'page' : undefined}
        className={cn(
          'relative flex min-w-0 flex-col rounded-md border bg-card',
          productHref && 'cursor-pointer hover:border-input',
          isActive && 'border-primary bg-primary-soft/40',
          props.className,
        )}
      >
        {showHeader && (
          <VolatilityChartHeader
            {...figures}
            productUnd={productUnd}
            productHref={productHref}
            priceDecimals={priceDecimals}
            expandable={expandable}
            onExpand={expand}
          />
        )}
        {!showHeader && expandable && (
          <ExpandButton onExpand={expand} className="absolute top-1 right-1 z-10" />
        )}
        <div className="min-h-0 flex-1">
          <VolatilityChartCanvas
            options={options}
            optionContext={{ product: productOpt, expiry: chart.currentExpiry }}
            onOptionSelect={onOptionSelect}
            minHeight={props.canvasMinHeight}
            drawWithin={props.drawWithin}
          />
        </div>
      </div>
      {full.shown && (
        <VolatilityChartExpanded
          productOpt={productOpt}
          productUnd={productUnd}
          productHref={productHref}
          priceDecimals={priceDecimals}
          onOptionSelect={onOptionSelect}
          renderShareDialog={props.renderShareDialog}
          chart={full.shown}
          title={`${title} - ${formatYYMM(full.shown.currentExpiry)}`}
          onClose={full.close}
        />
      )}
    </>
  );
}
