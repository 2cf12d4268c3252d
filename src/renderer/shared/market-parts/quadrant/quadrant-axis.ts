import { formatNumber, formatNumberWithSign } from '@/shared-core/format/numbers';
import type { QuadrantDomain } from './quadrant-domain';
import { invSymlog, symlog } from './symmetric-log';

/** Room between the edges of a quadrant chart and its plot, for the labels of the axes. */
export interface Gutter {
  top: number;
  right: number;
  bottom: number;
  left: number;
}

/** An axis that ends exactly at these values. Its labels stand at the edge, clear of the points. */
function valueAxis(min: number, max: number, threshold: number) {
  return {
    type: 'value',
    min: symlog(min, threshold),
    max: symlog(max, threshold),
    axisLine: { show: false, onZero: false },
    axisTick: { show: false },
    splitLine: { lineStyle: { color: 'var(--market-panorama-axis-line)', opacity: 0.18 } },
    axisLabel: {
      color: 'var(--compass-axis)',
      fontSize: 10,
      hideOverlap: true,
      formatter: (drawn: number) => formatNumberWithSign(formatNumber(invSymlog(drawn, threshold), 2, 2)),
    },
  };
}

export const quadrantAxes = ({ xMin, xMax, xL, yMin, yMax, yL }: QuadrantDomain) => ({
  xAxis: valueAxis(xMin, xMax, xL),
  yAxis: valueAxis(yMin, yMax, yL),
});

/** The two lines through the origin that part the quadrants. */
export const ORIGIN_LINES = {
  silent: true,
  symbol: 'none',
  animation: false,
  label: { show: false },
  lineStyle: { color: 'var(--market-panorama-axis-line)', type: 'solid', width: 1 },
  data: [{ xAxis: 0 }, { yAxis: 0 }],
};

/** Labels take no room of the plot: it must lie exactly on its background. */
export const plotWithin = (gutter: Gutter) => ({ ...gutter, containLabel: false, outerBoundsMode: 'none' });
