import { DAY_MS, SECOND_MS, startOfDay } from '../clock';
import { getRecentSessionDisplayRanges } from './recent-sessions';
import { parseSessionConfig } from './session-config';
import { rangeTime } from './session-ranges';
import type { DisplayRange } from './session-types';

/** What an instrument's symbol information says about its trading hours. */
export interface SessionSymbolInfo {
  session?: string | null;
  session_holidays?: string | null;
}

/** Whole unix seconds. */
export interface TradingWindow {
  from: number;
  to: number;
}

export function toSeconds(ms: number): number {
  return Math.floor(ms / SECOND_MS);
}

function parseHolidayList(text: string | null | undefined): string[] {
  return text ? text.split(',').filter(Boolean) : [];
}

export function buildFallbackRange(days: number): TradingWindow {
  const now = Date.now();
  return { from: toSeconds(startOfDay(now - days * DAY_MS)), to: toSeconds(now) };
}

export function flattenAndValidateDisplayRanges(recent: readonly DisplayRange[][]): DisplayRange[] {
  return recent
    .flat()
    .filter((range) => Number.isFinite(rangeTime(range.start)) && Number.isFinite(rangeTime(range.end)));
}

/** From the first to the last trading minute of the latest `days` trading days. */
export function resolveSymbolTradingRanges(
  symbolInfo: SessionSymbolInfo | null | undefined,
  days: number,
): TradingWindow {
  const count = Math.max(1, Number.isFinite(days) ? Math.trunc(days) : 1);
  if (!symbolInfo?.session) return buildFallbackRange(count);
  const ranges = flattenAndValidateDisplayRanges(
    getRecentSessionDisplayRanges(
      parseSessionConfig(symbolInfo.session),
      count,
      parseHolidayList(symbolInfo.session_holidays),
    ),
  );
  const [first, last] = [ranges[0], ranges.at(-1)];
  if (!first || !last) return buildFallbackRange(count);
  const window = { from: toSeconds(rangeTime(first.start)), to: toSeconds(rangeTime(last.end)) };
  return window.from < window.to ? window : buildFallbackRange(count);
}

export function adjustPeriodParams(
  days: number,
  symbolInfo: SessionSymbolInfo | null | undefined,
): TradingWindow {
  return resolveSymbolTradingRanges(symbolInfo, days);
}
