/*
 * Builds the charts of the futures, at-the-money volatility and skew term structures through one
 * shared function. Records hold a pair for each month, the days left and the figure, so days run
 * along the x axis. Lines for today and yesterday come first, then the point of the active month,
 * then open interest bars on a second y axis. Bars and the active point carry their month as a
 * third value, from which the tip looks up the figures of that month again.
 */
import { isFiniteNumber } from '@/shared-core/format/numbers';
import {
  type ChartDescription,
  type ChartSeries,
  createHighlightPointSeries,
  type HoveredItem,
} from '../smile/chart-description';
import { expiriesOf } from '../smile/expiry-data';
import { CHART_OI_COLORS } from '../smile/open-interest-series';
import { atmvTip } from './atmv-tip';
import { type FutureTermData, finiteEntry, type TermRecord, type VolatilityTermData } from './term-data';
import { createLineData, createTermStructureOptions, openInterestAxis, type TermKind } from './term-series';
import { monthTip, renderFutureTermTooltipContent, renderSimpleTermTooltipContent } from './term-tips';

/** Style variables are read when the chart is drawn, so that it follows the theme. */
const COLORS = {
  axis: 'var(--zent-chart-axis)',
  future: 'var(--zent-future)',
  iv: 'var(--zent-iv)',
  skew: 'var(--zent-skew)',
  oiDiff: 'var(--zent-red)',
  oiYday: 'var(--oi-call-previous)',
  ydayLine: 'var(--muted-foreground)',
} as const;

export type TermCharts = Readonly<Record<TermKind, ChartDescription>>;

/**
 * One shape for all three kinds: volatilities have no total open interest, so the fields of the
 * futures are optional here.
 */
type TermData = Partial<FutureTermData> & VolatilityTermData;

/**
 * An empty record counts as missing, so that it leads to no series without points.
 */
const hasEntries = (record: TermRecord | undefined): record is TermRecord =>
  record !== undefined && Object.keys(record).length > 0;

/** Bars at the days that are left today; what is no number has no bar. */
const bars = (
  name: string,
  stack: string,
  color: string,
  at: TermRecord,
  read: (expiry: string) => number,
): ChartSeries => ({
  name,
  type: 'bar',
  stack,
  yAxisIndex: 1,
  barWidth: 6,
  itemStyle: { color },
  data: expiriesOf(at).flatMap(([expiry, [x]]) => {
    // The place comes from the record passed as at and the height from read, so a month that is
    // missing from at gets no bar, whatever read would return for it.
    const value = read(expiry);
    return isFiniteNumber(x) && isFiniteNumber(value) ? [[x, value, expiry]] : [];
  }),
});

function interestBars(data: TermData): ChartSeries[] {
  // A month without an entry counts as 0. One that is new today with 120 contracts therefore has a
  // change of 120 and nothing for yesterday.
  const figureOf = (record: TermRecord | undefined, expiry: string) => record?.[expiry]?.[1] ?? 0;
  const change = (today: TermRecord | undefined, before: TermRecord | undefined) => (expiry: string) =>
    figureOf(today, expiry) - figureOf(before, expiry);
  const { oi_tday, oi_yday, oi_tday_call, oi_tday_put, oi_yday_call, oi_yday_put } = data;
  // Yesterday's interest and the change share a stack, so a rise ends at today's figure: 500
  // yesterday and 620 today give bars of 500 and 120. A fall to 470 gives a change of -30.
  if (hasEntries(oi_tday)) {
    return [
      bars('oi_diff', 'OI', COLORS.oiDiff, oi_tday, change(oi_tday, oi_yday)),
      bars('oi_yday', 'OI', COLORS.oiYday, oi_tday, (expiry) => figureOf(oi_yday, expiry)),
    ];
  }
  // Without a total the calls and puts are drawn apart. The calls decide: if they are missing
  // there are no bars, even if puts are known.
  if (!hasEntries(oi_tday_call)) return [];
  const { call, put } = CHART_OI_COLORS;
  // Puts stand at the days of the calls too, which keeps the two stacks of a month together.
  const at = oi_tday_call;
  // Two stack names, so that ECharts sets puts and calls side by side instead of piling all four
  // on each other.
  return [
    bars('atmv_oi_diff_put', 'ATMV_OI_P', put.current, at, change(oi_tday_put, oi_yday_put)),
    bars('atmv_oi_yday_put', 'ATMV_OI_P', put.previous, at, (expiry) => figureOf(oi_yday_put, expiry)),
    bars('atmv_oi_diff_call', 'ATMV_OI_C', call.current, at, change(oi_tday_call, oi_yday_call)),
    bars('atmv_oi_yday_call', 'ATMV_OI_C', call.previous, at, (expiry) => figureOf(oi_yday_call, expiry)),
  ];
}

/** One tip a month, whichever of its points or bars the pointer rests on. */
const tipOf = (data: TermData, usePercentageDiff: boolean) => (item: HoveredItem) => {
  // The month is the third value of a point or bar. Items without it get an empty tip.
  const exp = Array.isArray(item.value) ? item.value[2] : undefined;
  if (!item.seriesName || typeof exp !== 'string') return '';
  const month = { ...monthTip(data, exp), usePercentageDiff };
  // The same order of cases as in interestBars, so that the tip speaks of the open interest that
  // is drawn.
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
  // Without this, the minimum and maximum of an empty list would make the axis infinite.
  if (days.length === 0) return axis;
  // Months from 10 to 110 days away give a margin of 15. The axis then runs from 0, since 10 - 15
  // is below it and no day is negative, up to 125.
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
  // The bars refer to the y axis with index 1, which must exist once there are any. It is added
  // only where the base has a single axis, with room for its labels on the right.
  const needsAxis = interest.length > 0 && base.yAxis.length === 1;
  // The active month may have no entry today, and is then simply not marked.
  const active = activeExpiration === undefined ? undefined : value_tday[activeExpiration];
  // The change in the tip is a percentage for futures and a plain difference for the volatilities
  // and the skew.
  return {
    ...base,
    tooltip: { ...base.tooltip, formatter: tipOf(data, kind === 'future') },
    xAxis: daysAxis(base.xAxis, value_tday),
    ...(needsAxis && {
      yAxis: [...base.yAxis, openInterestAxis(COLORS.axis)],
      grid: { ...base.grid, right: 40 },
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
