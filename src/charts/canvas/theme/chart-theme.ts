import type { ChartTheme } from '../contract';
import { TRANSPARENT } from '../paint/colors';

/** The colours that a theme is made of. */
type ThemePalette = {
  /** Behind texts that lie on the chart. */
  chrome: string;
  border: string;
  textPrimary: string;
  textMuted: string;
  grid: string;
  up: string;
  down: string;
  accent: string;
  area: string;
  volumeUp: string;
  volumeDown: string;
  comparison: readonly string[];
  axisText: string;
  crosshairLine: string;
  crosshairLabelBg: string;
  crosshairLabelText: string;
  study: readonly string[];
  drawing: string;
  statusText: string;
  statusError: string;
};

const lines = ['--chart-2', '--chart-5', '--chart-3', '--chart-4', '--chart-1'].map((name) => `var(${name})`);
const translucent = (name: string, percent: number) =>
  `color-mix(in srgb, var(${name}) ${percent}%, transparent)`;

/** The page's own colours: the chart follows its theme. */
export const PAGE_PALETTE: ThemePalette = {
  chrome: 'var(--popover)',
  border: 'var(--border)',
  textPrimary: 'var(--foreground)',
  textMuted: 'var(--muted-foreground)',
  grid: 'var(--zent-line)',
  up: 'var(--zent-chart-up-color)',
  down: 'var(--zent-chart-down-color)',
  accent: 'var(--zent-brand)',
  area: translucent('--zent-brand', 18),
  volumeUp: translucent('--zent-chart-up-color', 45),
  volumeDown: translucent('--zent-chart-down-color', 45),
  comparison: lines,
  axisText: 'var(--zent-chart-axis)',
  crosshairLine: 'var(--muted-foreground)',
  crosshairLabelBg: 'var(--neutral-fill)',
  crosshairLabelText: 'var(--on-fill)',
  study: lines,
  drawing: 'var(--zent-border-blue)',
  statusText: 'var(--muted-foreground)',
  statusError: 'var(--destructive)',
};

export function buildTheme(palette: ThemePalette): ChartTheme {
  const gridLines = () => ({ visible: true, color: palette.grid, lineStyle: 'solid' as const });
  const candle = (color: string) => ({ body: color, border: color, wick: color });
  return {
    surface: { chart: TRANSPARENT, pane: TRANSPARENT, overlay: palette.chrome, mask: palette.chrome },
    border: { standard: palette.border },
    text: { primary: palette.textPrimary, muted: palette.textMuted },
    grid: { horizontal: gridLines(), vertical: gridLines() },
    series: {
      up: candle(palette.up),
      down: candle(palette.down),
      line: palette.accent,
      area: palette.area,
      bar: palette.accent,
      volumeUp: palette.volumeUp,
      volumeDown: palette.volumeDown,
      comparison: [...palette.comparison],
    },
    axis: {
      timeBackground: TRANSPARENT,
      timeText: palette.axisText,
      priceBackground: TRANSPARENT,
      priceText: palette.axisText,
      priceBorder: palette.border,
      priceLabelText: '#ffffff',
    },
    crosshair: {
      horizontalLine: palette.crosshairLine,
      verticalLine: palette.crosshairLine,
      labelBackground: palette.crosshairLabelBg,
      labelText: palette.crosshairLabelText,
    },
    marker: {
      latestPriceUp: palette.up,
      latestPriceDown: palette.down,
      latestPriceNeutral: palette.textMuted,
    },
    study: { palette: [...palette.study] },
    drawing: { line: palette.drawing, selected: palette.accent },
    status: {
      loadingText: palette.statusText,
      emptyText: palette.statusText,
      errorText: palette.statusError,
      background: palette.chrome,
    },
  };
}

/** What studies are drawn in, unless somebody chooses. */
export const studyColorsOf = ({ study, series, text, drawing }: ChartTheme) => ({
  palette: study.palette,
  trend: {
    up: series.up.body,
    down: series.down.body,
    oscillator: text.primary,
    signal: drawing.line,
  },
});
