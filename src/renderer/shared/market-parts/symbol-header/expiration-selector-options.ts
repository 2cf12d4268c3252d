import { calculateTimeRemaining } from '@/shared-core/instruments/days-to-expiry';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import type { AvailableExpiration } from '@/shared-core/products/product-profile';

/** "short" leaves out the word "剩余". */
type RemainingMode = 'none' | 'short' | 'full';

export interface ExpirationSelectorOption {
  readonly value: string;
  readonly monthLabel: string;
  readonly remainingLabel?: string;
  readonly isFrontMonth: boolean;
  readonly disabled: boolean;
  readonly disabledReason?: string;
}

interface Request {
  readonly expirations: readonly (Pick<AvailableExpiration, 'expDate'> & { readonly exp: string | number })[];
  readonly frontMonthExp?: string | number | null;
  readonly remaining?: RemainingMode;
  /** The months that have something to show; all when absent. */
  readonly selectableValues?: readonly (string | number)[] | null;
  readonly disabledReasons?: Readonly<Record<string, string>> | null;
}

function formatRemainingLabel(expDate: string, mode: Exclude<RemainingMode, 'none'>): string {
  const text = calculateTimeRemaining(expDate);
  return mode === 'short' ? text.replace(/^剩余\s*/, '') : text;
}

export function buildExpirationSelectorOptions({
  expirations,
  frontMonthExp,
  remaining = 'none',
  selectableValues,
  disabledReasons,
}: Request): ExpirationSelectorOption[] {
  const selectable = selectableValues && new Set(selectableValues.map(String));
  return expirations.map(({ exp, expDate }) => {
    const value = String(exp);
    const disabled = selectable ? !selectable.has(value) : false;
    return {
      value,
      monthLabel: formatYYMM(value) || value,
      ...(remaining !== 'none' && { remainingLabel: formatRemainingLabel(expDate, remaining) }),
      isFrontMonth: Boolean(frontMonthExp) && String(frontMonthExp) === value,
      disabled,
      ...(disabled && { disabledReason: disabledReasons?.[value] ?? '该月份暂无数据' }),
    };
  });
}
