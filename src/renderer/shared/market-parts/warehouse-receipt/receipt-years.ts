/*
 * Decides which years of receipts are offered and which are shown. A selection is first resolved
 * against the ordered list, and toggling starts from that resolved result, so callers may pass an
 * unset or stale selection.
 */
import { wallClock } from '@/shared-core/clock';

/**
 * The oldest year offered: 2026 gives 14 years down to 2013, and an earlier current year gives
 * none.
 */
const WAREHOUSE_RECEIPT_START_YEAR = 2013;
const DEFAULT_ACTIVE_WAREHOUSE_RECEIPT_YEARS = 3;
/** More lines than that can't be told apart. */
export const MAX_ACTIVE_WAREHOUSE_RECEIPT_YEARS = 5;

const thisYear = () => wallClock(Date.now()).year;

const backFrom = (year: number, count: number) => Array.from({ length: count }, (_, back) => year - back);

/** Newest first, as all lists of years here. */
export const getAllWarehouseReceiptYears = (currentYear = thisYear()): number[] =>
  backFrom(currentYear, Math.max(0, currentYear - WAREHOUSE_RECEIPT_START_YEAR + 1));

export const getDefaultActiveWarehouseReceiptYears = (currentYear = thisYear()): number[] =>
  backFrom(currentYear, DEFAULT_ACTIVE_WAREHOUSE_RECEIPT_YEARS);

/** Never none, as long as there are years. */
export function resolveActiveWarehouseReceiptYears(
  orderedYears: readonly number[],
  selectedYears?: readonly number[],
): number[] {
  // Filtering the ordered list, not the selection, fixes the order and drops duplicates and
  // unlisted years: [2013, 2020] becomes [2020, 2013].
  const selected = orderedYears.filter((year) => selectedYears?.includes(year));
  return selected.length > 0 ? selected : orderedYears.slice(0, DEFAULT_ACTIVE_WAREHOUSE_RECEIPT_YEARS);
}

interface YearToggle {
  orderedYears: readonly number[];
  selectedYears?: readonly number[];
  year: number;
}

export function toggleWarehouseReceiptYearSelection({ orderedYears, selectedYears, year }: YearToggle): {
  nextSelectedYears: number[];
  /** So many are shown that the year was not added. */
  limitExceeded: boolean;
} {
  // With nothing selected, switching off 2025 in 2026 therefore leaves [2026, 2024].
  const shown = resolveActiveWarehouseReceiptYears(orderedYears, selectedYears);
  const isShown = shown.includes(year);
  // Removing the last year would empty the selection and bring the default three back.
  if (isShown && shown.length === 1) return { nextSelectedYears: shown, limitExceeded: false };
  if (!isShown && shown.length >= MAX_ACTIVE_WAREHOUSE_RECEIPT_YEARS)
    return { nextSelectedYears: shown, limitExceeded: true };
  // The year lands in its place: 2023 added to [2026, 2020] gives [2026, 2023, 2020].
  const nextSelectedYears = orderedYears.filter((one) => (one === year ? !isShown : shown.includes(one)));
  return { nextSelectedYears, limitExceeded: false };
}
