import { useEffect, useMemo, useState } from 'react';
import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import { parseDay, utcMidnight } from '@/shared-core/clock';
import type { LightChartResolution } from '@/shared-core/series/light-chart-modes';
import type { ChartData } from '../data/use-chart-data';
import { type LightChartSymbol, useChartSettings, useTradedLegs } from '../page-contract';
import { ExpectedMoveLines } from './expected-move-lines';
import { getTradingDaysBetweenDates } from './expected-move-plan';
import { ProfitHeatmap } from './profit-heatmap';
import { useExpectedMoves } from './use-expected-moves';

const NO_TIMES: readonly number[] = [];

/** What the daily chart shows of the time until expiry. */
export function useChartOverlays(
  chart: CanvasChart | null,
  symbol: LightChartSymbol,
  data: ChartData,
  mode: LightChartResolution,
) {
  const { profile, expiry } = symbol;
  const [own] = useState(() => ({
    lines: new ExpectedMoveLines(profile.underlyingPricePrecision),
    heatmap: new ProfitHeatmap(),
  }));
  const readView = () => chart?.viewport.visibleTimeRange;
  own.lines.readView = readView;
  own.heatmap.readView = readView;

  const isDaily = mode === '1D' && data.state.kind === 'ready';
  const hasLines = useChartSettings((state) => state.showExpectedMoveLines) && isDaily;
  const hasHeatmap =
    useTradedLegs((legs) => legs.optionLegs.length + legs.underlyingLegs.length > 0) && isDaily;
  // From the first drag of the map on the prices stand still, until there is no map any more.
  useEffect(() => {
    if (!hasHeatmap) chart?.setAutoScale(true);
  }, [chart, hasHeatmap]);
  useExpectedMoves(own.lines, symbol, data, hasLines);

  const { sessions, state } = data;
  const lastBarTime = state.bars.at(-1)?.time;
  const expDate = profile.availableExpirations.find(({ exp }) => exp === expiry)?.expDate ?? '';
  const needsDays = hasLines || hasHeatmap;
  /** From the newest bar to the expiry. */
  const tradingDays = useMemo(() => {
    const end = parseDay(expDate);
    if (!needsDays || !sessions || lastBarTime === undefined || end === null) return NO_TIMES;
    return getTradingDaysBetweenDates(lastBarTime, utcMidnight(end), sessions.config, sessions.holidays);
  }, [needsDays, sessions, lastBarTime, expDate]);
  return { ...own, hasHeatmap, tradingDays };
}
