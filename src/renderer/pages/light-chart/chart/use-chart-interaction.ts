import { useEffect } from 'react';
import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import type { CrosshairChange } from '@/charts/canvas/contract';
import type { LightChartResolution } from '@/shared-core/series/light-chart-modes';
import type { BarsFeed } from '../../../shared/candles/loader/bars-feed';
import type { ExpectedMoveLines } from '../overlays/expected-move-lines';
import { columnAt, findClosestPrice } from '../overlays/heatmap-columns';
import type { ProfitHeatmap } from '../overlays/profit-heatmap';
import { chartStore } from '../page-contract';
import { describeBarAt } from './bar-at-time';

interface Hovered {
  mode: LightChartResolution;
  feed: BarsFeed;
  /** Ends of the trading days, of minutes. */
  closes: readonly number[];
  lines: ExpectedMoveLines;
  heatmap: ProfitHeatmap;
}

const NO_MOVE = { profit: null, loss: null };

function hover(
  chart: CanvasChart,
  change: CrosshairChange,
  { mode, feed, closes, lines, heatmap }: Hovered,
): void {
  const store = chartStore.getState();
  const { setHeatmapTipsData, setExpectedMoveTipsData, setOhlcData } = store;
  if (!change.visible || change.time === undefined) {
    lines.setLabelled(true);
    setHeatmapTipsData({ visible: false });
    setExpectedMoveTipsData(NO_MOVE);
    setOhlcData(null);
    return;
  }
  const { time, point } = change;
  const at = lines.plan.up.findIndex((move) => move.time === time);
  const [up, down] = [lines.plan.up[at], lines.plan.down[at]];
  const x = chart.timeToCoordinate(time) ?? point.x;
  lines.setLabelled(!up);
  setExpectedMoveTipsData(
    up && down
      ? { profit: up.pct, loss: down.pct, profitPrice: up.price, lossPrice: down.price, x }
      : NO_MOVE,
  );

  const column = columnAt(heatmap.columns, time);
  const price = chart.coordinateToPrice(point.y);
  const level = column && price !== undefined ? findClosestPrice(price, column) : undefined;
  if (level?.cell) {
    const { value, percent } = level.cell;
    setHeatmapTipsData({ visible: true, price: level.price, value, percent, x: point.x, y: point.y });
    setOhlcData(null);
    return;
  }
  setHeatmapTipsData({ visible: false });

  const { preClose, preClose1w } = store.priceSeries;
  const bar = describeBarAt(feed.getBars(), time, {
    mode,
    closes,
    firstPreClose: mode === '5' ? preClose1w : preClose,
    volatilities: store.indicatorCache,
  });
  // A minute without a trade leaves the last one standing.
  if (bar) setOhlcData(bar);
}

/** Tells the page's store what lies under the crosshair, at most once a frame. */
export function useChartInteraction(chart: CanvasChart | null, hovered: Hovered): void {
  const { mode, feed, closes, lines, heatmap } = hovered;
  useEffect(() => {
    if (!chart) return;
    let frame = 0;
    let last: CrosshairChange | undefined;
    const look = () => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(() => last && hover(chart, last, { mode, feed, closes, lines, heatmap }));
    };
    const stops = [
      chart.subscribeCrosshairChange((change) => {
        last = change;
        look();
      }),
      // The bar under a still pointer may be the running one.
      feed.subscribeBars(() => last?.visible && look()),
    ];
    return () => {
      for (const stop of stops) stop();
      cancelAnimationFrame(frame);
    };
  }, [chart, mode, feed, closes, lines, heatmap]);
  useEffect(
    () => () => {
      const { setHeatmapTipsData, setExpectedMoveTipsData, setOhlcData } = chartStore.getState();
      setHeatmapTipsData({ visible: false });
      setExpectedMoveTipsData(NO_MOVE);
      setOhlcData(null);
    },
    [],
  );
}
