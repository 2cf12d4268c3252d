import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { isDisplayablePrice } from '@/shared-core/format/prices';
import { ATMV_Y_AXIS_ID } from '../../../shared/candles/chart/chart-constants';

/** The end of a line on the chart, in pixels of the chart's container. */
export interface Endpoint {
  /** Another one whenever the last point is. */
  readonly signature: string;
  readonly color: string;
  readonly x: number;
  readonly y: number;
}

const paneId = PaneIdConstants.CANDLE;

export const isSameEndpoint = (one: Endpoint | null, other: Endpoint | null): boolean =>
  one === other ||
  (one !== null &&
    other !== null &&
    one.signature === other.signature &&
    one.color === other.color &&
    one.x === other.x &&
    one.y === other.y);

function endpointAt(
  chart: ChartImp,
  dataIndex: number,
  value: number,
  color: string,
  yAxisId?: string,
): Endpoint | null {
  const { from, to } = chart.getVisibleRange();
  const pane = chart.getSize(paneId);
  const main = chart.getSize(paneId, 'main');
  if (dataIndex < 0 || dataIndex < from || dataIndex > to || !pane || !main) return null;
  const { x, y } = chart.convertToPixel({ dataIndex, value }, { paneId, yAxisId });
  const isInside = isFiniteNumber(x) && isFiniteNumber(y) && x >= 0 && x <= main.width;
  if (!isInside || y < 0 || y > pane.height) return null;
  const { timestamp = dataIndex } = chart.getDataList()[dataIndex] ?? {};
  return { signature: `${timestamp}:${value}`, color, x: main.left + x, y: pane.top + y };
}

export function getAtmvEndpoint(chart: ChartImp): Endpoint | null {
  // A narrow chart has no scale for it.
  if (chart.getYAxes({ paneId, id: ATMV_Y_AXIS_ID }).length === 0) return null;
  const bars = chart.getDataList();
  const at = bars.findLastIndex(({ atmv }) => isFiniteNumber(atmv));
  const value = bars[at]?.atmv;
  return isFiniteNumber(value) ? endpointAt(chart, at, value, 'var(--zent-iv)', ATMV_Y_AXIS_ID) : null;
}

/** Where the area's line ends, in the colour of its last stretch. */
export function getAreaPriceEndpoint(chart: ChartImp, lastPrice: number | undefined): Endpoint | null {
  const bars = chart.getDataList();
  const value = isDisplayablePrice(lastPrice) ? lastPrice : bars.at(-1)?.close;
  if (!isFiniteNumber(value)) return null;
  const isUp = value >= (bars[0]?.close ?? Number.POSITIVE_INFINITY);
  return endpointAt(chart, bars.length - 1, value, isUp ? 'var(--zent-red)' : 'var(--zent-green)');
}
