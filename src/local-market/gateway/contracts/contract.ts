import type { Product } from '../../market/catalogue/products';
import type { Underlying } from '../../market/futures/contracts';
import type { OptionSeries, Right } from '../../market/options/series';

interface Terms {
  /** The exchange's code, by which orders and quotes name it. */
  id: string;
  name: string;
  exchange: string;
  product: Product;
  /** The exchange's code of the product; options have one of their own. */
  productId: string;
  /** Units of what is traded in one lot. */
  multiplier: number;
  tick: number;
  /** YYYYMMDD */
  lastDay: string;
  /** The largest volume of one order; 0 where the exchange takes none of that kind. */
  limitOrderMaxVolume: number;
  marketOrderMaxVolume: number;
}

export interface Future extends Terms {
  kind: 'future';
  underlying: Underlying;
}

export interface Option extends Terms {
  kind: 'option';
  series: OptionSeries;
  right: Right;
  strike: number;
}

/** Two months traded as one: the price is that of the near month less that of the far one. */
export interface Spread extends Terms {
  kind: 'spread';
  near: Future;
  far: Future;
}

/** What positions can be held in: a spread leaves one in each of its months. */
export type Outright = Future | Option;

export type Contract = Outright | Spread;
