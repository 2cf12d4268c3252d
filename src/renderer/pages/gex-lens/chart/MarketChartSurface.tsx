import { type Ref, useEffect, useMemo, useState } from 'react';
import type {
  FinancialCanvasChart,
  FinancialChartOptions,
} from '@/charts/canvas/financial/financial-canvas-chart';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import { useElementSize } from '@/components/use-element-size';
import type { ChartMode } from '@/shared-core/calendar/chart-timeframes';
import { FinancialChart } from '../../../shared/canvas-chart/FinancialChart';
import type { EventContext } from '../events/event-copy';
import { GexGammaSidebar } from '../ladder/GexGammaSidebar';
import type { OptionRight } from '../ladder/ladder-scene';
import type { GexSymbol } from '../structure/gex-symbol';
import { BarReadout } from './BarReadout';
import { EventTips } from './EventTips';
import { leaveRoomForReadout } from './gex-overlay';
import { type ChartContent, useChartLayers, useChartPrimitives } from './use-chart-layers';

interface Props extends Omit<ChartContent, 'withTags'> {
  symbol: GexSymbol;
  title: string;
  mode: ChartMode;
  /** At which a baseline changes its colour. */
  referencePrice: number | null;
  context: EventContext | null;
  chartRef: Ref<FinancialCanvasChart>;
  onStrikeSelect: (strike: number, right: OptionRight) => void;
}

/** In a lower chart the names of events would cover those of the levels. */
const LEAST_HEIGHT_FOR_TAGS = 220;

/** Without room for both, the chart alone is there. */
function resolveSidebarWidth(hostWidth: number): number {
  return hostWidth < 520 ? 0 : Math.round(Math.min(180, Math.max(120, hostWidth * 0.22)));
}

/** The chart with what belongs to its prices: levels, events, and the strikes beside it. Another month needs another one. */
export function MarketChartSurface(props: Props) {
  const { symbol, title, mode, referencePrice, context, chartRef, onStrikeSelect, ...content } = props;
  const { feed, state, count, chartWindow, levels } = content;
  const { profile } = symbol;
  const { underlyingPricePrecision: precision, underlyingMinimumPriceMove: minMove } = profile;
  const [host, size] = useElementSize<HTMLDivElement>();
  const [chart, setChart] = useState<FinancialCanvasChart | null>(null);
  const primitives = useChartPrimitives();
  const hasRoomForTags = (size?.height ?? 0) >= LEAST_HEIGHT_FOR_TAGS;
  useChartLayers(chart, primitives, { ...content, withTags: hasRoomForTags });
  useEffect(() => {
    if (chart && size) leaveRoomForReadout(chart, size.height);
  }, [chart, size]);
  const ladderWidth = resolveSidebarWidth(size?.width ?? 0);
  const isCompact = (size?.width ?? 0) - ladderWidth < 480;

  const options = useMemo(
    (): FinancialChartOptions => ({
      symbol: title,
      preset: 'trading',
      seriesType: mode,
      baseline: { guideLineVisible: false, price: mode === 'baseline' ? referencePrice : null },
      timeScale: { mode: 'logical' },
      timePrecision: state.freq === '1D' ? 'day' : 'minute',
      priceScale: { precision, minMove: minMove || 10 ** -precision },
      crosshair: { mode: 'normal' },
      lastPrice: { visible: true, lineVisible: true, labelVisible: true, markerVisible: mode === 'baseline' },
      legend: { visible: false },
      tooltip: { visible: false },
      extensions: primitives.extensions,
    }),
    [title, mode, referencePrice, state.freq, precision, minMove, primitives.extensions],
  );

  return (
    <div ref={host} className="absolute inset-0 flex">
      <div className="relative min-w-0 flex-1">
        <FinancialChart
          options={options}
          onReady={setChart}
          onDestroy={() => setChart(null)}
          ref={chartRef}
        />
        <BarReadout
          chart={chart}
          feed={feed}
          count={count}
          timeframe={{ window: chartWindow, freq: state.freq }}
          priceDecimals={precision}
          compact={isCompact}
        />
        {state.kind === 'ready' && <EventTips chart={chart} context={context} />}
      </div>
      {ladderWidth > 0 && (
        <GexGammaSidebar chart={chart} overlay={levels} width={ladderWidth} onStrikeSelect={onStrikeSelect} />
      )}
      {state.kind === 'error' && (
        // The chart stays below it, for the bars that come with the next try.
        <div className="absolute inset-0 z-10 flex bg-background">
          <LoadFailed title={state.message ?? '行情暂不可用'} onRetry={() => feed.reload()} />
        </div>
      )}
      {state.kind === 'loading' && (
        <div aria-busy="true" aria-live="polite" className="absolute inset-0 z-10 bg-background/60">
          <Loading size="lg" />
        </div>
      )}
      {state.liveError && (
        <RetryNotice className="absolute inset-x-0 top-0 z-10" onRetry={() => feed.reload()}>
          {state.liveError}，图表可能缺少最新行情
        </RetryNotice>
      )}
    </div>
  );
}
