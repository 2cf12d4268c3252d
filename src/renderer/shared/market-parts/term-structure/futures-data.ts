import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { isRecord } from '@/shared-core/records';
import { expiriesOf } from '../smile/expiry-data';

const FIELDS = ['maturity', 'future_tday', 'future_yday', 'oi_tday', 'oi_yday', 'days_to_expiry'] as const;

/** A futures contract today and on the trading day before. */
type FutureExpiryData = Readonly<Record<(typeof FIELDS)[number], number>>;

/** By month, YYYYMM. */
export type FutureDataByExpiry = Readonly<Record<string, FutureExpiryData>>;

/** A month that lacks a figure is left out; one that nobody offers, locked at its limit, is not. */
export function buildFutureDataByExpiry(exps: unknown): FutureDataByExpiry {
  if (!isRecord(exps)) return {};
  return Object.fromEntries(
    expiriesOf(exps).flatMap(([expiry, record]) => {
      if (!isRecord(record)) return [];
      const figures = FIELDS.map((field) => [field, toFiniteNumberOrNull(record[field])] as const);
      if (figures.some(([, figure]) => figure === null)) return [];
      return [[expiry, Object.fromEntries(figures) as FutureExpiryData]];
    }),
  );
}
