import { cndFromExp } from '../math/strategy-math';

/**
 * A call that is exercised when the price S reaches the flat boundary I (Bjerksund and Stensland 1993): it is worth
 * what being exercised on the way pays, with the power β of the price, and what ending between strike and boundary
 * pays. All normal densities in it stand in ratios of prices, which leaves few exponentials to take.
 */
export function priceFlatBoundaryCall(
  S: number,
  K: number,
  I: number,
  T: number,
  r: number,
  b: number,
  sigma: number,
  beta: number,
): number {
  const variance = sigma * sigma;
  const deviation = sigma * Math.sqrt(T);
  const drift = (b - 0.5 * variance) * T;
  const toBoundary = Math.log(I / S);
  const discount = Math.exp(-r * T);
  const forward = S * grow(b * T);
  const ratio = S / I;
  const mirror = ratio * ratio;
  // Paths reflected at the boundary: how far off they end, and what they count for in cash and in the asset.
  const reflection = (2 * toBoundary) / deviation;
  const cashWeight = grow((2 * b * toBoundary) / variance) * ratio;
  const assetWeight = cashWeight / mirror;

  const toI = (toBoundary - drift) / deviation;
  const expI = Math.exp((-toI * toI) / 2);
  const mirroredI = expI / cashWeight;
  const cashBelowI = cndFromExp(toI, expI) - weigh(cashWeight, cndFromExp(toI - reflection, mirroredI));
  const assetBelowI =
    cndFromExp(toI - deviation, (expI * I) / forward) -
    weigh(assetWeight, cndFromExp(toI - reflection - deviation, (mirroredI * I * mirror) / forward));

  const toK = (Math.log(K / S) - drift) / deviation;
  const expK = Math.exp((-toK * toK) / 2);
  const reflectedK = toK - reflection;
  const mirroredK = Math.exp((-reflectedK * reflectedK) / 2);
  const cashBelowK = cndFromExp(toK, expK) - weigh(cashWeight, cndFromExp(reflectedK, mirroredK));
  const assetBelowK =
    cndFromExp(toK - deviation, (expK * K) / forward) -
    weigh(assetWeight, cndFromExp(reflectedK - deviation, (mirroredK * K * mirror) / forward));

  const power = Math.exp(-beta * toBoundary);
  const powerWeight = cashWeight / (power * power);
  const toTouch = toI - beta * deviation;
  const expTouch = (expI * discount) / power;
  const untouched =
    cndFromExp(toTouch, expTouch) -
    weigh(powerWeight, cndFromExp(toTouch - reflection, expTouch / powerWeight));

  const belowI = discount * (forward * assetBelowI - K * cashBelowI);
  const belowK = discount * (forward * assetBelowK - K * cashBelowK);
  return (I - K) * power * (1 - untouched) + belowI - belowK;
}

/** Futures cost nothing to carry, which saves their options the exponential. */
function grow(exponent: number): number {
  return exponent === 0 ? 1 : Math.exp(exponent);
}

/** 0 for a probability of 0, however large the weight. */
function weigh(weight: number, probability: number): number {
  return probability === 0 ? 0 : weight * probability;
}
