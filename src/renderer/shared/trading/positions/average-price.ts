import type { Instrument, Product } from '@/ctp-trading/records/catalog';
import type { Position } from '@/ctp-trading/records/position';
import { formatNumber } from '@/shared-core/format/numbers';
import { getVolumeMultiple } from './volume-multiple';

export interface AveragePrice {
  readonly text: string;
  readonly raw: number | null;
}

type Instruments = readonly Pick<Instrument, 'instrumentId' | 'volumeMultiple'>[];
type Products = readonly Pick<Product, 'productId' | 'volumeMultiple'>[];
type Held = Pick<Position, 'instrumentId' | 'position'>;

const NONE: AveragePrice = { text: '-', raw: null };

export function calcPositionAvgPrice(
  position: Held & Pick<Position, 'positionCost'>,
  instruments: Instruments,
  products: Products,
): AveragePrice {
  return averageOf(position.positionCost, position, instruments, products);
}

export function calcOpenAvgPrice(
  position: Held & Pick<Position, 'openCost'>,
  instruments: Instruments,
  products: Products,
): AveragePrice {
  return averageOf(position.openCost, position, instruments, products);
}

/** A combination may have cost nothing or less; without its multiplier there is no price to speak of. */
export function calcCombinationAveragePrice(cost: number, volume: number, multiplier?: number): AveragePrice {
  if (!(volume > 0) || !multiplier || !(multiplier > 0)) return NONE;
  const price = cost / volume / multiplier;
  return Number.isFinite(price) ? { text: formatNumber(price, 2, 2), raw: price } : NONE;
}

function averageOf(cost: number, held: Held, instruments: Instruments, products: Products): AveragePrice {
  if (!(cost > 0)) return NONE;
  const multiplier = getVolumeMultiple(held.instrumentId, instruments, products);
  return calcCombinationAveragePrice(cost, held.position, multiplier);
}
