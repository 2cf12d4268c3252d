import type { GexLiveStructure, GexStrikeRow } from '@/http/gamma/gamma-contract';
import { formatNumber, isFiniteNumber } from '@/shared-core/format/numbers';
import { GEX_YI_FLOOR, gexBnToYiYuan, isPerceptibleYi, positiveSpot } from '../records/gex-values';
import { pickExpiryBucket } from '../structure/live-structure';

export interface HeatmapColumn {
  code: string;
  dte: number;
  gammaShare: number;
  /** The largest size in sight; 0 without any. */
  windowPeakAbs: number;
}

/** The net exposure of each strike in each month, in 亿; null where a month hasn't got the strike. */
export interface StrikeExpiryHeatmapModel {
  columns: HeatmapColumn[];
  /** Rising. */
  strikes: number[];
  cells: (number | null)[][];
  peakAbs: number;
  maxNode: { row: number; col: number } | null;
  spot: number | null;
}

interface HeatmapLimits {
  maxColumns: number;
  /** So many strikes on each side of the price. */
  strikeHalfWindow: number;
  spotOverride: number | null;
}

const strikeNetYi = ({ call_gamma_bn: call, put_gamma_bn: put }: GexStrikeRow): number | null =>
  isFiniteNumber(call) && isFiniteNumber(put) ? gexBnToYiYuan(call + put) : null;

function netsOf(rows: readonly GexStrikeRow[]): Map<number, number> {
  const nets = new Map<number, number>();
  for (const row of rows) {
    const net = strikeNetYi(row);
    if (positiveSpot(row.k) !== null && net !== null) nets.set(row.k, net);
  }
  return nets;
}

function strikesNear(strikes: readonly number[], spot: number | null, half: number): number[] {
  if (spot === null || strikes.length === 0) return [...strikes];
  const distance = (index: number) => Math.abs(strikes[index]! - spot);
  let nearest = 0;
  strikes.forEach((_, index) => {
    if (distance(index) < distance(nearest)) nearest = index;
  });
  return strikes.slice(Math.max(0, nearest - half), nearest + half + 1);
}

/** The months with the largest share of the product's gamma, at the strikes around the price. */
export function buildStrikeExpiryHeatmap(
  live: GexLiveStructure,
  { maxColumns, strikeHalfWindow, spotOverride }: HeatmapLimits,
): StrikeExpiryHeatmapModel {
  const months = live.expiries
    .filter(({ code, has_gamma }) => has_gamma && pickExpiryBucket(live.strikes, code).length > 0)
    .sort((one, other) => other.gamma_share - one.gamma_share || one.dte - other.dte)
    .slice(0, maxColumns)
    .sort((one, other) => one.dte - other.dte || (one.code < other.code ? -1 : 1))
    .map((month) => ({ month, nets: netsOf(pickExpiryBucket(live.strikes, month.code)) }));

  const all = new Set(months.flatMap(({ nets }) => [...nets.keys()]));
  const spot = positiveSpot(spotOverride) ?? positiveSpot(live.spot);
  const strikes = strikesNear(
    [...all].sort((one, other) => one - other),
    spot,
    strikeHalfWindow,
  );
  const cells = strikes.map((strike) => months.map(({ nets }) => nets.get(strike) ?? null));

  let maxNode: StrikeExpiryHeatmapModel['maxNode'] = null;
  let peak = 0;
  cells.forEach((values, row) => {
    values.forEach((value, col) => {
      const size = Math.abs(value ?? 0);
      if (!isPerceptibleYi(size) || size <= peak) return;
      peak = size;
      maxNode = { row, col };
    });
  });
  const columns = months.map(({ month: { code, dte, gamma_share: gammaShare } }, col) => ({
    code,
    dte,
    gammaShare,
    windowPeakAbs: Math.max(0, ...cells.map((values) => Math.abs(values[col] ?? 0))),
  }));
  return { columns, strikes, cells, peakAbs: Math.max(peak, GEX_YI_FLOOR), maxNode, spot };
}

/**
 * After which of the table's rows the price stands, which begin with the highest strike: -1 above the first. None
 * without a price.
 */
export function spotLineAfterVisualIndex(strikes: readonly number[], spot: number | null): number | null {
  if (spot === null || strikes.length === 0) return null;
  return strikes.filter((strike) => strike > spot).length - 1;
}

export function shareLabel(share: number): string {
  const percent = share * 100;
  if (percent >= 10) return `${percent.toFixed(0)}%`;
  return percent > 0 ? `${percent.toFixed(1)}%` : '0%';
}

export const strikeLabel = (strike: number): string =>
  Number.isFinite(strike) ? formatNumber(strike, 2) : '—';

/** Of a cell's colour, in percent; none for a cell that has nothing to show. */
export const cellStrength = (value: number | null, peak: number): number | null =>
  value === null || !isPerceptibleYi(value)
    ? null
    : 12 + 70 * Math.sqrt(Math.min(1, Math.abs(value) / Math.max(peak, GEX_YI_FLOOR)));
