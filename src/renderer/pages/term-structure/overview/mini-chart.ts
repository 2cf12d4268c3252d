import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { HoveredItem } from '../../../shared/market-parts/smile/chart-description';
import { expiriesOf } from '../../../shared/market-parts/smile/expiry-data';
import { CHART_OI_COLORS, openInterestRange } from '../../../shared/market-parts/smile/open-interest-series';
import { atmvTip } from '../../../shared/market-parts/term-structure/atmv-tip';
import {
  finiteEntry,
  type TermRecord,
  type VolatilityTermData,
} from '../../../shared/market-parts/term-structure/term-data';
import {
  monthTip,
  renderSimpleTermTooltipContent,
} from '../../../shared/market-parts/term-structure/term-tips';

/** The month travels with each point, for the tip. */
type MonthPoint = readonly [days: number, value: number, expiry: string];

const MUTED = 'var(--muted-foreground)';
const PLAIN_AXIS = { axisLine: { show: false }, axisTick: { show: false }, splitLine: { show: false } };
const LABEL = { fontSize: 9, color: MUTED };

export const termPointsWithExp = (data: TermRecord | undefined): MonthPoint[] =>
  expiriesOf(data ?? {})
    .flatMap(([expiry, [days, value]]): MonthPoint[] =>
      isFiniteNumber(days) && isFiniteNumber(value) && days > 0 ? [[days, value, expiry]] : [],
    )
    .sort(([a], [b]) => a - b);

export function getTooltipExpiry(params: HoveredItem | readonly HoveredItem[]): string | undefined {
  for (const { value } of [params].flat()) {
    if (Array.isArray(value) && typeof value[2] === 'string') return value[2];
  }
  return undefined;
}

function rangeOf(values: readonly number[], margin = 0): { min: number; max: number } {
  if (values.length === 0) return { min: 0, max: 1 };
  const [min, max] = [Math.min(...values), Math.max(...values)];
  return { min: min - (max - min) * margin, max: max + (max - min) * margin };
}

function describeLines(term: VolatilityTermData, margin: number, renderTip: (expiry: string) => string) {
  const [today, yesterday] = [termPointsWithExp(term.value_tday), termPointsWithExp(term.value_yday)];
  const points = [...today, ...yesterday];
  const values = rangeOf(points.map(([, value]) => value));
  // Skews lie close together: with one decimal all labels would read the same.
  const decimals = values.max - values.min < 1 ? 2 : 1;
  return {
    animation: false,
    grid: { top: 6, right: 6, bottom: 20, left: 36 },
    tooltip: {
      trigger: 'axis',
      appendTo: 'body',
      confine: false,
      formatter: (params: HoveredItem | readonly HoveredItem[]) => {
        const expiry = getTooltipExpiry(params);
        return expiry === undefined ? '' : renderTip(expiry);
      },
    },
    xAxis: {
      type: 'value',
      ...rangeOf(
        points.map(([days]) => days),
        margin,
      ),
      ...PLAIN_AXIS,
      axisLabel: {
        ...LABEL,
        hideOverlap: true,
        formatter: (days: number) => String(Math.round(days)),
        // The axis begins and ends between two steps.
        showMinLabel: false,
        showMaxLabel: false,
      },
    },
    yAxis: [
      {
        type: 'value',
        ...values,
        ...PLAIN_AXIS,
        splitLine: { lineStyle: { type: 'dashed', color: 'var(--border)' } },
        axisLabel: { ...LABEL, formatter: (value: number) => value.toFixed(decimals) },
      },
    ],
    series: [
      {
        name: '今日',
        type: 'line',
        symbol: 'emptyCircle',
        symbolSize: 6,
        lineStyle: { width: 1.5, color: 'var(--zent-purple)' },
        itemStyle: { color: 'var(--zent-purple)' },
        data: today,
      },
      {
        name: '昨日',
        type: 'line',
        symbol: 'circle',
        symbolSize: 4,
        lineStyle: { width: 1.5, type: 'dotted', color: MUTED },
        itemStyle: { color: MUTED },
        data: yesterday,
      },
    ],
  };
}

/** What was there yesterday, and the day's change on top of it, for calls and for puts. */
function interestBars(term: VolatilityTermData) {
  const months = expiriesOf(term.oi_tday_call ?? {}).flatMap(([expiry, [days]]) => {
    const figures = [term.oi_tday_call, term.oi_yday_call, term.oi_tday_put, term.oi_yday_put].map((record) =>
      finiteEntry(record, expiry),
    );
    if (!isFiniteNumber(days) || days <= 0 || figures.includes(null)) return [];
    const [call = 0, callBefore = 0, put = 0, putBefore = 0] = figures as number[];
    return [{ expiry, days, call: call - callBefore, callBefore, put: put - putBefore, putBefore }];
  });
  if (months.length === 0) return [];
  type Figure = 'call' | 'callBefore' | 'put' | 'putBefore';
  const bar = (name: string, stack: string, color: string, figure: Figure) => ({
    name,
    type: 'bar',
    stack,
    yAxisIndex: 1,
    barWidth: 4,
    itemStyle: { color },
    data: months.map((month): MonthPoint => [month.days, month[figure], month.expiry]),
  });
  const { call, put } = CHART_OI_COLORS;
  return [
    bar('oi_diff_put', 'put', put.current, 'put'),
    bar('oi_yday_put', 'put', put.previous, 'putBefore'),
    bar('oi_diff_call', 'call', call.current, 'call'),
    bar('oi_yday_call', 'call', call.previous, 'callBefore'),
  ];
}

export function buildAtmvChartOption(term: VolatilityTermData) {
  const lines = describeLines(term, 0.05, (exp) => atmvTip(term, exp));
  const bars = interestBars(term);
  if (bars.length === 0) return lines;
  const interestAxis = { type: 'value', ...PLAIN_AXIS, ...openInterestRange({ show: false }) };
  return { ...lines, yAxis: [...lines.yAxis, interestAxis], series: [...lines.series, ...bars] };
}

export const buildRhoChartOption = (term: VolatilityTermData) =>
  describeLines(term, 0, (exp) => renderSimpleTermTooltipContent(monthTip(term, exp)));
