import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import {
  getProductFromInstrument,
  isLikelyOptionInstrumentId,
  parseInstrumentId,
} from '@/shared-core/instruments/instrument-id';
import { type Instrument, PRODUCT_CLASS } from '../records/catalog';
import { isOptionInstrumentInfo } from '../records/instrument-kind';
import type { PlaceOrderInput } from '../requests/place-order';
import { normalizeCode } from '../vocabulary/parse';
import { optionProductFromBase, type ProductVolumeProp, STATIC_PRODUCT_VOLUME_PROPS } from './product-props';

export type VolumeLimitInput = Pick<PlaceOrderInput, 'instrumentId' | 'priceType' | 'volume'> & {
  readonly exchangeId?: string;
  readonly hedgeFlag?: string;
};

export type VolumeLimit =
  | {
      readonly ok: true;
      readonly product: string;
      /** Infinite for a combination without a known maximum. */
      readonly maxVolume: number;
      readonly exceeded: boolean;
    }
  | {
      readonly ok: false;
      readonly product: string;
      readonly reason: 'invalid-volume' | 'missing-product-prop' | 'unsupported-order-type';
    };

type Props = readonly ProductVolumeProp[];

/** The letters that an instrument id begins with, in upper case, as product tables list them. */
export function productFromInstrumentId(id: string): string {
  return getProductFromInstrument(normalizeCode(id));
}

export function isOptionInstrument(id: string, instrument?: Instrument): boolean {
  return isOptionInstrumentInfo(instrument) || isLikelyOptionInstrumentId(id);
}

/** The product codes under which an instrument may be listed, the likeliest first. */
export function productCandidates(
  input: Pick<VolumeLimitInput, 'instrumentId'>,
  instrument?: Instrument,
): string[] {
  const base = productFromInstrumentId(input.instrumentId);
  const product = isOptionInstrument(input.instrumentId, instrument) ? optionProductFromBase(base) : base;
  return [...new Set([normalizeCode(instrument?.productId), product])].filter(Boolean);
}

/**
 * How large one order of the instrument may be, and whether the asked volume is larger. The gateway's own figure
 * comes first wherever it reports one, the shipped table after it.
 */
export function resolveCtpOrderVolumeLimit(
  input: VolumeLimitInput,
  instruments: readonly Instrument[],
  props: Props = STATIC_PRODUCT_VOLUME_PROPS,
): VolumeLimit {
  const { volume, priceType } = input;
  if (!Number.isFinite(volume) || volume <= 0) return { ok: false, product: '', reason: 'invalid-volume' };

  const target = input.instrumentId.trim();
  const instrument = indexInstruments(instruments).get(target);
  const limit = (product: string, maxVolume: number): VolumeLimit => ({
    ok: true,
    product,
    maxVolume,
    exceeded: volume > maxVolume,
  });
  const ownCap = reportedCap(instrument, priceType);

  if (instrument?.productClass === PRODUCT_CLASS.combination) {
    const cap = ownCap || combinationLegCap(input, instrument, props, instruments);
    return limit(instrument.productId || instrument.instrumentId, cap > 0 ? cap : Number.POSITIVE_INFINITY);
  }

  const candidates = productCandidates(input, instrument);
  const product = candidates[0] ?? input.instrumentId;
  const prop = findListing(input, instrument, props);
  if (ownCap > 0) return limit(prop?.product ?? product, ownCap);
  if (!prop) return { ok: false, product, reason: 'missing-product-prop' };

  const cap = capOf(prop, priceType);
  return cap > 0
    ? limit(prop.product, cap)
    : { ok: false, product: prop.product, reason: 'unsupported-order-type' };
}

/** The row of the table that an instrument belongs to. */
export function findListing<Prop extends ProductVolumeProp>(
  input: Pick<VolumeLimitInput, 'instrumentId' | 'exchangeId'>,
  instrument: Instrument | undefined,
  props: readonly Prop[],
): Prop | undefined {
  const type = isOptionInstrument(input.instrumentId, instrument) ? 'option' : 'future';
  const exchange = exchangeOf(input, instrument);
  return productCandidates(input, instrument)
    .map((product) => findProp(props, product, type, exchange))
    .find((found) => found !== undefined);
}

/** The smaller cap of a combination's two legs; 0 when one is unknown. */
export function combinationLegCap(
  input: VolumeLimitInput,
  instrument: Instrument,
  props: Props,
  instruments: readonly Instrument[] = [],
): number {
  const id = parseInstrumentId(input.instrumentId.trim());
  if (id.kind !== 'combination') return 0;
  const { priceType } = input;
  const exchange = exchangeOf(input, instrument);
  const caps = [id.leg1, id.leg2].map(
    (leg) =>
      reportedCap(indexInstruments(instruments).get(leg), priceType) ||
      legProductMaxVolume(leg, exchange, priceType, props),
  );
  return Math.min(...caps);
}

export function legProductMaxVolume(
  legId: string,
  exchangeId: string,
  priceType: string | undefined,
  props: Props,
): number {
  const prop = findProp(props, productFromInstrumentId(legId), 'future', normalizeCode(exchangeId));
  return prop ? capOf(prop, priceType) : 0;
}

/** 0 where the gateway reports none, as for all market orders. */
function reportedCap(instrument: Instrument | undefined, priceType: string | undefined): number {
  return isLimitOrder(priceType) ? (instrument?.maxLimitOrderVolume ?? 0) : 0;
}

function findProp<Prop extends ProductVolumeProp>(
  props: readonly Prop[],
  product: string,
  type: ProductVolumeProp['type'],
  exchange: string,
): Prop | undefined {
  return props.find(
    (prop) => prop.product === product && prop.type === type && (!exchange || prop.exchange === exchange),
  );
}

function exchangeOf(input: Pick<VolumeLimitInput, 'exchangeId'>, instrument?: Instrument): string {
  return normalizeCode(input.exchangeId) || normalizeCode(instrument?.exchangeId);
}

function capOf(prop: ProductVolumeProp, priceType: string | undefined): number {
  const cap = isLimitOrder(priceType) ? prop.limitOrderMaxVolume : prop.marketOrderMaxVolume;
  return Number.isFinite(cap) && cap > 0 ? cap : 0;
}

/** Orders that name no price type go out as limit orders. */
export function isLimitOrder(priceType: string | undefined): boolean {
  return (priceType ?? 'LIMIT') === 'LIMIT';
}
