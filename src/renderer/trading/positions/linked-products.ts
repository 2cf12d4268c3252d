/*
 * Links the trading front's instrument ids with product profiles, in both directions. One way
 * splits an id into product and month and looks for them among the profiles; the other builds the
 * possible ids from a profile and a month and looks for them among the instruments. Neither throws
 * when nothing fits: the first returns a status that tells which step failed, the second an empty
 * string.
 */
import type { Instrument } from '@/ctp-trading/records/catalog';
import { expiryMonthCodeCandidates, formatYYYYMM } from '@/shared-core/instruments/expiry';
import { getCtpProductId, getProductFromInstrument } from '@/shared-core/instruments/product-codes';
import { findProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';

export type ProfileSelection =
  | { readonly status: 'resolved'; readonly profile: ProductProfile; readonly expiration: string }
  | { readonly status: 'invalid-instrument' | 'missing-profile' | 'missing-expiration' };

/** The product and month that an instrument of the trading front belongs to. */
export function resolveProfileSelectionFromInstrument(
  instrumentId: string,
  profiles: readonly ProductProfile[],
): ProfileSelection {
  // Letters, then three or four digits with no further digit after them: au2506C500 gives au and
  // 2506, SR509 gives SR and 509, while au25061 gives nothing.
  const [, productCode = '', month = ''] = /^([A-Za-z]+)(\d{3,4})(?!\d)/.exec(instrumentId) ?? [];
  // The last two digits are the month in both lengths: 2506 gives 6 and 509 gives 9.
  const monthOfYear = Number(month.slice(-2));
  if (!productCode || monthOfYear < 1 || monthOfYear > 12) return { status: 'invalid-instrument' };
  const profile = findProductProfile(profiles, productCode.toUpperCase());
  if (!profile) return { status: 'missing-profile' };
  const wanted = formatYYYYMM(month);
  // Both sides are brought to one form to be compared, but the result is the expiration as the
  // profile writes it.
  const expiration = profile.availableExpirations.find(({ exp }) => formatYYYYMM(exp) === wanted)?.exp;
  return expiration ? { status: 'resolved', profile, expiration } : { status: 'missing-expiration' };
}

type UnderlyingProfile = Pick<
  ProductProfile,
  'isETF' | 'productUnd' | 'symbolUnd' | 'productOpt' | 'symbolId'
>;

/** The futures contract under a product's options of that month; empty where the trading front has none. */
export function resolveCtpUnderlyingContractCode(
  profile: UnderlyingProfile | null | undefined,
  expiration: string | null | undefined,
  instruments: readonly Pick<Instrument, 'instrumentId' | 'productId'>[],
): string {
  if (!profile || profile.isETF || !expiration) return '';
  const months = expiryMonthCodeCandidates(expiration);
  if (months.length === 0) return '';
  const { productUnd, symbolUnd, productOpt, symbolId } = profile;
  // Several fields may name the product; those that give no id drop out, as an empty one would
  // leave a bare month as a code.
  const productIds = [productUnd, symbolUnd, productOpt, symbolId].map(getCtpProductId).filter(Boolean);
  const codes = new Set(
    productIds.flatMap((id) => months.flatMap((month) => [id + month, id.toLowerCase() + month])),
  );
  // Where several codes exist, the order of the instruments decides, not that of the product ids.
  const exact = instruments.find(({ instrumentId }) => codes.has(instrumentId));
  if (exact) return exact.instrumentId;

  // A second, looser search that ignores case: with the id sr and the month 509, the codes hold
  // only sr509, but SR509 is still found here. An instrument without a product id is judged by its
  // own id.
  const products = new Set(productIds.map((id) => id.toLowerCase()));
  const close = instruments.find(
    ({ instrumentId, productId }) =>
      products.has((productId || getProductFromInstrument(instrumentId)).toLowerCase()) &&
      months.some((month) => instrumentId.endsWith(month)),
  );
  return close?.instrumentId ?? '';
}
