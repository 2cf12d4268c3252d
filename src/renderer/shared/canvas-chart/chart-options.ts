import type { FinancialChartOptions } from '@/charts/canvas/financial/financial-canvas-chart';
import type { CanvasChartOptionsPatch } from '@/charts/canvas/options';

/** Options with another text here need another chart. Functions don't count: a chart keeps those it began with. */
export function structuralOptionsKey(options: FinancialChartOptions): string {
  const { symbol, preset, timeScale, priceScale, extensions, history, dataSource } = options;
  return JSON.stringify({
    symbol,
    preset,
    timeScale,
    priceScale,
    extensions: extensions?.map(({ id }) => id),
    history: history ? true : null,
    dataSource: dataSource ? true : null,
  });
}

const LIVE_OPTIONS = [
  'theme',
  'layout',
  'title',
  'titleAlign',
  'watermark',
  'legend',
  'tooltip',
  'crosshair',
  'lastPrice',
  'baseline',
  'statusMessages',
  'timePrecision',
  'seriesType',
  'smooth',
] as const satisfies readonly (keyof CanvasChartOptionsPatch)[];

/** Those that can change while the chart stands. */
export function toOptionsPatch(options: FinancialChartOptions): CanvasChartOptionsPatch {
  return Object.fromEntries(
    LIVE_OPTIONS.filter((name) => options[name] !== undefined).map((name) => [name, options[name]]),
  );
}
