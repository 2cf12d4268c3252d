import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import { isDisplayablePrice, roundPriceToTick } from '@/shared-core/format/prices';
import { boxIn, pointIn } from '@/ui/page-scale';
import type { KlineBar } from '../../../shared/candles/loader/kline-series';

/** A price that the pointer stands on, with its place in the chart's container. */
export interface PricePick {
  readonly price: number;
  /** From the container's right edge to where the candles end. */
  readonly right: number;
  readonly y: number;
}

export interface PointedAt {
  readonly pick: PricePick | null;
  readonly bar: KlineBar | null;
}

export const NOWHERE: PointedAt = { pick: null, bar: null };

const paneId = PaneIdConstants.CANDLE;

/** The bar and the price under the pointer; nothing where there is no price to speak of. */
export function pointedAt(
  chart: ChartImp,
  container: HTMLElement,
  event: { clientX: number; clientY: number },
  priceTick: number,
): PointedAt | null {
  const main = chart.getDom(paneId, 'main');
  if (!main) return NOWHERE;
  const area = boxIn(container, main);
  const pointer = pointIn(container, event);
  const x = pointer.x - area.left;
  const y = pointer.y - area.top;
  if (x < 0 || y < 0 || x > area.width || y > area.height) return NOWHERE;

  const { dataIndex = -1, value = 0 } = chart.convertFromPixel({ x, y }, { paneId });
  if (!(value > 0)) return null;
  const price = roundPriceToTick(value, priceTick);
  if (!isDisplayablePrice(price)) return NOWHERE;
  const priceY = chart.convertToPixel({ value: price }, { paneId }).y;
  const right = container.clientWidth - area.left - area.width + 4;
  const place = area.top + (priceY !== undefined && Number.isFinite(priceY) ? priceY : y);
  // A click that places a point of a drawing must not meet a button that trades.
  const isDrawing = chart.getChartStore().isOverlayDrawing();
  return {
    pick: isDrawing ? null : { price, right, y: place },
    bar: (chart.getDataList()[dataIndex] as KlineBar | undefined) ?? null,
  };
}

/** Whether the pointer is on the labels beside a pane. */
export function isOnYAxis(chart: ChartImp, event: { clientX: number; clientY: number }): boolean {
  const paneIds = new Set<string>([paneId, ...chart.getIndicators().map((indicator) => indicator.paneId)]);
  return [...paneIds].some((id) => {
    const root = chart.getDom(id);
    const main = chart.getDom(id, 'main');
    if (!root || !main) return false;
    const { x, y } = pointIn(root, event);
    const area = boxIn(root, main);
    const isInside = x >= 0 && y >= 0 && x <= root.offsetWidth && y <= root.offsetHeight;
    return isInside && (x < area.left || x > area.left + area.width);
  });
}
