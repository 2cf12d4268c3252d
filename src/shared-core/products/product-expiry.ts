import { calculateDTE } from '../codes/days-to-expiry';
import { formatYYYYMM } from '../codes/expiry';
import type { ProductProfile } from './product-profile';

type Expiries = Pick<ProductProfile, 'availableExpirations' | 'frontMonthExp'>;

export function getFrontMonthExp(profile: Expiries): string | null {
  const listed = profile.availableExpirations.map(({ exp }) => exp.trim());
  const front = profile.frontMonthExp.trim();
  return (front && listed.includes(front) ? front : listed[0]) || null;
}

export function isExpirationExpired(
  profile: Pick<ProductProfile, 'availableExpirations'> | null | undefined,
  expiration: string | null | undefined,
): boolean {
  const expDate = profile?.availableExpirations.find(({ exp }) => exp === expiration)?.expDate;
  return !!expDate && calculateDTE(expDate, false) <= 0;
}

/** The wanted month as YYYYMM when the product lists it, else its front month. */
export function resolveExpirationForProfile(
  profile: Expiries,
  expiration: string | null | undefined,
): string | null {
  return expiration && listsMonth(profile, expiration) ? formatYYYYMM(expiration) : getFrontMonthExp(profile);
}

export function listsMonth(
  profile: Pick<ProductProfile, 'availableExpirations'>,
  expiration: string,
): boolean {
  const month = formatYYYYMM(expiration);
  return profile.availableExpirations.some(({ exp }) => formatYYYYMM(exp) === month);
}
