import type { HolidaySet, SessionConfig } from '@/shared-core/calendar/session-types';
import { isTradingDay } from '@/shared-core/calendar/trading-days';
import { DAY_MS, parseDay, utcMidnight } from '@/shared-core/clock';
import { isFiniteNumber } from '@/shared-core/format/numbers';

const BAD_FIGURES = '行情时点、价格或预期波动不是有效有限数值。';
/** No option runs longer. */
const MAX_EXPECTED_MOVE_CALENDAR_DAYS = 3660;

export interface MovePoint {
  /** 00:00 UTC of the trading day, where its bar stands. */
  readonly time: number;
  readonly price: number;
  /** From the start price, in percent. */
  readonly pct: number;
}

export interface ExpectedMovePlan {
  readonly up: readonly MovePoint[];
  readonly down: readonly MovePoint[];
  /** Why there is none, where something is wrong. */
  readonly unavailableReason?: string;
}

interface Inputs {
  /** Of the newest daily bar. */
  readonly lastBarTimeMs: number;
  readonly lastPrice: number;
  /** Signed fractions of the price until expiry. */
  readonly expectedMoveUp: number | null | undefined;
  readonly expectedMoveDown: number | null | undefined;
  readonly sessionConfig: SessionConfig;
  readonly holidays: HolidaySet;
  /** YYYYMMDD or YYYY-MM-DD */
  readonly expDate: string;
}

const EMPTY_PLAN: ExpectedMovePlan = { up: [], down: [] };
const without = (unavailableReason: string): ExpectedMovePlan => ({ ...EMPTY_PLAN, unavailableReason });

/** The trading days of a span, both ends included, each as 00:00 UTC. */
export function getTradingDaysBetweenDates(
  from: number,
  to: number,
  sessionConfig: SessionConfig,
  holidays: HolidaySet,
): number[] {
  const days = Array.from({ length: Math.floor((to - from) / DAY_MS) + 1 }, (_, at) => from + at * DAY_MS);
  // 00:00 UTC is the morning of the same date in Shanghai.
  return days.filter((day) => isTradingDay(day, sessionConfig, holidays));
}

/** The move grows with the root of the days gone by, up to the whole of it on the last one. */
function generateMovePoints(times: readonly number[], lastPrice: number, move: number): MovePoint[] {
  return times.map((time, index) => {
    const share = times.length > 1 ? Math.sqrt(index / (times.length - 1)) : 0;
    const price = lastPrice + lastPrice * move * share;
    return { time, price, pct: ((price - lastPrice) / lastPrice) * 100 };
  });
}

/** How far the price is expected to go on each trading day until the options expire. */
export function generateExpectedMovePlan(inputs: Inputs): ExpectedMovePlan {
  const { lastBarTimeMs, lastPrice, expectedMoveUp: up, expectedMoveDown: down, expDate } = inputs;
  if (!up || !down) return Number.isNaN(up) || Number.isNaN(down) ? without(BAD_FIGURES) : EMPTY_PLAN;
  const figures = [lastBarTimeMs, lastPrice, lastPrice * (1 + up), lastPrice * (1 + down)];
  if (!figures.every(isFiniteNumber) || !(lastPrice > 0)) return without(BAD_FIGURES);

  if (!/^\d{4}(-?)\d{2}\1\d{2}$/.test(expDate))
    return without('到期日格式无效，需要 YYYYMMDD 或 YYYY-MM-DD。');
  const expiryDay = parseDay(expDate.replaceAll('-', ''));
  if (expiryDay === null) return without('到期日不是实际存在的日历日期。');
  const start = Math.floor(lastBarTimeMs / DAY_MS) * DAY_MS;
  const expiry = utcMidnight(expiryDay);
  if (expiry < start) return without('到期日早于最后一根行情的日期。');
  if ((expiry - start) / DAY_MS > MAX_EXPECTED_MOVE_CALENDAR_DAYS)
    return without(`到期区间超过日频绘图上限 ${MAX_EXPECTED_MOVE_CALENDAR_DAYS} 天，未截断计算。`);

  const times = getTradingDaysBetweenDates(start, expiry, inputs.sessionConfig, inputs.holidays);
  return {
    up: generateMovePoints(times, lastPrice, up),
    down: generateMovePoints(times, lastPrice, down),
  };
}

/** So many points spread evenly, the first and the last among them. */
export function samplePoints<Point>(points: readonly Point[], count: number): readonly Point[] {
  if (points.length <= count) return points;
  return Array.from(
    { length: count },
    (_, index) => points[Math.round((index * (points.length - 1)) / (count - 1))]!,
  );
}
