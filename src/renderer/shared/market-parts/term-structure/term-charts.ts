import { isFiniteNumber } from '@/shared-core/format/numbers';
import {
  type ChartDescription,
  createHighlightPointSeries,
  type HoveredItem,
} from '../smile/chart-description';
import { atmvTip } from './atmv-tip';
import { interestBars } from './interest-bars';
import {
  type FutureTermData,
  finiteEntry,
  hasEntries,
  type TermData,
  type TermRecord,
  type VolatilityTermData,
} from './term-data';
import {
  createLineData,
  createTermStructureOptions,
  hasLegend,
  openInterestAxis,
  type TermKind,
} from './term-series';
import { monthTip, renderFutureTermTooltipContent, renderSimpleTermTooltipContent } from './term-tips';

/** Style variables are read when the chart is drawn, so that it follows the theme. */
const COLORS = {
  axis: 'var(--zent-chart-axis)',
  future: 'var(--zent-future)',
  iv: 'var(--zent-iv)',
  skew: 'var(--zent-skew)',
  ydayLine: 'var(--muted-foreground)',
} as const;

export type TermCharts = Readonly<Record<TermKind, ChartDescription>>;

/** One tip a month, whichever of its points or bars the pointer rests on. */
const tipOf = (data: TermData, usePercentageDiff: boolean) => (item: HoveredItem) => {
  const exp = Array.isArray(item.value) ? item.value[2] : undefined;
  if (!item.seriesName || typeof exp !== 'string') return '';
  const month = { ...monthTip(data, exp), usePercentageDiff };
  if (hasEntries(data.oi_tday)) {
    return renderFutureTermTooltipContent({
      ...month,
      oiTday: finiteEntry(data.oi_tday, exp),
      oiYday: finiteEntry(data.oi_yday, exp),
    });
  }
  return hasEntries(data.oi_tday_call) ? atmvTip(data, exp) : renderSimpleTermTooltipContent(month);
};

/** The axis from a little before the first month to a little behind the last. */
function daysAxis(axis: ChartDescription['xAxis'], today: TermRecord): ChartDescription['xAxis'] {
  const days = Object.values(today)
    .map(([x]) => x)
    .filter(isFiniteNumber);
  if (days.length === 0) return axis;
  const [first, last] = [Math.min(...days), Math.max(...days)];
  const margin = (last - first) * 0.15;
  const min = Math.max(0, first - margin);
  // An axis that begins between two steps would have a number of its own there.
  const axisLabel = { ...(axis.axisLabel as object), showMinLabel: min === 0 };
  return { ...axis, min, max: last + margin, axisLabel };
}

function buildTermChart(
  kind: TermKind,
  data: TermData,
  lineColor: string,
  activeExpiration: string | undefined,
): ChartDescription {
  const base = createTermStructureOptions(kind, COLORS.axis);
  const { value_tday, value_yday } = data;
  const interest = interestBars(data);
  const needsAxis = interest.length > 0 && base.yAxis.length === 1;
  const active = activeExpiration === undefined ? undefined : value_tday[activeExpiration];
  return {
    ...base,
    tooltip: { ...base.tooltip, formatter: tipOf(data, kind === 'future') },
    xAxis: {
      ...daysAxis(base.xAxis, value_tday),
      // The bars stand on the line, and what was closed hangs below it.
      ...(interest.length > 0 && {
        axisLine: { ...(base.xAxis.axisLine as object), onZero: true, onZeroAxisIndex: 1 },
      }),
    },
    legend: {
      ...base.legend,
      data: [...base.legend.data, ...interest.map(({ name }) => name).filter(hasLegend)],
    },
    ...(needsAxis && {
      yAxis: [...base.yAxis, openInterestAxis(COLORS.axis)],
      grid: { ...base.grid, right: 48 },
    }),
    series: [
      ...(hasEntries(value_tday) ? [createLineData('ts_tday', lineColor, value_tday, 6)] : []),
      ...(hasEntries(value_yday) ? [createLineData('ts_yday', COLORS.ydayLine, value_yday, 4, [2, 2])] : []),
      ...(active && isFiniteNumber(active[1])
        ? [createHighlightPointSeries('active_expiration', [[...active, activeExpiration]], lineColor)]
        : []),
      ...interest,
    ],
  };
}

export const buildTermCharts = (
  futureTerm: FutureTermData,
  atmvTerm: VolatilityTermData,
  skewTerm: VolatilityTermData,
  activeExpiration?: string,
): TermCharts => ({
  future: buildTermChart('future', futureTerm, COLORS.future, activeExpiration),
  atmv: buildTermChart('atmv', atmvTerm, COLORS.iv, activeExpiration),
  skew: buildTermChart('skew', skewTerm, COLORS.skew, activeExpiration),
});
