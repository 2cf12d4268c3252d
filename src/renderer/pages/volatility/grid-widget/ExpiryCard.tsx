import { NEAR_VIEW } from '@/components/charts/near-view-task';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import type { VolatilityChart } from '../../../shared/market-parts/smile/smile-charts';
import { useMonthRemaining } from '../../../shared/market-parts/smile-card/use-month-remaining';
import { VolatilityChartCard } from '../../../shared/market-parts/smile-card/VolatilityChartCard';

interface Props {
  chart: VolatilityChart;
  productOpt: string;
  productUnd: string;
  priceDecimals: number;
  isActive: boolean;
  onSelect: (expiration: string) => void;
  className: string;
}

/** The smile of one month; a click makes it the month of the widget. */
export function ExpiryCard({ chart, isActive, onSelect, className, ...product }: Props) {
  const { currentExpiry } = chart;
  const remaining = useMonthRemaining(product.productUnd, currentExpiry, chart.daysToExpiry);
  const select = () => onSelect(currentExpiry);
  return (
    // biome-ignore lint/a11y/useSemanticElements: holds the warning sign, which is a control of its own
    <div
      role="button"
      tabIndex={0}
      aria-pressed={isActive}
      aria-label={`选择 ${formatYYMM(currentExpiry)} 到期月，${remaining}`}
      onClick={select}
      onKeyDown={(event) => {
        if (event.target !== event.currentTarget || (event.key !== 'Enter' && event.key !== ' ')) return;
        event.preventDefault();
        select();
      }}
      className={className}
    >
      <VolatilityChartCard
        {...product}
        chart={chart}
        isActive={isActive}
        canvasMinHeight={0}
        drawWithin={NEAR_VIEW}
        className="absolute inset-0"
      />
    </div>
  );
}
