import { formatExactPrice, getTickPrecision, roundPriceToTick } from '@/shared-core/format/prices';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import type { Instrument } from '../records/catalog';
import { STATIC_PRODUCT_PROPS } from './product-props';
import { findListing } from './volume-limit';

/** The price step of an instrument: the gateway's own figure, else the listed one; 0 when nobody knows it. */
export function resolvePriceTick(instrument: Instrument): number {
  const { priceTick } = instrument;
  if (Number.isFinite(priceTick) && priceTick > 0) return priceTick;
  return findListing(instrument, instrument, STATIC_PRODUCT_PROPS)?.priceTick ?? 0;
}

/** As notices write it. */
export function formatContractPrice(
  price: number,
  instrumentId: string,
  instruments: readonly Instrument[],
): string {
  const instrument = indexInstruments(instruments).get(instrumentId);
  return formatExactPrice(price, instrument && resolvePriceTick(instrument));
}

/** Prices come from arithmetic: 3500.2000000000003 is meant as 3500.2. */
export function isPriceAlignedToTick(price: number, tick: number): boolean {
  if (!(tick > 0)) return true;
  return Math.abs(roundPriceToTick(price, tick) - price) < 10 ** -(getTickPrecision(tick) ?? 0) * 1e-4;
}
