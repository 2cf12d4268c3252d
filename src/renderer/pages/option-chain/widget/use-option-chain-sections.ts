import { useMemo } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';

export interface OptionChainSection {
  readonly expiration: string;
  readonly expDate: string;
  readonly isExpanded: boolean;
  readonly isFrontMonth: boolean;
}

export function useOptionChainSections(
  activeProfile: ProductProfile | null | undefined,
  expandedExpiration: string | null | undefined,
): readonly OptionChainSection[] {
  return useMemo(
    () =>
      (activeProfile?.availableExpirations ?? []).map(({ exp, expDate }) => ({
        expiration: exp,
        expDate,
        isExpanded: exp === expandedExpiration,
        isFrontMonth: exp === activeProfile?.frontMonthExp,
      })),
    [activeProfile, expandedExpiration],
  );
}
