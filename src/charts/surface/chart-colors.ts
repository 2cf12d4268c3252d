import { getCssVarColor } from '@/ui/colors';

/** The theme's colours as canvases take them. Read once per theme: the browser works styles out for it. */
export type ChartColors = {
  rise: string;
  fall: string;
  flat: string;
  grid: string;
  rule: string;
  text: string;
  strongText: string;
  /** Behind texts on the chart, and the texts on filled labels. */
  panel: string;
  label: string;
  onFill: string;
  accent: string;
  volume: string;
  impliedVolatility: string;
  /** Of lines side by side, in their order. */
  lines: string[];
  fontFamily: string;
};

export function readChartColors(element: Element = document.documentElement): ChartColors {
  const color = (name: string) => getCssVarColor(name, element);
  return {
    rise: color('--zent-chart-up-color'),
    fall: color('--zent-chart-down-color'),
    flat: color('--zent-chart-axis'),
    grid: color('--zent-line'),
    rule: color('--border'),
    text: color('--zent-chart-axis'),
    strongText: color('--foreground'),
    panel: color('--popover'),
    label: color('--neutral-fill'),
    onFill: color('--on-fill'),
    accent: color('--zent-brand'),
    volume: color('--zent-volume'),
    impliedVolatility: color('--zent-iv'),
    lines: ['--chart-2', '--chart-5', '--chart-3', '--chart-4', '--chart-1'].map(color),
    fontFamily: getComputedStyle(element).fontFamily,
  };
}
