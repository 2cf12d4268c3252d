import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { ChartSeries } from '../smile/chart-description';
import { expiriesOf } from '../smile/expiry-data';
import { CHART_OI_COLORS } from '../smile/open-interest-series';
import { hasEntries, type TermData, type TermRecord } from './term-data';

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
    const value = read(expiry);
    return isFiniteNumber(x) && isFiniteNumber(value) ? [[x, value, expiry]] : [];
  }),
});

/** The open interest of each month: what it was yesterday, and the day's change on top. */
export function interestBars(data: TermData): ChartSeries[] {
  const figureOf = (record: TermRecord | undefined, expiry: string) => record?.[expiry]?.[1] ?? 0;
  const change = (today: TermRecord | undefined, before: TermRecord | undefined) => (expiry: string) =>
    figureOf(today, expiry) - figureOf(before, expiry);
  const { oi_tday, oi_yday, oi_tday_call, oi_tday_put, oi_yday_call, oi_yday_put } = data;
  if (hasEntries(oi_tday)) {
    return [
      bars('oi_diff', 'OI', 'var(--zent-red)', oi_tday, change(oi_tday, oi_yday)),
      bars('oi_yday', 'OI', 'var(--oi-call-previous)', oi_tday, (expiry) => figureOf(oi_yday, expiry)),
    ];
  }
  if (!hasEntries(oi_tday_call)) return [];
  const { call, put } = CHART_OI_COLORS;
  const at = oi_tday_call;
  return [
    bars('atmv_oi_diff_put', 'ATMV_OI_P', put.current, at, change(oi_tday_put, oi_yday_put)),
    bars('atmv_oi_yday_put', 'ATMV_OI_P', put.previous, at, (expiry) => figureOf(oi_yday_put, expiry)),
    bars('atmv_oi_diff_call', 'ATMV_OI_C', call.current, at, change(oi_tday_call, oi_yday_call)),
    bars('atmv_oi_yday_call', 'ATMV_OI_C', call.previous, at, (expiry) => figureOf(oi_yday_call, expiry)),
  ];
}
