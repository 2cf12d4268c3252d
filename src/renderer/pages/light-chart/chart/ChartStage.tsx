import { type RefObject, useEffect, useMemo, useState } from 'react';
import type {
  FinancialCanvasChart,
  FinancialChartOptions,
} from '@/charts/canvas/financial/financial-canvas-chart';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { ChartLoading } from '@/components/query-state/Loading';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import {
  type LightChartResolution,
  resolveLightChartMainSeriesStyle,
} from '@/shared-core/series/light-chart-modes';
import { DayLines } from '../../../shared/canvas-chart/day-lines';
import { FinancialChart } from '../../../shared/canvas-chart/FinancialChart';
import { useChartData } from '../data/use-chart-data';
import { useSilence } from '../data/use-silence';
import { ChartTips } from '../overlays/ChartTips';
import { StrategyHeatmap } from '../overlays/StrategyHeatmap';
import { useChartOverlays } from '../overlays/use-chart-overlays';
import { type LightChartSymbol, useChartSettings } from '../page-contract';
import { indicatorsOf } from './indicators';
import { useChartInteraction } from './use-chart-interaction';
import { useChartSeries } from './use-chart-series';

const NO_GRID = { colors: { grid: { horizontal: { visible: false }, vertical: { visible: false } } } };

interface Props {
  symbol: LightChartSymbol;
  mode: LightChartResolution;
  stageRef: RefObject<HTMLDivElement | null>;
  onReadyChange: (isReady: boolean) => void;
}

/** The month in one mode. Another month or mode is another chart. */
export function ChartStage({ symbol, mode, stageRef, onReadyChange }: Props) {
  const { profile } = symbol;
  const data = useChartData(symbol, mode);
  const { feed, state, times, closes } = data;
  const [chart, setChart] = useState<FinancialCanvasChart | null>(null);
  const style = useChartSettings((settings) =>
    resolveLightChartMainSeriesStyle(mode, settings.mainSeriesStyleByResolution),
  );
  const enabled = useChartSettings((settings) => settings.enabledIndicators);
  const indicators = useMemo(
    () =>
      indicatorsOf(profile)
        .filter(({ key, mode: only }) => enabled.includes(key) && (only ?? mode) === mode)
        .map(({ key }) => key),
    [profile, enabled, mode],
  );
  const { lines, heatmap, hasHeatmap, tradingDays } = useChartOverlays(chart, symbol, data, mode);
  useChartSeries(chart, data, { mode, style, indicators, futureTimes: tradingDays });
  useChartInteraction(chart, { mode, feed, closes, lines, heatmap });

  const [dayLines] = useState(() => new DayLines());
  useEffect(() => dayLines.setBoundaries(closes), [dayLines, closes]);

  const { underlyingPricePrecision: precision, underlyingMinimumPriceMove: minMove } = profile;
  const options = useMemo(
    (): FinancialChartOptions => ({
      preset: 'trading',
      timeScale: { mode: 'logical', shiftVisibleRangeOnNewBar: false },
      timePrecision: mode === '1D' ? 'day' : 'minute',
      priceScale: { precision, minMove: minMove || 10 ** -precision },
      crosshair: { mode: 'normal' },
      lastPrice: { visible: false },
      legend: { visible: false },
      tooltip: { visible: false },
      theme: NO_GRID,
      extensions: [dayLines.primitive, heatmap.primitive, lines.primitive],
    }),
    [mode, precision, minMove, dayLines, heatmap, lines],
  );

  const isSilent = useSilence(symbol, data.sessions?.hours);
  const problem =
    (state.liveError && `${state.liveError}，图表可能缺少最新行情`) ||
    (isSilent && '超过1分钟没有收到实时行情，价格可能已变化');
  const hasFailed = state.kind === 'error';
  const isReady = state.kind === 'ready' && chart !== null && times.length > 0;
  useEffect(() => {
    onReadyChange(isReady);
    return () => onReadyChange(false);
  }, [isReady, onReadyChange]);

  return (
    <div ref={stageRef} aria-busy={!isReady && !hasFailed} className="absolute inset-0">
      <FinancialChart options={options} onReady={setChart} onDestroy={() => setChart(null)} />
      {chart && <ChartTips chart={chart} decimals={precision} />}
      {chart && hasHeatmap && (
        <StrategyHeatmap symbol={symbol} chart={chart} heatmap={heatmap} tradingDays={tradingDays} />
      )}
      {!isReady && !hasFailed && <ChartLoading />}
      {hasFailed && (
        <div className="absolute inset-0 z-10 flex bg-background">
          <LoadFailed title={state.message ?? '行情暂不可用'} onRetry={() => feed.reload()} />
        </div>
      )}
      {problem && (
        <RetryNotice className="absolute bottom-8 left-0 z-10" onRetry={() => feed.reload()}>
          {problem}
        </RetryNotice>
      )}
    </div>
  );
}
