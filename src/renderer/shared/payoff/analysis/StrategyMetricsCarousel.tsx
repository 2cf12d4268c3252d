import { ChevronLeftIcon, ChevronRightIcon } from 'lucide-react';
import { memo, useState } from 'react';
import { useElementSize } from '@/components/use-element-size';
import { GREEK_DISPLAY_ORDER } from '@/strategy-core/display/greek-tables';
import { NORMAL_METRIC_KEYS, type StrategyMetrics } from '@/strategy-core/display/strategy-metrics';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { GreekMetric, NormalMetric } from './MetricTiles';

/** The narrowest container that shows all metrics in one row. */
const EXPANDED_LAYOUT_MIN_WIDTH = 640;

type StrategyMetricsCarouselProps = {
  metrics: Partial<StrategyMetrics>;
  className?: string;
  showTooltip?: boolean;
  /** One row, two pages, or what the width allows. */
  layout?: 'expanded' | 'carousel' | 'auto';
};

/** The figures of a strategy; those without a text are left out. */
export const StrategyMetricsCarousel = memo(function StrategyMetricsCarousel({
  metrics,
  className,
  showTooltip = false,
  layout = 'expanded',
}: StrategyMetricsCarouselProps) {
  const [element, size] = useElementSize<HTMLDivElement>();
  const [page, setPage] = useState(0);
  const isWide = (size?.width ?? 0) >= EXPANDED_LAYOUT_MIN_WIDTH;
  const isRow = layout === 'expanded' || (layout === 'auto' && isWide);

  const normal = NORMAL_METRIC_KEYS.filter((key) => metrics[key]).map((key) => (
    <NormalMetric key={key} metricKey={key} value={metrics[key]!} showTooltip={showTooltip} />
  ));
  const greeks = GREEK_DISPLAY_ORDER.filter((key) => metrics[key]).map((key) => (
    <GreekMetric key={key} greekKey={key} value={metrics[key]!} showTooltip={showTooltip} />
  ));
  const turn = () => setPage(1 - page);
  return (
    <div ref={element} className={cn('flex w-full min-w-0 items-center', className)}>
      {isRow ? (
        <div className="flex w-full justify-around gap-1">
          {normal}
          {greeks}
        </div>
      ) : (
        <>
          <Button variant="ghost" size="icon-mini" aria-label="上一组指标" onClick={turn}>
            <ChevronLeftIcon />
          </Button>
          <div className="min-w-0 flex-1 overflow-hidden">
            <div
              className="flex transition-transform duration-200 motion-reduce:transition-none"
              style={{ transform: `translateX(${-100 * page}%)` }}
            >
              {[normal, greeks].map((tiles, index) => (
                <div
                  key={index === 0 ? 'normal' : 'greeks'}
                  inert={index !== page}
                  className="flex w-full shrink-0 flex-wrap justify-around"
                >
                  {tiles}
                </div>
              ))}
            </div>
          </div>
          <Button variant="ghost" size="icon-mini" aria-label="下一组指标" onClick={turn}>
            <ChevronRightIcon />
          </Button>
        </>
      )}
    </div>
  );
});
