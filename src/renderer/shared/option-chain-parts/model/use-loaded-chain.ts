import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { chartQueries } from '@/http/charts/charts-queries';
import { buildExpirationOptions } from '@/shared-core/instruments/expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { buildOptionChainModelFromSnapshot } from './build-model';
import { LiveOptionChain } from './live-option-chain';

/**
 * A month's options as they were loaded last, with the object that keeps them live: another one for every month.
 * The future's code at the trading front goes before the service's.
 */
export function useLoadedChain(
  profile: ProductProfile | null | undefined,
  expiration: string | undefined,
  ctpUnderlyingContractCode?: string,
) {
  const productUnd = profile?.productUnd;
  const hasChain = Boolean(productUnd && expiration);
  const snapshot = useQuery({
    ...chartQueries.optionChainSnapshot({ productUnd, expiration }),
    enabled: hasChain,
  });
  const dto = (hasChain && snapshot.data) || null;
  const months = profile?.availableExpirations;
  const loaded = useMemo(
    () =>
      dto &&
      buildOptionChainModelFromSnapshot({
        activeExpiration: expiration,
        expirationOptions: buildExpirationOptions(months, expiration),
        snapshot: dto,
        ctpUnderlyingContractCode,
      }),
    [dto, expiration, months, ctpUnderlyingContractCode],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new object for every chain
  const chain = useMemo(() => new LiveOptionChain(), [productUnd, expiration]);
  return { snapshot, dto, loaded, chain };
}
