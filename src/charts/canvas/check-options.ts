import { requirePositiveFiniteOption } from './checks';
import type { CanvasChartOptions } from './options';

/** Before anything of a chart is built. */
export function checkChartOptions(options: CanvasChartOptions): void {
  const { priceAxisWidth, timeScale = {}, barWidthRatio } = options;
  const { minBarSpacing, maxBarSpacing } = timeScale;
  const sizes = {
    priceAxisWidth: priceAxisWidth === 'auto' ? undefined : priceAxisWidth,
    timeAxisHeight: options.timeAxisHeight,
    barSpacing: options.barSpacing,
    barWidthRatio,
    'timeScale.minBarSpacing': minBarSpacing,
    'timeScale.maxBarSpacing': maxBarSpacing,
    'timeScale.wheelZoomSensitivity': timeScale.wheelZoomSensitivity,
    'movingAverage.lineWidth': options.movingAverage?.lineWidth,
    'drawings.lineWidth': options.drawings?.lineWidth,
    'drawings.handleSize': options.drawings?.handleSize,
    'drawings.hitTolerance': options.drawings?.hitTolerance,
  };
  for (const [name, size] of Object.entries(sizes)) requirePositiveFiniteOption(name, size);
  if (minBarSpacing !== undefined && maxBarSpacing !== undefined && minBarSpacing > maxBarSpacing)
    throw new RangeError('Canvas timeScale.minBarSpacing must be less than or equal to maxBarSpacing');
  if (barWidthRatio !== undefined && barWidthRatio > 1)
    throw new RangeError('Canvas barWidthRatio must be less than or equal to 1');
  if (timeScale.marketCalendar && timeScale.mode !== 'market')
    throw new RangeError('Canvas marketCalendar requires timeScale mode "market"');
}
