import { formatNumber, isFiniteNumber, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { isDisplayablePrice } from '@/shared-core/format/prices';
import type { AvailableExpiration } from '@/shared-core/products/product-profile';
import { expiriesOf } from '../smile/expiry-data';
import type { FutureDataByExpiry } from './futures-data';

type TermEntry = readonly [daysToExpiry: number, value: number];
/** By month, YYYYMM. */
export type TermRecord = Readonly<Record<string, TermEntry>>;

export interface FutureTermData {
  readonly value_tday: TermRecord;
  readonly value_yday: TermRecord;
  readonly oi_tday: TermRecord;
  readonly oi_yday: TermRecord;
}

/** An unknown value is not a number. Open interest is there with the volatilities at the money. */
export interface VolatilityTermData {
  /** When the options of each month end, where that is known to the day. */
  readonly expirations?: readonly AvailableExpiration[];
  readonly value_tday: TermRecord;
  readonly value_yday: TermRecord;
  readonly oi_tday_call?: TermRecord;
  readonly oi_tday_put?: TermRecord;
  readonly oi_yday_call?: TermRecord;
  readonly oi_yday_put?: TermRecord;
}

/** Futures have one open interest a month, options one of calls and one of puts. */
export type TermData = Partial<FutureTermData> & VolatilityTermData;

export const hasEntries = (record: TermRecord | undefined): record is TermRecord =>
  record !== undefined && Object.keys(record).length > 0;

type Figures = Readonly<Record<string, unknown>>;
type FiguresByExpiry = Readonly<Record<string, object>>;

function readFiniteVolatilityNumber(value: unknown, decimals?: number): number | null {
  const number = toFiniteNumberOrNull(value);
  return number === null || decimals === undefined ? number : Number(formatNumber(number, decimals));
}

/** Yesterday's points stand one day further from expiry. */
const DAYS_BACK = { tday: 0, yday: 1 } as const;

function termRecord(
  months: FiguresByExpiry,
  day: keyof typeof DAYS_BACK,
  read: (figures: Figures) => number | null,
): TermRecord {
  return Object.fromEntries(
    expiriesOf(months).flatMap(([expiry, month]) => {
      const figures = month as Figures;
      const days = readFiniteVolatilityNumber(figures.days_to_expiry);
      const value = read(figures);
      return days === null || value === null ? [] : [[expiry, [days + DAYS_BACK[day], value]]];
    }),
  );
}

/**
 * The service leaves out what it does not know, which may read as 0. No option trades at a volatility of 0; a skew of
 * 0 may be one, unless its month has no volatility either.
 */
function readVolatilityFigure(figures: Figures, source: string, day: string): number {
  const value = readFiniteVolatilityNumber(figures[`${source}_${day}`], 2);
  const isKnown = value !== 0 || Boolean(readFiniteVolatilityNumber(figures[`atmvol_${day}`]));
  return value === null || !isKnown ? Number.NaN : value;
}

/** `dataSource` is the volatility at the money, or the skew. */
export function buildVolatilityTermData(
  volatilityData: FiguresByExpiry,
  dataSource: 'atmvol' | 'rho',
  expirations?: readonly AvailableExpiration[],
): VolatilityTermData {
  const values = (day: 'tday' | 'yday') =>
    termRecord(volatilityData, day, (figures) => readVolatilityFigure(figures, dataSource, day));
  const total = (day: 'tday' | 'yday', field: string) =>
    termRecord(volatilityData, day, (figures) => readFiniteVolatilityNumber(figures[field]));
  return {
    expirations,
    value_tday: values('tday'),
    value_yday: values('yday'),
    ...(dataSource === 'atmvol' && {
      oi_tday_call: total('tday', 'sum_oi_call'),
      oi_tday_put: total('tday', 'sum_oi_put'),
      oi_yday_call: total('yday', 'sum_poi_call'),
      oi_yday_put: total('yday', 'sum_poi_put'),
    }),
  };
}

export function buildFutureTermData(futureData: FutureDataByExpiry): FutureTermData {
  const lots = (day: 'tday' | 'yday') =>
    termRecord(futureData, day, (figures) => readFiniteVolatilityNumber(figures[`oi_${day}`]));
  /** A month that was listed today has no price of yesterday, which reads as 0. */
  const prices = (day: 'tday' | 'yday') =>
    termRecord(futureData, day, (figures) => {
      const price = readFiniteVolatilityNumber(figures[`future_${day}`], 4);
      return isDisplayablePrice(price) ? price : null;
    });
  return {
    value_tday: prices('tday'),
    value_yday: prices('yday'),
    oi_tday: lots('tday'),
    oi_yday: lots('yday'),
  };
}

/** The figure of a month, where it is known. */
export function finiteEntry(record: TermRecord | undefined, expiry: string): number | null {
  const value = record?.[expiry]?.[1];
  return isFiniteNumber(value) ? value : null;
}
