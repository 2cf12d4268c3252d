import { StrategyDateSlider } from '../../../shared/payoff/analysis/StrategyDateSlider';
import { StrategyChart } from '../../../shared/payoff/chart/StrategyChart';
import { useStrategyBuilderContext } from '../session/builder-context';
import { getChartView } from './chart-view';
import { WidthControl } from './WidthControl';

const LEAST_WIDTH = 480;
const LEAST_HEIGHT = 260;

/** What the strategy is worth at any price, at the chosen moment and at expiry. */
export function PayoffView() {
  const builder = useStrategyBuilderContext();
  const { viewConfig, timelinePoints = [], chartWidth, containerDimensions: size } = builder;
  const chart = getChartView(builder);
  return (
    <div className="@container relative flex min-h-88 flex-1 flex-col gap-1">
      <WidthControl
        width={chartWidth}
        onWidthChange={builder.setChartWidth}
        // In a narrow view it would cover the legend, and there is no width to choose.
        className="absolute top-0 right-0 z-10 @max-2xl:hidden"
      />
      <div ref={builder.contentRef} className="relative min-h-0 flex-1 overflow-x-auto overflow-y-hidden">
        <div
          className="absolute inset-y-0 left-1/2 -translate-x-1/2 transition-[width] duration-300 motion-reduce:transition-none"
          style={{ width: `${chartWidth}%` }}
        >
          {chart && size ? (
            <StrategyChart
              {...chart}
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
        timelineIndex={viewConfig.timelineIndex}
        onTimelineIndexChange={builder.handleTimelineIndexChange}
        remainingTimePlacement="inline"
      />
    </div>
  );
}
