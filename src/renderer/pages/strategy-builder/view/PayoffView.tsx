import { cn } from '@/ui/cn';
import { StrategyDateSlider } from '../../../shared/payoff/analysis/StrategyDateSlider';
import { resolveTimelinePoint } from '../../../shared/payoff/analysis/timeline-point';
import { StrategyChart } from '../../../shared/payoff/chart/StrategyChart';
import { useStrategyBuilderContext } from '../session/builder-context';
import { WidthControl } from './WidthControl';

const LEAST_WIDTH = 480;
const LEAST_HEIGHT = 260;

/** What the strategy is worth at any price, at the chosen moment and at expiry. */
export function PayoffView() {
  const builder = useStrategyBuilderContext();
  const { currentStrategy, renderVersion, viewConfig, timelinePoints = [], chartWidth } = builder;
  const { outputType, impliedRange, timelineIndex } = viewConfig;
  const size = builder.containerDimensions;
  const dte =
    resolveTimelinePoint(timelinePoints, timelineIndex)?.dte ?? currentStrategy?.earliestSeries?.dte;
  const canDraw = currentStrategy && size && dte !== undefined && impliedRange.currentValue > 0;
  return (
    <div className="relative flex min-h-88 flex-1 flex-col gap-1">
      <WidthControl
        value={chartWidth}
        onChange={builder.setChartWidth}
        className="absolute top-0 right-0 z-10"
      />
      <div ref={builder.contentRef} className="relative min-h-0 flex-1 overflow-x-auto overflow-y-hidden">
        <div
          className={cn(
            'absolute inset-y-0 left-1/2 -translate-x-1/2 transition-[width] duration-300 motion-reduce:transition-none',
          )}
          style={{ width: `${chartWidth}%` }}
        >
          {canDraw ? (
            <StrategyChart
              strategy={currentStrategy}
              revision={renderVersion}
              dte={Math.max(0, dte)}
              outputType={outputType}
              range={impliedRange.currentValue}
              count={3}
              showLegend
              containerWidth={Math.max(LEAST_WIDTH, Math.round((size.width * chartWidth) / 100))}
              containerHeight={Math.max(LEAST_HEIGHT, size.height)}
            />
          ) : (
            <p className="grid h-full place-items-center text-muted-foreground">加载中...</p>
          )}
        </div>
      </div>
      <StrategyDateSlider
        points={timelinePoints}
        timelineIndex={timelineIndex}
        onTimelineIndexChange={builder.handleTimelineIndexChange}
        remainingTimePlacement="inline"
      />
    </div>
  );
}
