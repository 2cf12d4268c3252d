import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import { formatDate } from '@/charts/surface/zone-clock';

export const PRICE_SCALES = [
  { value: 'normal', label: '普通坐标' },
  { value: 'percentage', label: '百分比坐标' },
  { value: 'logarithm', label: '对数坐标' },
] as const;

export const DATE_FORMATS = ['YYYY-MM-DD', 'YYYY/MM/DD', 'DD/MM/YYYY', 'MM/DD/YYYY'] as const;
type DateFormat = (typeof DATE_FORMATS)[number];

export interface ScaleSettings {
  readonly priceScale: (typeof PRICE_SCALES)[number]['value'];
  /** High prices stand below. */
  readonly isPriceScaleInverted: boolean;
  readonly dateFormat: DateFormat;
}

/** The volatility's axis beside that of the prices stays as it is. */
export function syncPriceScale(
  chart: ChartImp,
  { priceScale: name, isPriceScaleInverted: reverse }: Omit<ScaleSettings, 'dateFormat'>,
): void {
  const paneId = PaneIdConstants.CANDLE;
  const axis = chart.getYAxes({ paneId }).find((one) => one.isForPrices());
  if (!axis || (axis.name === name && axis.reverse === reverse)) return;
  chart.overrideYAxis({ paneId, id: axis.id, name, reverse, gap: axis.gap });
}

/** The same fields of a date in the order of a format: "MM-DD HH:mm" becomes "DD/MM HH:mm". */
export function dateTemplate(template: string, format: DateFormat): string {
  const separator = format.includes('/') ? '/' : '-';
  return template.replace(/[YMD-]+/, (date) =>
    format
      .split(separator)
      .filter((field) => date.includes(field))
      .join(separator),
  );
}

export function syncDateFormat(chart: ChartImp, format: DateFormat): void {
  chart.setFormatter({
    formatDate: ({ dateTimeFormat, timestamp, template }) =>
      formatDate(dateTimeFormat, timestamp, dateTemplate(template, format)),
  });
}
