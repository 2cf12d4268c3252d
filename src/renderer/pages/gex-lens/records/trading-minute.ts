import { addDays, MINUTE_MS, type Moment, startOfDay, timeOfDay, weekdayOf } from '@/shared-core/clock';

/*
 * Events and frames carry a clock time without a date. Counted from 21:00, when the night session begins, the minutes
 * of a trading day rise from its first to its last. The opening auction stands a little below 0.
 */

const OPENING = 21 * 60;
const DAY = 24 * 60;
/** No trading day lasts longer. */
const LATEST = 20 * 60;
/** Between the end of the longest night session and the morning. */
const NIGHT_END = 6 * 60;

const CLOCK = /^(\d{1,2}):(\d{2})(?::(\d{2}))?/;

const inDay = (minute: number) => ((minute % DAY) + DAY) % DAY;

function fromMinuteOfDay(minute: number): number {
  const since = inDay(minute - OPENING);
  return since > LATEST ? since - DAY : since;
}

/** Of "HH:MM" or "HH:MM:SS"; not a number for any other text. */
export function tsTradingMin(clock: string): number {
  const [, hours, minutes, seconds = 0] = CLOCK.exec(clock) ?? [];
  return fromMinuteOfDay(Number(hours) * 60 + Number(minutes) + Number(seconds) / 60);
}

export const tradingMinOf = (moment: Moment): number => fromMinuteOfDay(timeOfDay(moment) / MINUTE_MS);

/** The start of the date to which trading at a moment belongs: an evening to the next weekday. */
export function tradingDateOf(moment: Moment): number {
  const opening = moment.valueOf() - tradingMinOf(moment) * MINUTE_MS;
  const date = addDays(startOfDay(opening), 1);
  const weekday = weekdayOf(date);
  return weekday === 6 ? addDays(date, 2) : weekday === 0 ? addDays(date, 1) : date;
}

export const nowTradingMin = (): number => tradingMinOf(Date.now());

/** "HH:MM" of the nearest minute. */
export function tradingMinToClock(minute: number): string {
  const ofDay = inDay(OPENING + Math.round(minute));
  return [Math.floor(ofDay / 60), ofDay % 60].map((part) => String(part).padStart(2, '0')).join(':');
}

export const sessionOf = (minute: number): 'night' | 'day' => (minute < NIGHT_END ? 'night' : 'day');
