import type { Instrument, Product } from '@/ctp-trading/records/catalog';
import { indexInstruments, indexProducts } from '@/shared-core/instruments/catalogue-index';
import { getProductFromInstrument } from '@/shared-core/instruments/instrument-id';

type Listed = Pick<Instrument, 'instrumentId' | 'productId' | 'priceTick'>;

/** The price step of a single order's contract: its own, else that of its product, else 1. */
export const resolveInstrumentPriceTick = (...question: Parameters<typeof findInstrumentPriceTick>): number =>
  findInstrumentPriceTick(...question) ?? 1;

/** Undefined where nobody knows the step. */
export function findInstrumentPriceTick(
  instrumentId: string,
  instruments: readonly Listed[],
  products: readonly Pick<Product, 'productId' | 'priceTick'>[],
): number | undefined {
  const listed = indexInstruments(instruments).get(instrumentId);
  if (listed && listed.priceTick > 0) return listed.priceTick;
  const productId = listed?.productId || getProductFromInstrument(instrumentId);
  const tick = indexProducts(products).get(productId)?.priceTick ?? 0;
  return tick > 0 ? tick : undefined;
}
