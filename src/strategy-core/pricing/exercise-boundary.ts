import { cbnd, cnd, cndFromExp } from '../math/strategy-math';

/** Claims on a price S that may not touch the boundary I during their life. */
export class FlatBoundary {
  readonly #S: number;
  readonly #life: number;
  readonly #r: number;
  readonly #b: number;
  readonly #variance: number;
  readonly #deviation: number;
  /** ln(I / S) */
  readonly #distance: number;
  /** (S / I)² */
  readonly #mirror: number;
  readonly #forward: number;
  readonly #discount: number;
  /** What reflected paths count for in a cash payment. */
  readonly #weight: number;

  constructor(S: number, I: number, life: number, r: number, b: number, sigma: number) {
    this.#S = S;
    this.#life = life;
    this.#r = r;
    this.#b = b;
    this.#variance = sigma * sigma;
    this.#deviation = sigma * Math.sqrt(life);
    this.#distance = Math.log(I / S);
    this.#forward = S * Math.exp(b * life);
    this.#discount = Math.exp(-r * life);
    this.#weight = Math.exp(this.#distance * getKappa(0, b, this.#variance));
    this.#mirror = (S / I) ** 2;
  }

  /** Pays the power gamma of S / unit if S ends below H. */
  power(gamma: number, H: number, unit: number): number {
    const b = this.#b;
    const variance = this.#variance;
    const toH = Math.log(H / this.#S) - (b + (gamma - 0.5) * variance) * this.#life;
    const free = cnd(toH / this.#deviation);
    const reflected = cnd((toH - 2 * this.#distance) / this.#deviation);
    const growth = getGrowth(gamma, this.#r, b, variance) * this.#life + gamma * Math.log(this.#S / unit);
    return (
      Math.exp(growth) * (free - weigh(Math.exp(this.#distance * getKappa(gamma, b, variance)), reflected))
    );
  }

  /**
   * Pays S − K if S ends below H. These are the powers 1 and 0; their normal densities stand in the ratio of the
   * prices, which saves half of the exponentials.
   */
  payoff(H: number, K: number): number {
    const deviation = this.#deviation;
    const forward = this.#forward;
    const mirror = this.#mirror;
    const weight = this.#weight;
    const toH = Math.log(H / this.#S) - (this.#b - 0.5 * this.#variance) * this.#life;
    const free = toH / deviation;
    const reflected = (toH - 2 * this.#distance) / deviation;
    const freeExp = Math.exp((-free * free) / 2);
    const reflectedExp = Math.exp((-reflected * reflected) / 2);

    const cash = cndFromExp(free, freeExp) - weigh(weight, cndFromExp(reflected, reflectedExp));
    const asset =
      cndFromExp(free - deviation, (freeExp * H) / forward) -
      weigh(weight / mirror, cndFromExp(reflected - deviation, (reflectedExp * H * mirror) / forward));
    return this.#discount * (forward * asset - K * cash);
  }
}

/** The same where the boundary steps from I2 to I1 after the first share of the life. */
export class SteppedBoundary {
  readonly #s: number;
  readonly #i2: number;
  readonly #i1: number;
  readonly #share: number;
  readonly #life: number;
  readonly #r: number;
  readonly #b: number;
  readonly #sigma: number;

  constructor(
    S: number,
    I2: number,
    I1: number,
    share: number,
    life: number,
    r: number,
    b: number,
    sigma: number,
  ) {
    this.#s = Math.log(S);
    this.#i2 = Math.log(I2);
    this.#i1 = Math.log(I1);
    this.#share = share;
    this.#life = life;
    this.#r = r;
    this.#b = b;
    this.#sigma = sigma;
  }

  power(gamma: number, H: number, unit: number): number {
    const s = this.#s;
    const i1 = this.#i1;
    const i2 = this.#i2;
    const T = this.#life;
    const h = Math.log(H);
    const variance = this.#sigma * this.#sigma;
    const m = this.#b + (gamma - 0.5) * variance;
    const t1 = this.#share * T;
    const s1 = this.#sigma * Math.sqrt(t1);
    const s2 = this.#sigma * Math.sqrt(T);
    const rho = Math.sqrt(this.#share);
    const p1 = cbnd((i1 - s - m * t1) / s1, (h - s - m * T) / s2, rho);
    const p2 = cbnd((i1 + s - 2 * i2 - m * t1) / s1, (h + s - 2 * i2 - m * T) / s2, rho);
    const p3 = cbnd((i1 - s + m * t1) / s1, (h + s - 2 * i1 - m * T) / s2, -rho);
    const p4 = cbnd((i1 + s - 2 * i2 + m * t1) / s1, (h - s + 2 * (i2 - i1) - m * T) / s2, -rho);
    const kappa = getKappa(gamma, this.#b, variance);
    const growth = getGrowth(gamma, this.#r, this.#b, variance) * T + gamma * (s - Math.log(unit));
    return (
      Math.exp(growth) *
      (p1 -
        weigh(Math.exp((i2 - s) * kappa), p2) -
        weigh(Math.exp((i1 - s) * kappa), p3) +
        weigh(Math.exp((i1 - i2) * kappa), p4))
    );
  }

  payoff(H: number, K: number): number {
    return this.power(1, H, 1) - K * this.power(0, H, 1);
  }
}

/** Rate at which the discounted power gamma grows. */
function getGrowth(gamma: number, r: number, b: number, variance: number): number {
  return -r + gamma * b + 0.5 * gamma * (gamma - 1) * variance;
}

/** Power of the distance by which a path reflected at the boundary counts. */
function getKappa(gamma: number, b: number, variance: number): number {
  return (2 * b) / variance + (2 * gamma - 1);
}

/** 0 for a probability of 0, however large the weight. */
function weigh(weight: number, probability: number): number {
  return probability === 0 ? 0 : weight * probability;
}
