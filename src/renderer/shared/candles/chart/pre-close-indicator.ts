import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import type { IndicatorTemplate } from '@/charts/candlestick/contract';
import { DevicePixels } from '@/charts/surface/device-pixels';
import { KLINE_INDICATORS } from './chart-constants';
import { hideIndicatorTooltip } from './indicator-tooltip';

const name = KLINE_INDICATORS.preClose;

/** A line at the close of the day before. The price axis takes no notice of it. */
export const preCloseIndicator: IndicatorTemplate = {
  name,
  shortName: '',
  zLevel: -1,
  calc: () => [],
  createTooltipDataSource: hideIndicatorTooltip,
  draw({ ctx, chart, bounding: { width, height }, yAxis, indicator: { extendData: price } }) {
    if (typeof price !== 'number') return true;
    const y = yAxis.convertToPixel(price);
    if (y < 0 || y > height) return true;
    const pixels = new DevicePixels(ctx);
    const styles = chart.getChartStore().getStyles();
    ctx.fillStyle = styles.candle.bar.noChangeColor;
    const [top, thickness] = [pixels.y(y), pixels.size(1)];
    for (let x = 0; x < width; x += 6) ctx.fillRect(pixels.x(x), top, pixels.size(2), thickness);
    ctx.font = `10px ${styles.xAxis.tickText.family}`;
    ctx.textBaseline = 'bottom';
    ctx.textAlign = 'right';
    ctx.fillText('昨收', width - 2, y - 1);
    return true;
  },
};

/** Without a price there is no line. */
export function syncPreClose(chart: ChartImp, price: number | undefined): void {
  const [present] = chart.getIndicators({ name });
  if (price === undefined) chart.removeIndicator({ name });
  else if (present) chart.overrideIndicator({ id: present.id, extendData: price });
  else chart.createIndicator({ name, paneId: PaneIdConstants.CANDLE, extendData: price }, true);
}
