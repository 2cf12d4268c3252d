import type { LabelKind } from './chart-labels';

export const CHART_COLORS = {
  up: 'var(--zent-chart-up-color)',
  down: 'var(--zent-chart-down-color)',
  zeroCross: 'var(--zent-yellow-bright)',
  zeroLine: 'var(--primary)',
  brand: 'var(--zent-brand)',
  axis: 'var(--zent-chart-axis)',
  muted: 'var(--muted-foreground)',
  surface: 'var(--background)',
  tooltip: 'var(--popover, var(--background))',
  tooltipText: 'var(--popover-foreground, var(--foreground))',
  tooltipBorder: 'var(--border)',
} as const;

export const MARK_COLORS: Record<LabelKind, string> = {
  current: 'var(--foreground)',
  target: 'var(--zent-red)',
  breakEven: 'var(--zent-brand)',
};

export const DISTRIBUTION_OPACITY = 0.12;

/** Sets a text on the drawing off from the lines behind it. */
export const TEXT_HALO = {
  stroke: CHART_COLORS.surface,
  strokeWidth: 3,
  strokeOpacity: 0.7,
  strokeLinejoin: 'round',
  paintOrder: 'stroke',
} as const;
