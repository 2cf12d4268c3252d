import { useMemo } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { buildExpiryKey, type ExpiryCalendarData, groupByExpiryDate } from './expiry-days';

/** What expires at home. It is grouped anew only when something else expires, not with every new catalogue. */
export function useGroupedExpiryCalendar(profiles: readonly ProductProfile[]): ExpiryCalendarData {
  const domestic = useMemo(() => profiles.filter(({ isOverseas }) => !isOverseas), [profiles]);
  const key = useMemo(() => buildExpiryKey(domestic), [domestic]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for the expiries
  return useMemo(() => groupByExpiryDate(domestic), [key]);
}
