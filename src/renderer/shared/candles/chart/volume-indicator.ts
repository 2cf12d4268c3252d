import type { IndicatorTemplate } from '@/charts/candlestick/contract';
import { DevicePixels } from '@/charts/surface/device-pixels';
import { drawnBars } from './bar-span';
import { KLINE_INDICATORS, VOLUME_AREA_RATIO, VOLUME_BAR_ALPHA } from './chart-constants';
import { hideIndicatorTooltip } from './indicator-tooltip';

/** The volume at the foot of the candles. It gives no values, so that the price axis takes no notice of it. */
export const volumeIndicator: IndicatorTemplate = {
  name: KLINE_INDICATORS.volume,
  shortName: '',
  // Behind the candles.
  zLevel: -1,
  calc: () => [],
  createTooltipDataSource: hideIndicatorTooltip,
  draw({ ctx, chart, bounding, xAxis }) {
    const store = chart.getChartStore();
    const bars = store.getDataList();
    const { start, end } = drawnBars(bars, store.getVisibleRange());
    let largest = 0;
    for (let index = start; index < end; index++) largest = Math.max(largest, bars[index]?.volume ?? 0);
    if (largest <= 0) return true;

    const { upColor, downColor, noChangeColor } = store.getStyles().candle.bar;
    const pixels = new DevicePixels(ctx);
    const barWidth = Math.max(1, store.getBarSpace().gapBar);
    const bottom = pixels.y(bounding.height);
    ctx.globalAlpha = VOLUME_BAR_ALPHA;
    for (let index = start; index < end; ) {
      const x = xAxis.convertToPixel(index);
      // Where several bars share a pixel, the tallest of them stands for all.
      let tallest = bars[index]!;
      for (index++; index < end && xAxis.convertToPixel(index) === x; index++) {
        if ((bars[index]!.volume ?? 0) > (tallest.volume ?? 0)) tallest = bars[index]!;
      }
      const { volume = 0, open, close } = tallest;
      if (volume <= 0) continue;
      const top = pixels.y(bounding.height * (1 - (volume / largest) * VOLUME_AREA_RATIO));
      ctx.fillStyle = close > open ? upColor : close < open ? downColor : noChangeColor;
      const left = pixels.x(x - Math.floor(barWidth / 2));
      ctx.fillRect(left, top, pixels.size(barWidth), Math.max(bottom - top, pixels.size(1)));
    }
    return true;
  },
};
