import type { CalendarFamilyRecord } from '@/http/spreads/spreads-contract';
import { parseDateTime } from '@/shared-core/clock';

type Missing = null | undefined;

/** 2026-03-18 10:35, as the service writes it */
export const quoteTime = (time: string | Missing): string =>
  time ? time.replace('T', ' ').slice(0, 16) : '—';

export const quoteTimeBeijing = (time: string | Missing): string =>
  time ? time.replace('T', ' ').replace('+08:00', ' 北京时间') : '—';

export const quoteEpoch = (time: string): number => parseDateTime(time);

/** How long ago or apart, from minutes. */
export function quoteAge(minutes: number | Missing): string {
  if (minutes === null || minutes === undefined) return '—';
  if (minutes < 60) return `${minutes}分钟`;
  const hours = Math.floor(minutes / 60);
  if (hours < 24) return `${hours}小时${minutes % 60 ? `${minutes % 60}分钟` : ''}`;
  return `${Math.floor(hours / 24)}天${hours % 24}小时`;
}

const formats = new Map<number, Intl.NumberFormat>();

/** 1,234.5 */
export function spreadNumber(value: number | Missing, digits = 3): string {
  if (value === null || value === undefined) return '—';
  let format = formats.get(digits);
  if (!format) {
    format = new Intl.NumberFormat('zh-CN', { maximumFractionDigits: digits, signDisplay: 'negative' });
    formats.set(digits, format);
  }
  return format.format(value);
}

const withSign = (value: number) => (value > 0 ? '+' : '') + spreadNumber(value);

export const spreadSigned = (value: number | Missing): string =>
  value === null || value === undefined ? '暂无可用价' : withSign(value);

export const spreadCompact = (value: number | Missing): string =>
  value === null || value === undefined ? '—' : withSign(value);

/** 39.5% */
export const percentText = (percentile: number | Missing, digits = 1): string =>
  percentile === null || percentile === undefined ? '—' : `${spreadNumber(percentile, digits)}%`;

/** "01-05" → "01 → 05" */
export const monthRelation = (label: string): string => label.replace(/[–—-]/, ' → ');

export const padMonth = (month: number): string => String(month).padStart(2, '0');

type MonthPair = Pick<CalendarFamilyRecord, 'near_month' | 'far_month' | 'year_offset'>;

/** 01→05, 09→次年01 */
export const pairLabel = ({ near_month, far_month, year_offset }: MonthPair): string =>
  `${padMonth(near_month)}→${year_offset ? '次年' : ''}${padMonth(far_month)}`;

/** January first, and of its spreads the one with the nearest far month. */
export const byMonthPair = (
  { family: a }: { family: MonthPair },
  { family: b }: { family: MonthPair },
): number => a.near_month - b.near_month || a.year_offset - b.year_offset || a.far_month - b.far_month;
