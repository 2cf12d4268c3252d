import { useSyncExternalStore } from 'react';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { calculateTimeRemaining } from '@/shared-core/instruments/days-to-expiry';
import { findProductProfile } from '@/shared-core/products/product-profile';
import { everySecond } from '../../../ground/window/second-hand';
import { useProductProfiles } from '../../products/product-runtime';

/** How long the options of a month still live, by the hour on their last day; the service's days alone can't tell. */
export function useMonthRemaining(productUnd: string, month: string, days: number): string {
  const { availableExpirations = [] } = findProductProfile(useProductProfiles(), productUnd) ?? {};
  const expDate = availableExpirations.find(({ exp }) => exp === month)?.expDate;
  return useSyncExternalStore(everySecond, () => {
    if (expDate) return calculateTimeRemaining(expDate);
    return isFiniteNumber(days) ? `${days}天` : '';
  });
}
