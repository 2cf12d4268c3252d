/*
 * Reads and bounds the time window of a series request. The field schemas go into request bodies
 * or through readSeriesWindow, spanOf turns the resulting window into instants, and limitSpan has
 * the last word on its length.
 */
import { z } from 'zod';
import { DAY_MS, parseTime } from '@/shared-core/clock';
import type { Product } from '../../market/catalogue/products';
import type { TimeSpan } from '../../market/history/price-history';
import { ValidationFailure } from '../failure';
import type { MarketView } from '../market-view';

/** The further a series goes back, the longer its bars have to be. */
const MOST_DAYS_A_MINUTE = 60;

/**
 * Spread into larger schemas by the routes. "5m" becomes 5, and "0m" is raised to 1, so a bar has
 * at least one minute.
 */
export const seriesWindow = {
  /** Minutes of a bar, as "5m". */
  freq: z
    .string()
    .regex(/^\d{1,3}m$/)
    .transform((text) => Math.max(1, Number.parseInt(text, 10))),
  start_time: z.string().optional(),
  end_time: z.string().optional(),
};

export interface SeriesWindow {
  freq: number;
  start_time?: string;
  end_time?: string;
}

export function readSeriesWindow(value: unknown): SeriesWindow {
  const { data } = z.object(seriesWindow).safeParse(value);
  if (!data) throw new ValidationFailure([{ loc: ['query', 'freq'], msg: '应为分钟数，如 "5m"' }]);
  return data;
}

/**
 * Moves a start that lies too far back and keeps the end: bars of 5 minutes reach back 300 days at
 * most.
 */
export function limitSpan({ from, to }: TimeSpan, minutes: number): TimeSpan {
  return { from: Math.max(from, to - minutes * MOST_DAYS_A_MINUTE * DAY_MS), to };
}

/** Without a start the running trading day. */
export function spanOf({ market, at }: MarketView, product: Product, window: SeriesWindow): TimeSpan {
  const to = parseTime(window.end_time ?? '') ?? at;
  // An end in the future is held at now, so the default start is that of the trading day in
  // progress.
  const day = market.sessionsOn(market.tradingDayAt(Math.min(to, at), product), product);
  // The start asked for comes first, then the day's first session; without either the span is
  // empty, from the end to the end.
  const from = parseTime(window.start_time ?? '') ?? day?.segments[0]?.start ?? to;
  return limitSpan({ from, to }, window.freq);
}
