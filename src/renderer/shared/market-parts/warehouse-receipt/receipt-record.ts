import { isFiniteNumber } from '@/shared-core/format/numbers';

/** A count as the service writes it; texts such as "NaN" stand for days without one. */
type ReceiptValue = number | string | null | undefined;

/** The lots of a product that are registered for delivery, by day of the year and day after day. */
export interface WarehouseReceiptRecord {
  /** The days of a year, for the series of single years. */
  readonly dataCategory?: readonly string[];
  readonly category?: readonly string[];
  readonly value?: readonly ReceiptValue[];
  /** Changes since the day before. */
  readonly value2?: readonly ReceiptValue[];
  readonly [year: `year${number}`]: readonly ReceiptValue[] | undefined;
}

/** Newest first. */
export function extractWarehouseReceiptAvailableYears(record: WarehouseReceiptRecord): number[] {
  return Object.keys(record)
    .flatMap((key) => /^year(\d{4})$/.exec(key)?.[1] ?? [])
    .map(Number)
    .sort((one, other) => other - one);
}

export function parseWarehouseReceiptNumericSeries(
  values: readonly ReceiptValue[] | null | undefined,
): (number | null)[] {
  return (values ?? []).map((value) => {
    if (value === null || value === undefined || value === '') return null;
    const count = Number(value);
    return isFiniteNumber(count) ? count : null;
  });
}

const GROUPED = new Intl.NumberFormat('zh-CN');

/** In full; for tips and pins. The chart kit hands out gaps as no numbers. */
export const formatWarehouseReceiptNumber = (value: unknown): string =>
  isFiniteNumber(value) ? GROUPED.format(value) : '--';

/** For axes. */
export function formatWarehouseReceiptCompactNumber(value: number | null): string {
  if (value === null) return '--';
  const size = Math.abs(value);
  if (size < 10_000) return GROUPED.format(Math.round(value));
  return `${(value / 10_000).toFixed(size >= 100_000 ? 0 : 1)}万`;
}

export const hasWarehouseReceiptHistoryData = ({
  category,
  value,
  value2,
}: WarehouseReceiptRecord): boolean =>
  [category, value, value2].every((list) => list !== undefined && list !== null && list.length > 0);

export const hasWarehouseReceiptSeasonalData = (record: WarehouseReceiptRecord): boolean =>
  (record.dataCategory?.length ?? 0) > 0 && extractWarehouseReceiptAvailableYears(record).length > 0;
