/*
 * Prepares options and themes for a canvas, which cannot read style variables. The tooltip's look
 * and the theme are written with `var(--name)` references, and one recursive walk replaces these
 * by the values that hold at a given element. The tooltip's look must therefore be added before
 * the walk. Results are fixed at the time of the call, so a change of theme needs a new one.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { getCssVarColor } from '@/ui/colors';

/**
 * The fallback may hold one pair of parentheses: `var(--a, rgb(1, 2, 3))` yields `--a` and `rgb(1,
 * 2, 3)`.
 */
const VARIABLE = /var\(\s*(--[\w-]+)\s*(?:,\s*([^()]*(?:\([^()]*\))?[^()]*))?\)/g;

function resolveText(text: string, element: Element): string {
  if (!text.includes('var(')) return text;
  return text.replace(
    VARIABLE,
    (_, name: string, fallback = '') => getCssVarColor(name, element) || fallback,
  );
}

/**
 * Instances of classes are not plain: they are passed on as they are, since a copy by spreading
 * would lose their prototype.
 */
const isPlain = (value: object) =>
  Array.isArray(value) || [Object.prototype, null].includes(Object.getPrototypeOf(value));

/** A number of a series, or a point that begins with one. */
const isNumeric = (value: unknown) => typeof (Array.isArray(value) ? value[0] : value) === 'number';

/**
 * Replaces every reference to a style variable, `var(--name)`, by its present value: a canvas knows none. What
 * holds no reference comes back as it is. Series of numbers are not searched.
 */
export function resolveCssVarsInOptions<T>(options: T, element: Element): T {
  if (typeof options === 'string') return resolveText(options, element) as T;
  if (typeof options !== 'object' || options === null || !isPlain(options)) return options;
  // Judged by the first item alone: `[[0, 5], [1, 7]]` is returned without a look at the rest,
  // which spares long series the walk.
  if (Array.isArray(options) && isNumeric(options[0])) return options;

  let resolved = options;
  for (const [key, value] of Object.entries(options)) {
    const next = resolveCssVarsInOptions(value, element);
    if (next === value) continue;
    // Copies at the first change only, so the caller's object is never written to. It keeps its
    // references, and the host can resolve the same options again under another theme.
    if (resolved === options)
      resolved = (Array.isArray(options) ? [...options] : { ...options }) as typeof options;
    (resolved as Record<string, unknown>)[key] = next;
  }
  return resolved;
}

const TOOLTIP_SURFACE = {
  confine: true,
  backgroundColor: 'var(--popover)',
  borderColor: 'var(--input)',
  borderWidth: 1,
  padding: [6, 10],
  textStyle: { color: 'var(--popover-foreground)', fontSize: 12 },
  extraCssText: 'border-radius:4px;box-shadow:0 8px 24px -4px var(--shadow-color);z-index:60',
};

/** Gives a chart's tooltip the look of everything that floats; what the options say themselves goes before. */
export function applyEchartsTooltipSurface(options: EChartsCoreOption): EChartsCoreOption {
  const { tooltip } = options;
  // Without a tooltip none is added.
  if (typeof tooltip !== 'object' || tooltip === null) return options;
  // Spreading is shallow, so `textStyle` is merged by itself: an own colour still leaves the font
  // size at 12.
  const dress = (own: object) => ({
    ...TOOLTIP_SURFACE,
    ...own,
    textStyle: { ...TOOLTIP_SURFACE.textStyle, ...(own as { textStyle?: object }).textStyle },
  });
  return { ...options, tooltip: Array.isArray(tooltip) ? tooltip.map(dress) : dress(tooltip) };
}

/**
 * The base of all four axis types. An override such as `splitLine` replaces that whole entry, not
 * single fields in it.
 */
const axis = {
  axisLine: { lineStyle: { color: 'var(--border)' } },
  axisTick: { show: false },
  axisLabel: { color: 'var(--zent-chart-axis)', fontSize: 11 },
  splitLine: { lineStyle: { color: 'var(--zent-line)' } },
  nameTextStyle: { color: 'var(--zent-chart-axis)', fontSize: 11 },
};

/** The looks that all charts share, from the theme on the screen. */
export function getChartTheme(element: Element): object {
  // The font is computed from the element, so it should already be in the document, as must its
  // variables.
  const theme = {
    color: [1, 2, 3, 4, 5].map((number) => `var(--chart-${number})`),
    backgroundColor: 'transparent',
    textStyle: { fontFamily: getComputedStyle(element).fontFamily, color: 'var(--foreground)', fontSize: 12 },
    categoryAxis: { ...axis, splitLine: { show: false } },
    valueAxis: { ...axis, axisLine: { show: false } },
    logAxis: axis,
    timeAxis: axis,
    legend: {
      textStyle: { color: 'var(--muted-foreground)', fontSize: 11 },
      inactiveColor: 'var(--zent-text-disabled)',
      itemWidth: 12,
      itemHeight: 8,
    },
    axisPointer: {
      lineStyle: { color: 'var(--muted-foreground)' },
      crossStyle: { color: 'var(--muted-foreground)' },
      label: { backgroundColor: 'var(--secondary)', color: 'var(--secondary-foreground)', fontSize: 11 },
    },
    dataZoom: {
      borderColor: 'var(--border)',
      textStyle: { color: 'var(--zent-chart-axis)' },
      handleStyle: { color: 'var(--secondary)', borderColor: 'var(--muted-foreground)' },
    },
    visualMap: { textStyle: { color: 'var(--muted-foreground)' } },
    candlestick: {
      itemStyle: {
        color: 'var(--zent-chart-up-color)',
        color0: 'var(--zent-chart-down-color)',
        borderColor: 'var(--zent-chart-up-color)',
        borderColor0: 'var(--zent-chart-down-color)',
      },
    },
  };
  return resolveCssVarsInOptions(theme, element);
}
