import { isOptionInstrument } from '@/ctp-trading/orders/volume-limit';
import type { Instrument, Product } from '@/ctp-trading/records/catalog';
import type { Position } from '@/ctp-trading/records/position';
import { normalizeCode } from '@/ctp-trading/vocabulary/parse';
import { formatTime, parseDay, TIME_FORMATS } from '@/shared-core/clock';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { getProductFromInstrument } from '@/shared-core/instruments/instrument-id';
import { domesticProfiles, type ProductProfile } from '@/shared-core/products/product-profile';
import { resolveProductCandidatesForInstrument } from '../../../shared/order-tickets/ticket/product-lookup';
import { productLabel } from '../../../shared/trading/instruments/product-label';
import { resolveProfileSelectionFromInstrument } from '../../../shared/trading/positions/linked-products';

/** What a position's contract is about. */
export interface PositionRiskContext {
  readonly instrument: Instrument | undefined;
  readonly isOption: boolean;
  readonly productUnd: string;
  /** As the product's profile lists the month. */
  readonly expiration: string | undefined;
  /** YYYY-MM-DD */
  readonly expirationDate: string | null;
  readonly underlyingId: string;
  readonly underlyingLabel: string;
}

export interface PositionRiskEntry {
  readonly position: Position;
  readonly context: PositionRiskContext;
}

export interface RiskCatalogue {
  readonly instruments: readonly Instrument[];
  readonly products: readonly Product[];
  readonly profiles: readonly ProductProfile[];
}

/** Counters write dates as "20260515", with or without signs between; a day that does not exist is none. */
export function formatCtpExpireDate(date: string | undefined): string | null {
  const day = parseDay((date ?? '').replace(/\D/g, '').slice(0, 8));
  return day === null ? null : formatTime(day, TIME_FORMATS.DAY);
}

export function resolveExpirationDate(
  isOption: boolean,
  instrument: Pick<Instrument, 'expireDate'> | undefined,
  profile: Pick<ProductProfile, 'availableExpirations'> | undefined,
  expiration: string | undefined,
): string | null {
  const ofContract = formatCtpExpireDate(instrument?.expireDate);
  if (ofContract || !isOption) return ofContract;
  const month = (expiration ?? '').replace(/\D/g, '').slice(0, 6);
  const listed = profile?.availableExpirations.find(({ exp }) => month && exp.replace(/\D/g, '') === month);
  return formatCtpExpireDate(listed?.expDate);
}

/** By any code under which the contract's product may be listed. */
export function findPositionProfile(
  { instrumentId }: Pick<Position, 'instrumentId'>,
  instrument: Pick<Instrument, 'productId'> | undefined,
  profiles: readonly ProductProfile[],
  isOption: boolean,
): ProductProfile | undefined {
  const productId = instrument?.productId || getProductFromInstrument(instrumentId);
  const candidates = resolveProductCandidatesForInstrument(instrumentId, productId, { isOption });
  return domesticProfiles(profiles).find(({ productOpt, productUnd }) =>
    [productOpt, productUnd].some((code) => code && candidates.includes(normalizeCode(code))),
  );
}

export function resolvePositionRiskContext(
  position: Position,
  { instruments, products, profiles }: RiskCatalogue,
): PositionRiskContext {
  const { instrumentId } = position;
  const instrument = indexInstruments(instruments).get(instrumentId);
  const isOption = isOptionInstrument(instrumentId, instrument);
  const found = isOption ? resolveProfileSelectionFromInstrument(instrumentId, profiles) : undefined;
  const profile =
    found?.status === 'resolved'
      ? found.profile
      : findPositionProfile(position, instrument, profiles, isOption);
  const month = resolveProfileSelectionFromInstrument(instrumentId, profile ? [profile] : []);
  const expiration = month.status === 'resolved' ? month.expiration : undefined;
  const productId = instrument?.productId || getProductFromInstrument(instrumentId);
  const productUnd = profile?.productUnd || productId;
  return {
    instrument,
    isOption,
    productUnd,
    expiration,
    expirationDate: resolveExpirationDate(isOption, instrument, profile, expiration),
    underlyingId: productUnd || instrumentId,
    underlyingLabel: profile?.productAlias || productLabel(productId, products),
  };
}

export const resolvePositionRiskContexts = (
  positions: readonly Position[],
  catalogue: RiskCatalogue,
): PositionRiskEntry[] =>
  positions.map((position) => ({ position, context: resolvePositionRiskContext(position, catalogue) }));

/** A linked widget shows what is held of the product that its tab is about. */
export function filterPositionRiskPositions(
  entries: readonly PositionRiskEntry[],
  isLinked: boolean,
  linkedProductUnd: string | undefined,
): readonly PositionRiskEntry[] {
  const wanted = isLinked ? normalizeCode(linkedProductUnd) : '';
  return wanted ? entries.filter(({ context }) => normalizeCode(context.productUnd) === wanted) : entries;
}
