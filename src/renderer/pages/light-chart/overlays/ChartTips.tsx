import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import { formatNumber } from '@/shared-core/format/numbers';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { useChart } from '../page-contract';
import { chartSelectors } from '../store/chart-store';
import { moveText } from './expected-move-lines';

const FRAME =
  'pointer-events-none absolute z-10 rounded-sm border bg-popover px-1.5 py-0.5 text-2xs whitespace-nowrap tabular-nums';

/** Of a tip, with the air around it. */
const TIP_HEIGHT = 24;

interface Props {
  chart: CanvasChart;
  decimals: number;
}

/**
 * What belongs to the day under the crosshair: how far the price is expected to go by then, and what the strategy earns
 * or loses at the price that is pointed at.
 */
export function ChartTips({ chart, decimals }: Props) {
  const move = useChart(chartSelectors.expectedMoveTipsData);
  const heat = useChart(chartSelectors.heatmapTipsData);
  const placeOf = (pct: number | null, price: number | undefined, shift: number, color: string) => {
    const y = price === undefined ? undefined : chart.priceToCoordinate(price);
    return pct === null || price === undefined || y === undefined
      ? []
      : [{ top: y + shift, color, text: moveText(price, pct, decimals) }];
  };
  const moves = [
    ...placeOf(move.profit, move.profitPrice, -25, 'text-up'),
    ...placeOf(move.loss, move.lossPrice, 8, 'text-down'),
  ];
  // The moves stand at their lines; the profit gives way to them.
  const heatTop = moves
    .toReversed()
    .reduce((free, { top }) => (Math.abs(top - free) < TIP_HEIGHT ? top - TIP_HEIGHT : free), heat.y - 20);
  return (
    <>
      {moves.map(({ top, color, text }) => (
        <div key={color} className={`${FRAME} -translate-x-1/2 ${color}`} style={{ left: move.x, top }}>
          {text}
        </div>
      ))}
      {heat.visible && heat.price !== null && heat.value !== null && (
        <div className={FRAME} style={{ left: heat.x - 20, top: heatTop }}>
          盈亏: <span style={{ color: getColorByNumberSign(heat.value) }}>{formatNumber(heat.value, 2)}</span>
        </div>
      )}
    </>
  );
}
