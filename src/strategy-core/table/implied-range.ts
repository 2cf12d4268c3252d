import { clamp } from '@/shared-core/format/numbers';
import type { OptionSeries } from '../instruments/option-series';

/** Half the width of charts and tables, as fractions of the underlying's price. */
export interface ImpliedRange {
  currentValue: number;
  min: number;
  max: number;
}

const FALLBACK: ImpliedRange = { currentValue: 0.1, min: 0.01, max: 0.5 };
const MAX_MOVES = 7;

/** The move that the options expect until the series settles, with the bounds for changing it. */
export function getImpliedRange(series: OptionSeries): ImpliedRange {
  const price = series.chain?.underlying?.quote.last ?? Number.NaN;
  if (!(price > 0 && Number.isFinite(price))) return { ...FALLBACK };
  const { impliedMove } = series;
  if (!(impliedMove > 0)) {
    const standIn = series.chain?.getNearestSeries(30);
    return standIn && standIn.impliedMove > 0 ? getImpliedRange(standIn) : { ...FALLBACK };
  }
  const move = impliedMove / price;
  const max = Math.max(MAX_MOVES * move, 0.05);
  const min = series.dte <= 3 ? 0.001 : 0.01;
  return { currentValue: clamp(move, min, max), min, max };
}
