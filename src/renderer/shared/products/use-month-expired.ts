import { useSyncExternalStore } from 'react';
import { isExpirationExpired } from '@/shared-core/products/product-expiry';
import { everySecond } from '../../ground/window/second-hand';

/** A month ends while its page is open, and nothing is refreshed then. */
export const useMonthExpired = (...month: Parameters<typeof isExpirationExpired>): boolean =>
  useSyncExternalStore(everySecond, () => isExpirationExpired(...month));
