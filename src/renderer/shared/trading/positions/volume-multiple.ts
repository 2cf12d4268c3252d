import type { Instrument, Product } from '@/ctp-trading/records/catalog';
import { indexInstruments, indexProducts } from '@/shared-core/instruments/catalogue-index';
import { getProductFromInstrument } from '@/shared-core/instruments/instrument-id';

type Multiplied = { readonly volumeMultiple: number };

/** The instrument's own multiplier, else its product's, else 1. */
export function pickVolumeMultiple(instrument?: Multiplied, product?: Multiplied): number {
  return [instrument, product].find((source) => source && source.volumeMultiple > 0)?.volumeMultiple ?? 1;
}

/** How much of the underlying one contract stands for. */
export function getVolumeMultiple(
  instrumentId: string,
  instruments: readonly Pick<Instrument, 'instrumentId' | 'volumeMultiple'>[],
  products: readonly Pick<Product, 'productId' | 'volumeMultiple'>[] = [],
): number {
  return pickVolumeMultiple(
    indexInstruments(instruments).get(instrumentId),
    indexProducts(products).get(getProductFromInstrument(instrumentId)),
  );
}
