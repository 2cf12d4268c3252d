import { cbnd, cnd } from '../math/strategy-math';
import { OptionType } from './option-types';

/** Share of the life that the first flat step of the exercise boundary covers. */
const FIRST_STEP = (Math.sqrt(5) - 1) / 2;
const RHO = Math.sqrt(FIRST_STEP);
/** Stands in for a rate or a yield of exactly 0, for which the boundary's formula divides by 0. */
const ALMOST_ZERO = 1e-8;

/**
 * The closed-form approximation of Bjerksund and Stensland: the option is exercised when the underlying reaches
 * a flat boundary (1993) or a boundary of two flat steps (2002).
 */
export class AmericanOptionPricingModel {
  readonly modelYear: number;

  /** 0 selects the variant of 1993, any other value that of 2002. */
  constructor(modelYear: number) {
    this.modelYear = modelYear;
  }

  getPrice(type: OptionType, S: number, K: number, T: number, r: number, sigma: number, q: number): number {
    const rate = r === 0 ? ALMOST_ZERO : r;
    const b = rate - (q === 0 ? ALMOST_ZERO : q);
    return type === OptionType.Call
      ? this.#callPrice(S, K, T, rate, b, sigma)
      : this.#callPrice(K, S, T, rate - b, -b, sigma);
  }

  #callPrice(S: number, K: number, T: number, r: number, b: number, sigma: number): number {
    if (sigma <= 0.005) return Math.max(0, S - K);
    const variance = sigma * sigma;
    const carry = b / variance;
    const beta = 0.5 - carry + Math.sqrt((carry - 0.5) ** 2 + (2 * r) / variance);
    const upper = (beta / (beta - 1)) * K;
    const lower = Math.max(K, (r / (r - b)) * K);
    const flat = this.modelYear === 0;
    const pull = flat ? lower / (upper - lower) : (K * K) / ((upper - lower) * lower);
    const trigger = (life: number) =>
      lower + (upper - lower) * (1 - Math.exp(-(b * life + 2 * sigma * Math.sqrt(life)) * pull));

    const I2 = trigger(T);
    if (S >= I2) return S - K;
    const alpha2 = (I2 - K) * I2 ** -beta;
    const claim = new BarrierClaims(S, r, b, variance);

    if (flat) {
      const early = alpha2 === 0 ? 0 : alpha2 * S ** beta - alpha2 * claim.phi(T, beta, I2, I2);
      return (
        early +
        claim.phi(T, 1, I2, I2) -
        claim.phi(T, 1, K, I2) -
        K * claim.phi(T, 0, I2, I2) +
        K * claim.phi(T, 0, K, I2)
      );
    }

    const t1 = FIRST_STEP * T;
    const I1 = trigger(T - t1);
    const alpha1 = (I1 - K) * I1 ** -beta;
    const early =
      alpha1 === 0
        ? 0
        : alpha2 * S ** beta -
          alpha2 * claim.phi(t1, beta, I2, I2) +
          alpha1 * claim.phi(t1, beta, I1, I2) -
          alpha1 * claim.psi(T, beta, I1, I2, I1, t1);
    return (
      early +
      claim.phi(t1, 1, I2, I2) -
      claim.phi(t1, 1, I1, I2) -
      K * claim.phi(t1, 0, I2, I2) +
      K * claim.phi(t1, 0, I1, I2) +
      claim.psi(T, 1, I1, I2, I1, t1) -
      claim.psi(T, 1, K, I2, I1, t1) -
      K * claim.psi(T, 0, I1, I2, I1, t1) +
      K * claim.psi(T, 0, K, I2, I1, t1)
    );
  }
}

/** Values of claims that pay the underlying's power gamma when it ends below H without touching the boundary. */
class BarrierClaims {
  readonly #S: number;
  readonly #r: number;
  readonly #b: number;
  readonly #variance: number;
  readonly #sigma: number;

  constructor(S: number, r: number, b: number, variance: number) {
    this.#S = S;
    this.#r = r;
    this.#b = b;
    this.#variance = variance;
    this.#sigma = Math.sqrt(variance);
  }

  /** The forward value of S^gamma. */
  #scale(life: number, gamma: number): number {
    const lambda = -this.#r + gamma * this.#b + 0.5 * gamma * (gamma - 1) * this.#variance;
    return Math.exp(lambda * life) * this.#S ** gamma;
  }

  phi(life: number, gamma: number, H: number, I: number): number {
    const S = this.#S;
    const drift = (this.#b + (gamma - 0.5) * this.#variance) * life;
    const deviation = this.#sigma * Math.sqrt(life);
    const kappa = (2 * this.#b) / this.#variance + (2 * gamma - 1);
    const free = cnd(-(Math.log(S / H) + drift) / deviation);
    const reflected = cnd(-(Math.log((I * I) / (S * H)) + drift) / deviation);
    return this.#scale(life, gamma) * (free - weigh(I / S, kappa, reflected));
  }

  psi(T: number, gamma: number, H: number, I2: number, I1: number, t1: number): number {
    const S = this.#S;
    const m = this.#b + (gamma - 0.5) * this.#variance;
    const s1 = this.#sigma * Math.sqrt(t1);
    const s2 = this.#sigma * Math.sqrt(T);
    const kappa = (2 * this.#b) / this.#variance + (2 * gamma - 1);
    const toI1 = Math.log(S / I1);
    const mirrored = Math.log((I2 * I2) / (S * I1));
    const p1 = cbnd(-(toI1 + m * t1) / s1, -(Math.log(S / H) + m * T) / s2, RHO);
    const p2 = cbnd(-(mirrored + m * t1) / s1, -(Math.log((I2 * I2) / (S * H)) + m * T) / s2, RHO);
    const p3 = cbnd(-(toI1 - m * t1) / s1, -(Math.log((I1 * I1) / (S * H)) + m * T) / s2, -RHO);
    const p4 = cbnd(-(mirrored - m * t1) / s1, -(Math.log((S * I1 * I1) / (H * I2 * I2)) + m * T) / s2, -RHO);
    return (
      this.#scale(T, gamma) *
      (p1 - weigh(I2 / S, kappa, p2) - weigh(I1 / S, kappa, p3) + weigh(I1 / I2, kappa, p4))
    );
  }
}

/** base^power × probability, 0 for a probability of 0 however large the power. */
function weigh(base: number, power: number, probability: number): number {
  return probability === 0 ? 0 : base ** power * probability;
}
