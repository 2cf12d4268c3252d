import { DAY_COUNT } from '../calendar/trading-days';
import { findProduct, type Product } from '../catalogue/products';
import { driftAt, hashOf, type Key, RandomStream } from '../random';
import { createFactorPath, type FactorPath } from './factor-path';

/** The daily state of a product, by trading day. */
export interface ProductPath {
  /** Logarithm of the price without carry. */
  logPrice: Float64Array;
  /** Size of a day's move, as a fraction. */
  dailyVolatility: Float64Array;
  /** Slope of the futures curve, a year. */
  carry: Float64Array;
  /** Logarithm of the volatility that options ask for a month ahead, as a fraction a year. */
  logVolatility: Float64Array;
  /** The skew of the options, as a share of the volatility. */
  skew: Float64Array;
  /** Loadings of the day's moves: whole market, group, own. */
  loadings: readonly [macro: number, group: number, own: number];
}

/** How far a group follows the mood of the whole market, as a share of variance. */
const MACRO_SHARES: Readonly<Record<string, number>> = {
  有色金属: 0.3,
  贵金属: 0.04,
  黑色建材: 0.2,
  能源化工: 0.25,
  橡胶: 0.25,
  新能源·金属: 0.2,
  油脂油料: 0.08,
  农产品: 0.05,
  股指·国债: 0.12,
};

/** Falls stir stocks up, rises stir gold, grains and new materials. */
const LEVERAGE: Readonly<Record<string, number>> = {
  股指·国债: -0.45,
  贵金属: 0.3,
  油脂油料: 0.2,
  新能源·金属: 0.25,
  能源化工: -0.1,
};

const TRADING_DAYS_A_YEAR = 243;
const VOLATILITY_PREMIUM = 0.05;

export class ProductPaths {
  readonly #seed: Key;
  readonly #factors = new Map<string, FactorPath>();
  readonly #products = new Map<string, ProductPath>();

  constructor(seed: Key) {
    this.#seed = seed;
  }

  of(product: Product): ProductPath {
    let path = this.#products.get(product.code);
    if (!path) {
      path = product.source === product.code ? this.#create(product) : this.#follow(product);
      this.#products.set(product.code, path);
    }
    return path;
  }

  #factor(name: string, leverage: number): FactorPath {
    let factor = this.#factors.get(name);
    if (!factor) {
      factor = createFactorPath(leverage, this.#seed, 'factor', name);
      this.#factors.set(name, factor);
    }
    return factor;
  }

  /** A fund moves as its index does, on its own scale. */
  #follow(product: Product): ProductPath {
    const index = findProduct(product.source);
    if (!index) throw new Error(`${product.code} follows an unknown product`);
    const path = this.of(index);
    const shift = Math.log(product.level / index.level);
    const skewShift = (product.option?.skew ?? 0) - (index.option?.skew ?? 0);
    return {
      ...path,
      logPrice: path.logPrice.map((value) => value + shift),
      skew: path.skew.map((value) => value + skewShift),
    };
  }

  #create(product: Product): ProductPath {
    const { code, group, ownShare } = product;
    const leverage = LEVERAGE[group] ?? 0.05;
    const macroShare = (1 - ownShare) * (MACRO_SHARES[group] ?? 0);
    const shares = [macroShare, 1 - ownShare - macroShare, ownShare] as const;
    const factors = [
      this.#factor('market', -0.2),
      this.#factor(group, leverage),
      createFactorPath(leverage, this.#seed, 'product', code),
    ];
    const loadings = shares.map(Math.sqrt) as [number, number, number];
    const ordinary = product.volatility / 100 / Math.sqrt(TRADING_DAYS_A_YEAR);
    const random = new RandomStream(this.#seed, 'terms', code);
    const premiumHash = hashOf(this.#seed, 'premium', code);
    const path: ProductPath = {
      logPrice: new Float64Array(DAY_COUNT),
      dailyVolatility: new Float64Array(DAY_COUNT),
      carry: new Float64Array(DAY_COUNT),
      logVolatility: new Float64Array(DAY_COUNT),
      skew: new Float64Array(DAY_COUNT),
      loadings,
    };
    const skew = product.option?.skew ?? 0;
    let slope = random.normal();
    let lean = random.normal();
    for (let day = 0; day < DAY_COUNT; day++) {
      let position = 0;
      let variance = 0;
      for (let i = 0; i < 3; i++) {
        position += loadings[i]! * factors[i]!.level[day]!;
        variance += shares[i]! * factors[i]!.volatility[day]! ** 2;
      }
      slope = 0.99 * slope + 0.141 * random.normal();
      lean = 0.97 * lean + 0.243 * random.normal();
      const premium = VOLATILITY_PREMIUM + 0.05 * driftAt(premiumHash, day, 9);
      path.logPrice[day] = Math.log(product.level) + ordinary * position;
      path.dailyVolatility[day] = ordinary * Math.sqrt(variance);
      path.carry[day] = product.carry + slope * carrySpread(product);
      path.logVolatility[day] = Math.log(product.volatility / 100) + 0.3 * Math.log(variance) + premium;
      path.skew[day] = skew + lean * (0.012 + 0.18 * Math.abs(skew));
    }
    return path;
  }
}

/** Curves of lively products turn over; those of an index hardly move. */
function carrySpread({ sector, volatility }: Product): number {
  return sector.code === 'EQ' || sector.code === 'BD' ? volatility / 1200 : volatility / 450;
}
