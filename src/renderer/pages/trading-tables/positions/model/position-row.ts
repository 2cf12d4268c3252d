import { isOptionInstrument } from '@/ctp-trading/orders/volume-limit';
import type { Instrument, Product } from '@/ctp-trading/records/catalog';
import { type Position, positionKey } from '@/ctp-trading/records/position';
import { normalizeCode } from '@/ctp-trading/vocabulary/parse';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { getProductFromInstrument } from '@/shared-core/instruments/instrument-id';
import { domesticProfiles, type ProductProfile } from '@/shared-core/products/product-profile';
import { resolveProductCandidatesForInstrument } from '../../../../shared/order-tickets/ticket/product-lookup';
import { productLabel } from '../../../../shared/trading/instruments/product-label';
import { calcOpenAvgPrice, calcPositionAvgPrice } from '../../../../shared/trading/positions/average-price';

/** A position as the table shows it. What moves with the market is not in it: its cells read that themselves. */
export interface PositionRow extends Position {
  readonly kind: 'position';
  /** Of a product with options and futures, both stand under one name. */
  readonly underlyingId: string;
  readonly underlyingLabel: string;
  readonly positionAvgPrice: number | null;
  readonly openAvgPrice: number | null;
  /** An option that was sold is worth money that is owed. */
  readonly marketValueSign: 1 | -1;
}

export interface PositionCatalogue {
  readonly instruments: readonly Instrument[];
  readonly products: readonly Product[];
  readonly profiles: readonly ProductProfile[];
}

export const getPositionRowId = ({
  instrumentId,
  posDirection,
  hedgeFlag,
}: Pick<Position, 'instrumentId' | 'posDirection' | 'hedgeFlag'>): string =>
  positionKey(instrumentId, posDirection, hedgeFlag);

/** The product that a position is grouped under: its profile's, where there is one. */
export function resolvePositionUnderlying(
  productId: string,
  fallbackLabel: string,
  profiles: readonly Pick<ProductProfile, 'isOverseas' | 'productOpt' | 'productUnd' | 'productAlias'>[],
  { instrumentId, isOption }: { instrumentId: string; isOption: boolean },
): Pick<PositionRow, 'underlyingId' | 'underlyingLabel'> {
  const candidates = resolveProductCandidatesForInstrument(instrumentId, productId, { isOption });
  const profile = domesticProfiles(profiles).find(({ productOpt, productUnd }) =>
    [productOpt, productUnd].some((code) => candidates.includes(normalizeCode(code))),
  );
  return {
    underlyingId: profile?.productAlias || productId,
    underlyingLabel: profile?.productAlias || fallbackLabel,
  };
}

export function toPositionRow(
  position: Position,
  { instruments, products, profiles }: PositionCatalogue,
): PositionRow {
  const { instrumentId } = position;
  const instrument = indexInstruments(instruments).get(instrumentId);
  const productId = instrument?.productId || getProductFromInstrument(instrumentId);
  const isOption = isOptionInstrument(instrumentId, instrument);
  const label = productLabel(productId, products);
  return {
    ...position,
    kind: 'position',
    ...resolvePositionUnderlying(productId, label, profiles, { instrumentId, isOption }),
    positionAvgPrice: calcPositionAvgPrice(position, instruments, products).raw,
    openAvgPrice: calcOpenAvgPrice(position, instruments, products).raw,
    marketValueSign: isOption && position.posDirection === 'SHORT' ? -1 : 1,
  };
}

/** Makes rows that stay the same records while neither the position nor the catalogue changes. */
export function createPositionRowReader(): (
  positions: readonly Position[],
  catalogue: PositionCatalogue,
) => PositionRow[] {
  let known = new WeakMap<Position, PositionRow>();
  let last: PositionCatalogue | undefined;
  return (positions, catalogue) => {
    const isSame =
      last?.instruments === catalogue.instruments &&
      last.products === catalogue.products &&
      last.profiles === catalogue.profiles;
    if (!isSame) known = new WeakMap();
    last = catalogue;
    return positions.map((position) => {
      const row = known.get(position) ?? toPositionRow(position, catalogue);
      known.set(position, row);
      return row;
    });
  };
}
