import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import { isDisplayablePrice, roundPriceToTick } from '@/shared-core/format/prices';

const paneId = PaneIdConstants.CANDLE;

/** Half of the height of what is dragged on the chart: its middle stays that far from the edges of the candles. */
export const TRADE_CONTROL_HALF_SIZE = 12;

/** Where prices stand on the screen, in pixels of the chart's container. Holds until the next layout. */
export interface PriceScale {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
  /** The prices at the upper and the lower edge. */
  readonly to: number;
  readonly from: number;
  readonly yOf: (price: number) => number;
}

/** Nothing while the candles have no room. To be read when a layout is done. */
export function readPriceScale(chart: ChartImp): PriceScale | null {
  const pane = chart.getSize(paneId);
  const main = chart.getSize(paneId, 'main');
  const axis = chart.getDrawPaneById(paneId)?.getYAxisComponentById();
  if (!pane || !main || !axis || !(main.width > 0) || !(pane.height > 0)) return null;
  const { top, height } = pane;
  const { from, to } = axis.getRange();
  const toPixel = axis.toPixels();
  return {
    left: main.left,
    right: main.left + main.width,
    top,
    bottom: top + height,
    from,
    to,
    yOf: (price) => top + toPixel(price),
  };
}

export function isSameScale(one: PriceScale | null, other: PriceScale | null): boolean {
  if (!one || !other) return one === other;
  const fields = ['left', 'right', 'top', 'bottom', 'from', 'to'] as const;
  return fields.every((field) => one[field] === other[field]);
}

/** Where something that trades may stand: no part of it leaves the candles. */
const isInTradeBand = ({ top, bottom }: PriceScale, y: number): boolean =>
  y >= top + TRADE_CONTROL_HALF_SIZE && y <= bottom - TRADE_CONTROL_HALF_SIZE;

/** The price's place in the band; nothing outside it. */
export function bandY(scale: PriceScale | null, price: number | undefined): number | undefined {
  if (!scale || price === undefined) return undefined;
  const y = scale.yOf(price);
  return isInTradeBand(scale, y) ? y : undefined;
}

/** The price that can be traded at a height of the chart; nothing outside the band, or without a known step. */
export function tradablePriceAt(chart: ChartImp, y: number, priceStep: number): number | undefined {
  const scale = readPriceScale(chart);
  if (!scale || !isInTradeBand(scale, y) || !(priceStep > 0)) return undefined;
  const { value = 0 } = chart.convertFromPixel({ y }, { paneId, absolute: true });
  const price = roundPriceToTick(value, priceStep);
  return isDisplayablePrice(price) ? price : undefined;
}
