import type { Instrument } from '@/ctp-trading/records/catalog';
import { indexInstruments, instrumentsOfProduct } from '@/shared-core/instruments/catalogue-index';
import { expiryMonthCodeCandidates, formatYYYYMM } from '@/shared-core/instruments/expiry';
import { parseInstrumentId } from '@/shared-core/instruments/instrument-id';
import { getCtpProductId } from '@/shared-core/instruments/product-codes';
import {
  domesticProfiles,
  findProductProfile,
  type ProductProfile,
} from '@/shared-core/products/product-profile';

export type ProfileSelection =
  | { readonly status: 'resolved'; readonly profile: ProductProfile; readonly expiration: string }
  | { readonly status: 'invalid-instrument' | 'missing-profile' | 'missing-expiration' };

/** The product and month that an instrument of the trading front belongs to. */
export const resolveProfileSelectionFromInstrument = (
  instrumentId: string,
  profiles: readonly ProductProfile[],
): ProfileSelection => resolveProfileSelectionFromCode(instrumentId, domesticProfiles(profiles));

/** The same for a contract that may be a foreign one. */
export function resolveProfileSelectionFromCode(
  instrumentId: string,
  profiles: readonly ProductProfile[],
): ProfileSelection {
  const { product, month } = parseInstrumentId(instrumentId);
  if (!product || expiryMonthCodeCandidates(month).length === 0) return { status: 'invalid-instrument' };
  const profile = findProductProfile(profiles, product);
  if (!profile) return { status: 'missing-profile' };
  const wanted = formatYYYYMM(month);
  const expiration = profile.availableExpirations.find(({ exp }) => formatYYYYMM(exp) === wanted)?.exp;
  return expiration ? { status: 'resolved', profile, expiration } : { status: 'missing-expiration' };
}

type UnderlyingProfile = Pick<
  ProductProfile,
  'isETF' | 'isOverseas' | 'productUnd' | 'symbolUnd' | 'productOpt' | 'symbolId'
>;

/** The futures contract under a product's options of that month; empty where the trading front has none. */
export function resolveCtpUnderlyingContractCode(
  profile: UnderlyingProfile | null | undefined,
  expiration: string | null | undefined,
  instruments: readonly Pick<Instrument, 'instrumentId' | 'productId'>[],
): string {
  if (!profile || profile.isETF || profile.isOverseas || !expiration) return '';
  const months = expiryMonthCodeCandidates(expiration);
  if (months.length === 0) return '';
  const { productUnd, symbolUnd, productOpt, symbolId } = profile;
  const productIds = [productUnd, symbolUnd, productOpt, symbolId].map(getCtpProductId).filter(Boolean);
  const byId = indexInstruments(instruments);
  const codes = productIds.flatMap((id) => months.flatMap((month) => [id + month, id.toLowerCase() + month]));
  const exact = codes.find((code) => byId.has(code));
  if (exact) return exact;

  // Strikes can end like the month, too: an option must never pass for its underlying.
  const isOfMonth = ({ instrumentId }: { instrumentId: string }) =>
    parseInstrumentId(instrumentId).kind === 'future' && months.some((month) => instrumentId.endsWith(month));
  const close = productIds.flatMap((id) => instrumentsOfProduct(instruments, id)).find(isOfMonth);
  return close?.instrumentId ?? '';
}
