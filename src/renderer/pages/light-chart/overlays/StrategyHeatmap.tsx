import { useEffect, useReducer } from 'react';
import type { FinancialCanvasChart } from '@/charts/canvas/financial/financial-canvas-chart';
import { SECOND_MS } from '@/shared-core/clock';
import { useOrderTicketStrategySession } from '../../../shared/payoff/sessions/use-order-ticket-strategy-session';
import { useLiveMarketData } from '../../../shared/products/live-market/use-live-market-data';
import { type LightChartSymbol, useTradedLegs } from '../page-contract';
import { HeatmapRangeHandles } from './HeatmapRangeHandles';
import { placeColumns } from './heatmap-columns';
import type { ProfitHeatmap } from './profit-heatmap';

/** So often at most the whole map is worked out anew. */
const REFRESH_MS = 2 * SECOND_MS;

interface Props {
  symbol: LightChartSymbol;
  chart: FinancialCanvasChart;
  heatmap: ProfitHeatmap;
  /** From the newest bar on. */
  tradingDays: readonly number[];
}

/** What the picked legs would earn or lose, day by day and price by price, with the handles that set its prices. */
export function StrategyHeatmap({ symbol: { profile, expiry }, chart, heatmap, tradingDays }: Props) {
  const legs = useTradedLegs();
  const months = [...new Set([expiry, ...legs.optionLegs.map(({ expiration }) => expiration)])];
  const live = useLiveMarketData({
    ownerId: 'light-chart-heatmap',
    profile,
    activeExpiration: expiry,
    expirations: months,
  });
  const [epoch, raiseEpoch] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    const timer = setInterval(raiseEpoch, REFRESH_MS);
    return () => clearInterval(timer);
  }, []);
  const session = useOrderTicketStrategySession({
    ...legs,
    activeProfile: profile,
    activeExpiration: expiry,
    marketDataDto: live.dto,
    marketDataEpoch: epoch,
  });
  const { fullTimeSeries } = session.state.computed;
  useEffect(
    () => heatmap.show(placeColumns(fullTimeSeries ?? [], tradingDays)),
    [heatmap, fullTimeSeries, tradingDays],
  );
  useEffect(() => () => heatmap.show([]), [heatmap]);
  return <HeatmapRangeHandles chart={chart} heatmap={heatmap} session={session} />;
}
