import type { GexExpiryAgg, GexStrikeRow } from '@/http/gamma/gamma-contract';
import type { OptionChain, StrikeQuotes } from '../../market/options/option-quote';
import { figure, sumOf } from '../figures';

const ONE_PERCENT = 0.01;
const BILLION = 1e9;

/** Billions of yuan by which those who hold against the public adjust themselves when the price moves by a percent. */
export function exposureOf(chain: OptionChain): GexStrikeRow[] {
  const { series, price, strikes } = chain;
  const scale = (series.terms.multiplier * price ** 2 * ONE_PERCENT) / BILLION;
  const exposure = ({ gamma, openInterest }: StrikeQuotes['call']) => gamma * openInterest * scale;
  return strikes.map(({ strike, call, put }) => ({
    k: strike,
    call_gamma_bn: figure(exposure(call)),
    put_gamma_bn: figure(-exposure(put)),
  }));
}

export const netOf = ({ call_gamma_bn, put_gamma_bn }: GexStrikeRow): number => call_gamma_bn + put_gamma_bn;

/** In standard deviations until expiry: how far the flip is looked for, and in which steps. */
const [FLIP_REACH, FLIP_STEP] = [2.5, 0.1];

/** The price nearest to the present one at which calls and puts would weigh the same. */
function flipOf({ strikes, price, smile, years, series }: OptionChain): number | null {
  const root = Math.sqrt(years);
  const known = strikes.filter(({ call }) => call.volatility > 0);
  const netAt = (other: number) =>
    sumOf(known, ({ strike, call, put }) => {
      const distance = Math.log(other / strike) / (call.volatility * root) + (call.volatility * root) / 2;
      return ((call.openInterest - put.openInterest) * Math.exp(-(distance ** 2) / 2)) / call.volatility;
    });
  const priceAt = (steps: number) => price * Math.exp(steps * FLIP_STEP * smile.atm * root);
  const now = netAt(price);
  for (let steps = 1; steps * FLIP_STEP <= FLIP_REACH; steps++) {
    for (const direction of [1, -1]) {
      const net = netAt(priceAt(direction * steps));
      if (net * now > 0) continue;
      const before = netAt(priceAt(direction * (steps - 1)));
      const flip = priceAt(direction * (steps - 1 + before / (before - net)));
      return Number(flip.toFixed(series.product.decimals));
    }
  }
  return null;
}

/** The strikes that weigh most, and the price at which the sum of all changes its sign. */
export function levelsOf(chain: OptionChain, rows = exposureOf(chain)): GexExpiryAgg {
  const largest = (weight: (row: GexStrikeRow) => number) =>
    rows.reduce<GexStrikeRow | null>((top, row) => (weight(row) > (top ? weight(top) : 0) ? row : top), null);
  return {
    call_wall: largest((row) => row.call_gamma_bn)?.k ?? null,
    put_wall: largest((row) => -row.put_gamma_bn)?.k ?? null,
    gamma_flip: flipOf(chain),
    net_gex_bn: figure(sumOf(rows, netOf)),
  };
}
