import { useMemo, useSyncExternalStore } from 'react';
import { MINUTE_MS } from '@/shared-core/clock';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { everySecond } from '../../../ground/window/second-hand';
import { buildExpirationSelectorOptions } from './expiration-selector-options';

type Restrictions = Pick<
  Parameters<typeof buildExpirationSelectorOptions>[0],
  'selectableValues' | 'disabledReasons'
>;

const readMinute = () => Math.floor(Date.now() / MINUTE_MS);

/** The months of a product to choose from. The time that each has left runs on while the page stays open. */
export function useExpirationSelectorOptions(
  { availableExpirations, frontMonthExp }: Pick<ProductProfile, 'availableExpirations' | 'frontMonthExp'>,
  restrictions?: Restrictions,
) {
  const minute = useSyncExternalStore(everySecond, readMinute);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the time left is that of this minute
  return useMemo(
    () =>
      buildExpirationSelectorOptions({
        ...restrictions,
        expirations: availableExpirations,
        frontMonthExp,
        remaining: 'short',
      }),
    [availableExpirations, frontMonthExp, restrictions, minute],
  );
}
