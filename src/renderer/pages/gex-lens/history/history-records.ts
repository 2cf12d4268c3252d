import type { GexHistorySnapshot } from '@/http/gamma/gamma-contract';
import { clamp, isFiniteNumber } from '@/shared-core/format/numbers';

/*
 * Past days can lack single figures. What is not known is never taken for 0: not in a sum, a difference or a drawing.
 */

type StrikeRecord = GexHistorySnapshot['strikes'][number];
export type Leg = 'call' | 'put';

const knownOrNull = (value: unknown): number | null => (isFiniteNumber(value) ? value : null);
const isKnown = (value: number | null): value is number => value !== null;

export const historyStrikeLeg = (row: StrikeRecord | undefined, leg: Leg): number | null =>
  knownOrNull(leg === 'call' ? row?.call_gamma_bn : row?.put_gamma_bn);

export function historyStrikeNet(row: StrikeRecord | undefined): number | null {
  const [call, put] = [historyStrikeLeg(row, 'call'), historyStrikeLeg(row, 'put')];
  return row?.status === 'available' && call !== null && put !== null ? call + put : null;
}

/** As the service has it: never added up here. */
export const historySnapshotNet = (day: GexHistorySnapshot | undefined): number | null =>
  day?.status === 'available' ? knownOrNull(day.net_gex_bn) : null;

export const historyHasStructure = ({ strikes }: GexHistorySnapshot): boolean =>
  strikes.some((row) => historyStrikeLeg(row, 'call') !== null || historyStrikeLeg(row, 'put') !== null);

type DayStatus = 'complete' | 'partial' | 'missing';
const statusOf = (day: GexHistorySnapshot): DayStatus =>
  day.status === 'available' ? 'complete' : historyHasStructure(day) ? 'partial' : 'missing';

export function historyCoverage(days: readonly GexHistorySnapshot[]): Record<DayStatus, number> {
  const counts = { complete: 0, partial: 0, missing: 0 };
  for (const day of days) counts[statusOf(day)]++;
  return counts;
}

const STATUS_LABELS = { complete: '结构完整', partial: '部分可用', missing: '无记录' } as const;
export const dayStatusLabel = (day: GexHistorySnapshot | undefined): string =>
  day ? STATUS_LABELS[statusOf(day)] : '未选择';
/** Behind a day's date in a list. */
export const dateOptionSuffix = (day: GexHistorySnapshot): string =>
  statusOf(day) === 'complete' ? '' : ` · ${dayStatusLabel(day)}`;
/** 2026-03-18 → 03/18 */
export const dateLabel = (date: string): string => date.slice(5).replace('-', '/');

/** A strike's net exposure on two days, in billions. */
export interface HistoryComparisonRow {
  k: number;
  a: number | null;
  b: number | null;
  /** From A to B. */
  delta: number | null;
}

export const strikesByPrice = (day: GexHistorySnapshot | undefined): Map<number, StrikeRecord> =>
  new Map(day?.strikes.map((row) => [row.k, row]));

/** From the lowest strike up, with all that stand on either day. */
export function historyComparisonRows(
  a: GexHistorySnapshot | undefined,
  b: GexHistorySnapshot | undefined,
): HistoryComparisonRow[] {
  const [before, after] = [strikesByPrice(a), strikesByPrice(b)];
  return [...new Set([...before.keys(), ...after.keys()])]
    .sort((one, other) => one - other)
    .map((k) => {
      const [from, to] = [historyStrikeNet(before.get(k)), historyStrikeNet(after.get(k))];
      return { k, a: from, b: to, delta: from === null || to === null ? null : to - from };
    });
}

export interface HistoryDifference {
  comparable: boolean;
  delta: number | null;
  /** The strike that changed most. */
  largest: HistoryComparisonRow | null;
  /** Strikes that lack their net value on one of the days. */
  changedCoverage: number;
}

export function historyDifference(
  a: GexHistorySnapshot | undefined,
  b: GexHistorySnapshot | undefined,
  rows: readonly HistoryComparisonRow[],
): HistoryDifference | null {
  if (!a || !b || !historyHasStructure(a) || !historyHasStructure(b)) return null;
  const changedCoverage = rows.filter(({ delta }) => delta === null).length;
  const comparable = changedCoverage === 0 && statusOf(a) === 'complete' && statusOf(b) === 'complete';
  const [before, after] = [historySnapshotNet(a), historySnapshotNet(b)];
  const largest = rows.reduce<HistoryComparisonRow | null>((most, row) => {
    if (row.delta === null) return most;
    return most?.delta == null || Math.abs(row.delta) > Math.abs(most.delta) ? row : most;
  }, null);
  return {
    comparable,
    delta: comparable && before !== null && after !== null ? after - before : null,
    largest,
    changedCoverage,
  };
}

/** The largest size there is; 1 without any, so that a scale can be made of it. */
export const absExtent = (values: readonly (number | null)[]): number =>
  values.filter(isKnown).reduce((largest, value) => Math.max(largest, Math.abs(value)), 0) || 1;

export const HISTORY_OVERVIEW_PAGE_SIZE = 12;

/** "focus": the strikes that weigh most; "all": page by page. */
export type OverviewMode = 'focus' | 'all';

export function selectHistoryOverviewRows(
  rows: readonly HistoryComparisonRow[],
  mode: OverviewMode,
  askedPage = 0,
) {
  const total = rows.length;
  const size = HISTORY_OVERVIEW_PAGE_SIZE;
  if (mode === 'all') {
    const pageCount = Math.max(1, Math.ceil(total / size));
    const page = clamp(askedPage, 0, pageCount - 1);
    return { rows: rows.slice(page * size, (page + 1) * size), total, page, pageCount };
  }
  const weight = ({ a, b }: HistoryComparisonRow) => Math.max(Math.abs(a ?? 0), Math.abs(b ?? 0));
  const heaviest = rows
    .filter(({ a, b }) => a !== null || b !== null)
    .sort((one, other) => weight(other) - weight(one) || one.k - other.k)
    .slice(0, size)
    .sort((one, other) => one.k - other.k);
  return { rows: heaviest, total, page: 0, pageCount: 1 };
}
