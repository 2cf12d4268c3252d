import type { GexStrikeRow } from '@/http/gamma/gamma-contract';
import { formatNumber, formatNumberWithSign, isFiniteNumber } from '@/shared-core/format/numbers';

/*
 * The service counts in billions of yuan for a move of one percent. The live view shows 亿 (0.1 billion), the history
 * billions.
 */

const YI_IN_BILLION = 10;

/** In 亿: what is smaller is too small to matter, and would read 0. */
export const GEX_YI_FLOOR = 0.001;
const YI_DECIMALS = 3;

export const gexBnToYiYuan = (bn: number): number => bn * YI_IN_BILLION;

export const isPerceptibleYi = (yi: number): boolean => Math.abs(yi) >= GEX_YI_FLOOR;
export const isPerceptibleBn = (bn: number): boolean => isPerceptibleYi(gexBnToYiYuan(bn));

/** Without a sign where nothing is left after rounding. */
export function yiYuanSigned(yi: number): string {
  const text = formatNumber(yi, YI_DECIMALS);
  return Number(text) > 0 ? `+${text}` : Number(text) === 0 ? '0' : text;
}
export const gexYiYuanSigned = (bn: number): string => yiYuanSigned(gexBnToYiYuan(bn));
export const gexYiYuanAbs = (bn: number): string => formatNumber(Math.abs(gexBnToYiYuan(bn)), YI_DECIMALS);

/** In a table, in which all figures have the same decimals. */
export function yiYuanSignedOrDash(yi: number | null | undefined): string {
  if (!isFiniteNumber(yi)) return '—';
  return isPerceptibleYi(yi) ? formatNumberWithSign(formatNumber(yi, YI_DECIMALS, YI_DECIMALS)) : '≈0';
}

/** With its unit, as cards and lists show it. */
export const perceivableGex = (bn: number): string =>
  isPerceptibleBn(bn) ? `${gexYiYuanSigned(bn)}亿` : '≈0';

export const positiveSpot = (value: unknown): number | null =>
  isFiniteNumber(value) && value > 0 ? value : null;

export function vsSpotPct(level: number, spot: number): string {
  const text = formatNumber((level / spot - 1) * 100, 2, 2);
  return `${Number(text) > 0 ? '+' : ''}${Number(text) === 0 ? '0.00' : text}%`;
}

/** Whole futures lots. */
export const lots = (bn: number, spot: number, multiplier: number): number =>
  Math.round((Math.abs(bn) * 1e9) / (spot * multiplier));

export interface GexLegs {
  callGexBn: number | null;
  putGexBn: number | null;
}

const sumKnown = (values: readonly unknown[]): number | null => {
  const known = values.filter(isFiniteNumber);
  return known.length === 0 ? null : known.reduce((sum, value) => sum + value, 0);
};

export const sumLegGex = (rows: readonly GexStrikeRow[]): GexLegs => ({
  callGexBn: sumKnown(rows.map((row) => row.call_gamma_bn)),
  putGexBn: sumKnown(rows.map((row) => row.put_gamma_bn)),
});

/** In billions; smaller ones are written with three digits that count. */
const GEX_QUANT_FLOOR_BN = 0.001;

export function formatBnSignedOrDash(bn: number | null | undefined): string {
  if (!isFiniteNumber(bn)) return '—';
  const sign = bn > 0 ? '+' : '';
  const size = Math.abs(bn);
  if (size > 0 && size < GEX_QUANT_FLOOR_BN) {
    const decimals = Math.min(12, 2 - Math.floor(Math.log10(size)));
    return sign + bn.toFixed(decimals).replace(/\.?0+$/, '');
  }
  return sign + (bn === 0 ? 0 : bn).toLocaleString('en-US', { maximumFractionDigits: 3 });
}
