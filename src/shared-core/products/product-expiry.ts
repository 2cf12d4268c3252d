import { calculateDTE } from '../instruments/days-to-expiry';
import { formatYYYYMM, isSameExpiryMonth } from '../instruments/expiry';
import { parseInstrumentId } from '../instruments/instrument-id';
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

/** The listed month to which a contract of the trading front belongs: 202705 for m2705, SR705C6000 and IO2705-C-4000. */
export function resolveExpirationFromInstrument(
  instrument: { instrumentId: string } | null | undefined,
  profile: Pick<ProductProfile, 'availableExpirations'> | null | undefined,
): string | undefined {
  const { month } = parseInstrumentId(instrument?.instrumentId ?? '');
  return profile?.availableExpirations.find(({ exp }) => isSameExpiryMonth(exp, month))?.exp;
}

export function listsMonth(
  profile: Pick<ProductProfile, 'availableExpirations'>,
  expiration: string,
): boolean {
  const month = formatYYYYMM(expiration);
  return profile.availableExpirations.some(({ exp }) => formatYYYYMM(exp) === month);
}
