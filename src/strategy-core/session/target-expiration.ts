import type { CatalogueExpiry } from '@/shared-core/instruments/expiry';

/**
 * The expiry date (YYMMDD) of the series that a leg still has to move to; none when it stands where it belongs.
 * The date decides where it is known: an added leg lands in the strategy's earliest month, whichever is active.
 */
export function resolveTargetSeriesExpiration(
  legExpiration: string | null | undefined,
  activeExpiration: string,
  landedExpiration: string,
  expirations: readonly CatalogueExpiry[],
): string | undefined {
  if (!legExpiration || legExpiration === landedExpiration) return undefined;
  const listed = expirations.find(({ exp }) => String(exp) === legExpiration);
  const date = String(listed?.expDate ?? '').replace(/\D/g, '');
  if (date.length !== 8) return legExpiration === activeExpiration ? undefined : legExpiration;
  const target = date.slice(-6);
  return target === landedExpiration ? undefined : target;
}
