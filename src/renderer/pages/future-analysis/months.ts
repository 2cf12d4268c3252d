import type { FutureTermStructureReply } from '@/http/market/market-contract';
import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';

/**
 * The months that can be looked at, and the one with the most open interest. Also those without a bid or an ask: a
 * month locked at its limit is the one that everybody looks at.
 */
export function readMonths(reply: FutureTermStructureReply | undefined): {
  months: string[];
  /** Empty without months. */
  frontMonth: string;
} {
  const months = Object.keys(reply ?? {})
    .filter((expiry) => /^\d{6}$/.test(expiry))
    .sort();
  // Also where nobody's open interest is known, one month is shown.
  let frontMonth = months[0] ?? '';
  let most = Number.NEGATIVE_INFINITY;
  for (const month of months) {
    const interest = toFiniteNumberOrNull(reply?.[month]?.oi_tday);
    if (interest === null || interest <= most) continue;
    most = interest;
    frontMonth = month;
  }
  return { months, frontMonth };
}
