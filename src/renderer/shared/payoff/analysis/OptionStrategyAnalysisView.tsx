import { ErrorBanner } from '@/components/query-state/ErrorBanner';
import { useElementSize } from '@/components/use-element-size';
import { type Currency, currencyOf } from '@/shared-core/format/currency';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import type { SessionProfile } from '@/strategy-core/session/session-types';
import { hasChartPrice } from '../chart/price-range';
import { StrategyChart } from '../chart/StrategyChart';
import type { StrategySession } from '../sessions/session-types';
import { StrategyDateSlider } from './StrategyDateSlider';
import { StrategyIvSlider } from './StrategyIvSlider';
import { StrategyMetricsCarousel } from './StrategyMetricsCarousel';
import { StrategyRangeSlider } from './StrategyRangeSlider';
import { resolveTimelinePoint } from './timeline-point';

type OptionStrategyAnalysisViewProps = {
  activeExpiration?: string | null;
  activeProfile?: SessionProfile | null;
  marketDataDto?: MarketDataDto | null;
  session: StrategySession;
  showControls?: boolean;
  /** The price in the middle of the chart, and the one marked as the present one. */
  domainUnderlyingPrice?: number | null;
  overlayUnderlyingPrice?: number | null;
};

/** A strategy's figures, what it is worth at any price, and what that depends on. */
export function OptionStrategyAnalysisView({
  activeExpiration,
  activeProfile,
  marketDataDto,
  session,
  showControls = true,
  domainUnderlyingPrice,
  overlayUnderlyingPrice,
}: OptionStrategyAnalysisViewProps) {
  const { state, actions } = session;
  const { view, computed } = state;
  const hasData = Boolean(marketDataDto && activeProfile && activeExpiration);
  const { metrics = {}, timelinePoints = [], currentIv = 1 } = computed;
  return (
    <div className="flex size-full min-h-0 flex-col gap-2 overflow-hidden text-xs">
      {hasData && Object.values(metrics).some(Boolean) && (
        <StrategyMetricsCarousel metrics={metrics} layout="auto" />
      )}
      <PayoffArea
        session={session}
        hasData={hasData}
        currency={currencyOf(activeProfile)}
        domainUnderlyingPrice={domainUnderlyingPrice}
        overlayUnderlyingPrice={overlayUnderlyingPrice}
      />
      {showControls && (
        <StrategyDateSlider
          points={timelinePoints}
          timelineIndex={view.timelineIndex}
          remainingTimePlacement="inline"
          onTimelineIndexChange={(timelineIndex) => actions.setView({ timelineIndex })}
        />
      )}
      {showControls && view.range && (
        <div className="grid grid-cols-2 gap-4">
          <StrategyRangeSlider
            range={view.range}
            showTooltip={false}
            onRangeChange={(currentValue) =>
              view.range && actions.setView({ range: { ...view.range, currentValue } })
            }
          />
          <StrategyIvSlider
            ivMultiplier={view.ivMultiplier}
            currentIv={currentIv}
            showTooltip={false}
            onIvMultiplierChange={actions.setIvMultiplier}
          />
        </div>
      )}
    </div>
  );
}

type PayoffAreaProps = Pick<
  OptionStrategyAnalysisViewProps,
  'session' | 'domainUnderlyingPrice' | 'overlayUnderlyingPrice'
> & { hasData: boolean; currency: Currency };

/** The chart, or why there is none. After a failure the last one stays, under a notice. */
function PayoffArea({ session, hasData, currency, ...prices }: PayoffAreaProps) {
  const [element, size] = useElementSize<HTMLDivElement>();
  const { view, runtime, computed } = session.state;
  const strategy = session.helpers.getCurrentStrategy();
  const point = resolveTimelinePoint(computed.timelinePoints, view.timelineIndex);
  const range = view.range?.currentValue ?? 0;
  const isPriced = strategy !== undefined && hasChartPrice(strategy, prices.domainUnderlyingPrice);
  const canDraw = hasData && isPriced && point !== undefined && range > 0;
  return (
    <>
      {canDraw && runtime.error && <ErrorBanner message={runtime.error} />}
      <div ref={element} className="relative min-h-48 flex-1">
        <div className="absolute inset-0 flex flex-col items-center justify-center gap-1 text-muted-foreground">
          {canDraw && size && size.width > 0 ? (
            <StrategyChart
              strategy={strategy}
              revision={runtime.revision}
              dte={point.dte}
              outputType={view.outputType}
              currency={currency}
              range={range}
              count={3}
              showLegend
              containerWidth={size.width}
              containerHeight={size.height}
              {...prices}
            />
          ) : (
            <PayoffMessage hasData={hasData} error={runtime.error} />
          )}
        </div>
      </div>
    </>
  );
}

function PayoffMessage({ hasData, error }: { hasData: boolean; error?: string }) {
  if (!hasData) return '缺少必要数据，无法显示策略分析。';
  if (!error) return '正在准备策略分析...';
  return (
    <>
      <span role="alert" className="text-destructive">
        {error}
      </span>
      请检查期权数据是否完整
    </>
  );
}
