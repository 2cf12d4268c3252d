import { type Instrument, PRODUCT_CLASS } from '../records/catalog';
import type { PlaceOrderInput } from '../requests/place-order';
import { normalizeCode } from '../vocabulary/parse';
import { optionProductFromBase, type ProductVolumeProp, STATIC_PRODUCT_VOLUME_PROPS } from './product-props';

/** m2609-C-3000 */
export const CTP_DASHED_OPTION_RE = /-[CP]-/i;
/** SR609C5600 */
export const CZCE_COMPACT_OPTION_RE = /^([A-Z]+)(\d{3,4})([CP])(\d+(?:\.\d+)?)$/i;
/** SPD rb2610&hc2610 */
export const COMBINATION_LEG_RE = /^(?:SPD|IPS|SPC|SP) ([^\s&]+)&([^\s&]+)$/;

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
  return /^[A-Z]+/.exec(normalizeCode(id))?.[0] ?? '';
}

export function isOptionInstrument(id: string, instrument?: Instrument): boolean {
  const productClass = normalizeCode(instrument?.productClass);
  if (productClass === PRODUCT_CLASS.option || productClass === 'OPTION') return true;
  const optionsType = normalizeCode(instrument?.optionsType);
  if (optionsType && optionsType !== 'NOTOPTION') return true;
  const target = id.trim();
  return CTP_DASHED_OPTION_RE.test(target) || CZCE_COMPACT_OPTION_RE.test(target);
}

/** The product codes under which an instrument may be listed, the likeliest first. */
export function productCandidates(
  input: Pick<VolumeLimitInput, 'instrumentId'>,
  instrument?: Instrument,
): string[] {
  const id = input.instrumentId.trim();
  let product = productFromInstrumentId(id);
  if (isOptionInstrument(id, instrument)) {
    product = optionProductFromBase(normalizeCode(CZCE_COMPACT_OPTION_RE.exec(id)?.[1]) || product);
  }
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
  const instrument = findInstrument(instruments, target);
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
  const type = isOptionInstrument(input.instrumentId.trim(), instrument) ? 'option' : 'future';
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
  const legs = COMBINATION_LEG_RE.exec(input.instrumentId.trim())?.slice(1) ?? [];
  if (legs.length === 0) return 0;
  const { priceType } = input;
  const exchange = exchangeOf(input, instrument);
  const caps = legs.map(
    (leg) =>
      reportedCap(findInstrument(instruments, leg), priceType) ||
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

function findInstrument(instruments: readonly Instrument[], id: string): Instrument | undefined {
  return instruments.find(({ instrumentId }) => instrumentId.trim() === id);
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
