import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import { formatNumber } from '@/shared-core/format/numbers';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { useChart } from '../page-contract';
import { chartSelectors } from '../store/chart-store';
import { moveText } from './expected-move-lines';

const FRAME =
  'pointer-events-none absolute z-10 rounded-sm border bg-popover px-1.5 py-0.5 text-2xs whitespace-nowrap tabular-nums';

/** What the strategy earns or loses at the price and on the day under the crosshair. */
function HeatmapTooltip() {
  const { visible, price, value, x, y } = useChart(chartSelectors.heatmapTipsData);
  if (!visible || price === null || value === null) return null;
  return (
    <div className={FRAME} style={{ left: x - 20, top: y - 20 }}>
      盈亏: <span style={{ color: getColorByNumberSign(value) }}>{formatNumber(value, 2)}</span>
    </div>
  );
}

interface Props {
  chart: CanvasChart;
  decimals: number;
}

/** How far the price is expected to go by the day under the crosshair. */
function ExpectedMoveTooltip({ chart, decimals }: Props) {
  const { profit, loss, profitPrice, lossPrice, x } = useChart(chartSelectors.expectedMoveTipsData);
  const entry = (pct: number | null, price: number | undefined, side: 'above' | 'below') => {
    const y = price === undefined ? undefined : chart.priceToCoordinate(price);
    if (pct === null || price === undefined || y === undefined) return null;
    const top = side === 'above' ? y - 25 : y + 8;
    return (
      <div
        className={`${FRAME} -translate-x-1/2 ${side === 'above' ? 'text-up' : 'text-down'}`}
        style={{ left: x, top }}
      >
        {moveText(price, pct, decimals)}
      </div>
    );
  };
  return (
    <>
      {entry(profit, profitPrice, 'above')}
      {entry(loss, lossPrice, 'below')}
    </>
  );
}

export const ChartTips = (props: Props) => (
  <>
    <ExpectedMoveTooltip {...props} />
    <HeatmapTooltip />
  </>
);
