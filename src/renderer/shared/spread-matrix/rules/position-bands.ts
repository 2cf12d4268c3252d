import type { CSSProperties } from 'react';
import type { CalendarSpreadRow } from '@/http/spreads/spreads-contract';

/** What every row tells of its place among the same days of earlier years. */
export type PositionedRow = Pick<CalendarSpreadRow, 'state' | 'percentile' | 'recent_percentile'>;

/** 0 to 100; null when there is too little history to tell. */
export const referencePercentile = (row: PositionedRow, recent: boolean): number | null =>
  row.state === 'ok' ? ((recent ? row.recent_percentile : row.percentile) ?? null) : null;

interface Band {
  /** The highest percentile in it. */
  upTo: number;
  word: string;
  shortWord: string;
  color: string;
  /** How much of the colour lies on a tile, in percent. */
  share: number;
  /** Where its word stands below a legend, in percent. */
  at: number;
}

const FALL = 'var(--zent-green)';
const RISE = 'var(--zent-red)';

/** From the lowest to the highest. */
const BANDS = {
  low: { upTo: 10, word: '历史低位', shortWord: '低位', color: FALL, share: 32, at: 0 },
  softLow: { upTo: 30, word: '历史偏低', shortWord: '偏低', color: FALL, share: 9, at: 20 },
  mid: {
    upTo: 69,
    word: '历史中间区间',
    shortWord: '中间',
    color: 'var(--muted-foreground)',
    share: 5,
    at: 50,
  },
  softHigh: { upTo: 89, word: '历史偏高', shortWord: '偏高', color: RISE, share: 9, at: 80 },
  high: {
    upTo: Number.POSITIVE_INFINITY,
    word: '历史高位',
    shortWord: '高位',
    color: RISE,
    share: 32,
    at: 100,
  },
} as const satisfies Record<string, Band>;

export type PositionBand = keyof typeof BANDS;
const bandOrder = Object.keys(BANDS) as PositionBand[];

/** Whole percentiles make it symmetric: 0–10, 11–30, 31–69, 70–89, 90–100. */
export const positionBand = (percentile: number): PositionBand =>
  bandOrder.find((band) => percentile <= BANDS[band].upTo) ?? 'high';

export function positionBandMeta(percentile: number) {
  const band = positionBand(percentile);
  const { word, shortWord } = BANDS[band];
  return { word, shortWord, mid: band === 'mid' };
}

export const heatLegendItems = bandOrder.map((band) => BANDS[band]);
export const heatLegendWords = heatLegendItems.map(({ word }) => word).join('、');

/** At the ends of what history has seen. */
export const isExtreme = (percentile: number | null): boolean =>
  percentile !== null && (percentile <= 10 || percentile >= 90);

export const countExtremes = (rows: readonly PositionedRow[], recent: boolean): number =>
  rows.filter((row) => isExtreme(referencePercentile(row, recent))).length;

/** "12组 · 3组历史两端" */
export const countText = (count: number | string, extremes: number): string =>
  `${count}组${extremes > 0 ? ` · ${extremes}组历史两端` : ''}`;

/** The ground of a tile, and the pure colour of its band in the variable that is named. */
export function percentileHeat(percentile: number | null, markerVariable?: `--${string}`): CSSProperties {
  const band = percentile === null ? undefined : BANDS[positionBand(percentile)];
  return {
    backgroundColor: band ? `color-mix(in srgb, ${band.color} ${band.share}%, var(--card))` : 'var(--muted)',
    ...(markerVariable && { [markerVariable]: band?.color ?? 'var(--border)' }),
  };
}

/** On the strongest grounds the pure colours could hardly be read. */
export const markerInk = (markerVariable: `--${string}`): string =>
  `color-mix(in srgb, var(${markerVariable}) 70%, var(--foreground))`;
export const MUTED_TILE_INK = 'color-mix(in srgb, var(--muted-foreground) 70%, var(--foreground))';

/** Which tiles stand out: all, those with a price, those at the ends of history, those with a place in it. */
export type Availability = 'all' | 'priced' | 'extreme' | 'position';

export function availabilityDimmed(
  availability: Availability,
  row: PositionedRow & { spread: number | null },
  recent: boolean,
): boolean {
  if (availability === 'all') return false;
  if (availability === 'priced') return row.spread === null;
  const percentile = referencePercentile(row, recent);
  return availability === 'extreme' ? !isExtreme(percentile) : percentile === null;
}

/** Why a spread has no place in history. */
export const historySampleStatus = ({ state }: Pick<PositionedRow, 'state'>, recent: boolean): string =>
  recent && state === 'ok' ? '近五年样本不足' : '历史样本不足';
