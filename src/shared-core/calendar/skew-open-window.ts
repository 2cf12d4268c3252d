import { isNightOpenHour, isNightSession } from './session-time';
import type { SessionConfig } from './session-types';
import { resolveTradeMarket } from './trade-time';

/** How long after the main opens a skew is too thin to show. */
export const SKEW_SESSION_OPEN_FILTER_MINUTES_INDEX = 2;
export const SKEW_SESSION_OPEN_FILTER_MINUTES_COMMODITY = 10;

export function resolveSkewSessionOpenFilterMinutes(exchange?: string | null): number {
  const market = resolveTradeMarket(exchange);
  return market === 'equity' || market === 'cffex'
    ? SKEW_SESSION_OPEN_FILTER_MINUTES_INDEX
    : SKEW_SESSION_OPEN_FILTER_MINUTES_COMMODITY;
}

export function parseHHmmToMinuteOfDay(time: string): number | null {
  if (time.length < 4) return null;
  const minute = Number(time.slice(0, 2)) * 60 + Number(time.slice(2, 4));
  return Number.isFinite(minute) ? minute : null;
}

/** The earliest morning and the earliest evening open; a break's end is no main open. */
export function collectMajorSessionOpenMinuteOfDay(config: SessionConfig): number[] {
  const opens = config
    .flatMap((entry) => entry.sessions)
    .map((session) => parseHHmmToMinuteOfDay(session.start))
    .filter((minute) => minute !== null);
  const hour = (minute: number) => Math.floor(minute / 60);
  const day = opens.filter((minute) => !isNightSession(hour(minute)));
  const evening = opens.filter((minute) => isNightOpenHour(hour(minute)));
  return [day, evening].filter((group) => group.length > 0).map((group) => Math.min(...group));
}

/** Chart times show the exchange's clock when read as UTC. */
export function chartTimeMinuteOfDay(chartTime: number): number {
  return Math.floor((((chartTime % 86_400) + 86_400) % 86_400) / 60);
}

export function isInOpenWindow(minute: number, opens: readonly number[], length: number): boolean {
  return length > 0 && opens.some((open) => open <= minute && minute <= open + length);
}

export function isChartSkewTimeInMajorSessionOpenWindow(
  chartTime: number,
  config: SessionConfig,
  exchange?: string | null,
): boolean {
  return isInOpenWindow(
    chartTimeMinuteOfDay(chartTime),
    collectMajorSessionOpenMinuteOfDay(config),
    resolveSkewSessionOpenFilterMinutes(exchange),
  );
}

export function filterSkewPointsOutsideOpenWindow<T extends { time: number }>(
  points: readonly T[],
  config: SessionConfig,
  exchange?: string | null,
): T[] {
  const opens = collectMajorSessionOpenMinuteOfDay(config);
  const length = resolveSkewSessionOpenFilterMinutes(exchange);
  return points.filter((point) => !isInOpenWindow(chartTimeMinuteOfDay(point.time), opens, length));
}
