import type { ChartFonts } from '../contract';

export type ChartFontOptions = { fontFamily?: string | undefined; fontSize?: number | undefined };

const DEFAULT_FAMILY = 'system-ui, sans-serif';
const DEFAULT_SIZE = 12;

export function resolveChartFonts({
  fontFamily = DEFAULT_FAMILY,
  fontSize = DEFAULT_SIZE,
}: ChartFontOptions = {}): ChartFonts {
  const font = (size: number) => `${size}px ${fontFamily}`;
  return {
    fontFamily,
    fontSize,
    axis: font(fontSize),
    label: font(fontSize + 1),
    compact: font(fontSize - 1),
    watermark: font(fontSize * 2),
  };
}
