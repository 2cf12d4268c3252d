import { DAY_COUNT } from '../calendar/trading-days';
import { findProduct, type Product } from '../catalogue/products';
import { driftAt, hashOf, type Key, RandomStream } from '../random-stream';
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
  /** What its moves are made of: the whole market's, its group's, its kin's and its own. */
  factors: readonly Factor[];
}

export interface Factor {
  /** Products that name the same factor share its moves. */
  name: string;
  loading: number;
}

/** The sum of something that every factor has, as far as the product takes part in it. */
export function sumOfFactors(factors: readonly Factor[], valueAt: (index: number) => number): number {
  let sum = 0;
  for (let i = 0; i < factors.length; i++) sum += factors[i]!.loading * valueAt(i);
  return sum;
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

/** Products of one kind: how much of what their group leaves open moves them together. */
const KIN: Readonly<Record<string, readonly [kind: string, share: number]>> = {
  CU: ['copper', 1],
  BC: ['copper', 1],
  HG: ['copper', 1],
  AU: ['gold', 1],
  GC: ['gold', 1],
  SC: ['crude oil', 1],
  CL: ['crude oil', 1],
  FU: ['fuel oil', 0.6],
  LU: ['fuel oil', 0.6],
  RU: ['rubber', 0.85],
  NR: ['rubber', 0.85],
  RB: ['steel', 0.85],
  HC: ['steel', 0.85],
  J: ['coal', 0.6],
  JM: ['coal', 0.6],
  SF: ['alloys', 0.4],
  SM: ['alloys', 0.4],
  L: ['polyolefins', 0.85],
  PP: ['polyolefins', 0.85],
  PX: ['polyester', 0.6],
  TA: ['polyester', 0.6],
  PF: ['polyester', 0.6],
  M: ['meal', 0.7],
  RM: ['meal', 0.7],
  Y: ['oils', 0.5],
  P: ['oils', 0.5],
  OI: ['oils', 0.5],
  C: ['corn', 0.85],
  CS: ['corn', 0.85],
  IC: ['small caps', 0.85],
  IM: ['small caps', 0.85],
  588000: ['small caps', 0.3],
  159915: ['small caps', 0.3],
};

/** Falls stir stocks up, rises stir gold, grains and new materials. */
const LEVERAGE: Readonly<Record<string, number>> = {
  股指·国债: -0.45,
  贵金属: 0.3,
  油脂油料: 0.2,
  新能源·金属: 0.25,
  能源化工: -0.1,
};

export const TRADING_DAYS_A_YEAR = 243;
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
    const [kind, kinShare] = KIN[code] ?? [code, 0];
    const shares: [name: string, share: number][] = [
      ['market', macroShare],
      [group, 1 - ownShare - macroShare],
      [kind, ownShare * kinShare],
      [code, ownShare * (1 - kinShare)],
    ];
    const factors = shares
      .filter(([, share]) => share > 0)
      .map(([name, share]) => ({
        name,
        share,
        loading: Math.sqrt(share),
        path: this.#factor(name, name === 'market' ? -0.2 : leverage),
      }));
    const ordinary = product.volatility / 100 / Math.sqrt(TRADING_DAYS_A_YEAR);
    const random = new RandomStream(this.#seed, 'terms', kinShare === 1 ? kind : code);
    const premiumHash = hashOf(this.#seed, 'premium', code);
    const path: ProductPath = {
      logPrice: new Float64Array(DAY_COUNT),
      dailyVolatility: new Float64Array(DAY_COUNT),
      carry: new Float64Array(DAY_COUNT),
      logVolatility: new Float64Array(DAY_COUNT),
      skew: new Float64Array(DAY_COUNT),
      factors: factors.map(({ name, loading }) => ({ name, loading })),
    };
    const skew = product.option?.skew ?? 0;
    let slope = random.normal();
    let lean = random.normal();
    for (let day = 0; day < DAY_COUNT; day++) {
      let position = 0;
      let variance = 0;
      let nextVariance = 0;
      for (const { loading, share, path: factor } of factors) {
        position += loading * factor.level[day]!;
        variance += share * factor.volatility[day]! ** 2;
        nextVariance += share * factor.volatility[day + 1]! ** 2;
      }
      slope = 0.99 * slope + 0.141 * random.normal();
      lean = 0.97 * lean + 0.243 * random.normal();
      const premium = VOLATILITY_PREMIUM + 0.05 * driftAt(premiumHash, day, 9);
      path.logPrice[day] = Math.log(product.level) + ordinary * position;
      path.dailyVolatility[day] = ordinary * Math.sqrt(variance);
      path.carry[day] = product.carry + slope * carrySpread(product);
      // Options are about the days to come: what has shaken the market today is in their prices at the close.
      path.logVolatility[day] = Math.log(product.volatility / 100) + Math.log(nextVariance) / 2 + premium;
      path.skew[day] = skew + lean * (0.012 + 0.18 * Math.abs(skew));
    }
    return path;
  }
}

/** Curves of lively products turn over; those of an index hardly move. */
function carrySpread({ sector, volatility }: Product): number {
  return sector.code === 'EQ' || sector.code === 'BD' ? volatility / 1200 : volatility / 450;
}
