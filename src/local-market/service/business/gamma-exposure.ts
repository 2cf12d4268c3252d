import type { OptionChain, StrikeQuotes } from '../../market';
import { figure, sumOf } from '../figures';

const ONE_PERCENT = 0.01;
const BILLION = 1e9;

export interface StrikeExposure {
  k: number;
  call_gamma_bn: number;
  put_gamma_bn: number;
}

/** Billions of yuan by which those who hold against the public adjust themselves when the price moves by a percent. */
export function exposureOf(chain: OptionChain): StrikeExposure[] {
  const { series, price, strikes } = chain;
  const scale = (series.terms.multiplier * price ** 2 * ONE_PERCENT) / BILLION;
  const exposure = ({ gamma, openInterest }: StrikeQuotes['call']) => gamma * openInterest * scale;
  return strikes.map(({ strike, call, put }) => ({
    k: strike,
    call_gamma_bn: figure(exposure(call)),
    put_gamma_bn: figure(-exposure(put)),
  }));
}

export const netOf = ({ call_gamma_bn, put_gamma_bn }: StrikeExposure): number =>
  call_gamma_bn + put_gamma_bn;

export interface ExposureLevels {
  call_wall: number | null;
  put_wall: number | null;
  gamma_flip: number | null;
  net_gex_bn: number;
}

/** The strikes that weigh most, and the one at which the sum from below changes its sign. */
export function levelsOf(rows: readonly StrikeExposure[]): ExposureLevels {
  const largest = (weight: (row: StrikeExposure) => number) =>
    rows.reduce<StrikeExposure | null>(
      (top, row) => (weight(row) > (top ? weight(top) : 0) ? row : top),
      null,
    );
  let sum = 0;
  let flip: number | null = null;
  for (const row of rows) {
    const next = sum + netOf(row);
    if (sum * next < 0) flip = row.k;
    sum = next;
  }
  return {
    call_wall: largest((row) => row.call_gamma_bn)?.k ?? null,
    put_wall: largest((row) => -row.put_gamma_bn)?.k ?? null,
    gamma_flip: flip,
    net_gex_bn: figure(sumOf(rows, netOf)),
  };
}
