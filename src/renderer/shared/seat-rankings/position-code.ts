import { expiryMonthCodeCandidates } from '@/shared-core/instruments/expiry';

/** The code under which a month is ranked: exchanges and services write it in several ways. */
export function findPositionCode(
  codes: readonly string[],
  product: string,
  expiration: string | undefined,
): string | undefined {
  const spellings = expiryMonthCodeCandidates(expiration).flatMap((month) => [month, product + month]);
  const wanted = new Set(spellings.map((spelling) => spelling.toUpperCase()));
  return codes.find((code) => wanted.has(code.toUpperCase()));
}
