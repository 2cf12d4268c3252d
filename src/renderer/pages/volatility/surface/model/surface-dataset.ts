/*
 * Gathers the normalized charts into the one dataset that the rest of the model reads.
 * Volatilities become rows by day, open interest becomes points and a lookup by strike and day,
 * and the extremes of both form the domain from which colours and mappings are derived. Rows,
 * strikes and days are sorted here because interpolation and the grid rely on ascending order.
 */
import type { NormalizedSurfaceChart, StrikeValue } from './surface-charts';
import { createSurfaceMappings, type SurfaceDomain, type SurfaceMappings } from './surface-mappings';
import { getColorVolDomain, type SurfaceColorDomain } from './vol-colors';

type OptionSide = 'put' | 'call';

/** The open interest of one side at a strike, in lots. */
export interface SurfaceOiPoint extends StrikeValue {
  readonly daysToExpiry: number;
  readonly side: OptionSide;
}

interface OpenInterestSnapshot {
  readonly putOi: number;
  readonly callOi: number;
}

/** The smile of an expiry: strikes ascending, with a volatility each. */
export interface SurfaceRow {
  readonly days: number;
  readonly strikes: readonly number[];
  readonly vols: readonly number[];
}

export interface SurfaceDataset {
  readonly surfacePoints: readonly { strike: number; daysToExpiry: number; vol: number }[];
  readonly oiPoints: readonly SurfaceOiPoint[];
  /** By days, ascending. */
  readonly rows: readonly SurfaceRow[];
  /** The strikes of all rows, ascending. */
  readonly strikes: readonly number[];
  readonly days: readonly number[];
  readonly domain: SurfaceDomain;
  readonly colorDomain: SurfaceColorDomain;
  readonly mappings: SurfaceMappings;
  /** See `getOiPointKey`. */
  readonly oiLookup: ReadonlyMap<string, OpenInterestSnapshot>;
}

/**
 * Shared by all misses, so it must not be changed in place; `sumUp` stores a new object each time.
 */
const EMPTY_OI_SNAPSHOT: OpenInterestSnapshot = { putOi: 0, callOi: 0 };

/**
 * Strike 100 on day 10 gives "100|10". Only exact figures match, so a strike between two of the
 * market finds nothing.
 */
const getOiPointKey = (strike: number, days: number) => `${strike}|${days}`;

/**
 * Undefined tells that no open interest is recorded here, where `getOpenInterestSnapshot` answers
 * with zeros.
 */
export const findOpenInterestSnapshot = ({ oiLookup }: SurfaceDataset, strike: number, days: number) =>
  oiLookup.get(getOiPointKey(strike, days));

export const getOpenInterestSnapshot = (dataset: SurfaceDataset, strike: number, days: number) =>
  findOpenInterestSnapshot(dataset, strike, days) ?? EMPTY_OI_SNAPSHOT;

const oiPointsOf = ({
  daysToExpiry,
  putOiPoints,
  callOiPoints,
}: NormalizedSurfaceChart): SurfaceOiPoint[] => [
  ...putOiPoints.map((point) => ({ ...point, daysToExpiry, side: 'put' as const })),
  ...callOiPoints.map((point) => ({ ...point, daysToExpiry, side: 'call' as const })),
];

/**
 * Points with the same strike, day and side add up: puts of 30 and 5 lots at strike 100 on day 10
 * give 35.
 */
function sumUp(oiPoints: readonly SurfaceOiPoint[]): Map<string, OpenInterestSnapshot> {
  const lookup = new Map<string, OpenInterestSnapshot>();
  for (const { strike, daysToExpiry, side, value } of oiPoints) {
    const key = getOiPointKey(strike, daysToExpiry);
    const { putOi, callOi } = lookup.get(key) ?? EMPTY_OI_SNAPSHOT;
    lookup.set(key, side === 'put' ? { putOi: putOi + value, callOi } : { putOi, callOi: callOi + value });
  }
  return lookup;
}

/** Expiries on the same day make one row; the later chart's volatility holds. */
function toRows(surfacePoints: SurfaceDataset['surfacePoints']): SurfaceRow[] {
  // Keying by day and then by strike keeps each strike once per row. A repeated strike would make
  // interpolation divide by a distance of zero.
  const smiles = new Map<number, Map<number, number>>();
  for (const { strike, daysToExpiry, vol } of surfacePoints) {
    const smile = smiles.get(daysToExpiry) ?? new Map<number, number>();
    smiles.set(daysToExpiry, smile.set(strike, vol));
  }
  const rows = [...smiles].map(([days, byStrike]) => {
    const strikes = [...byStrike.keys()].sort((a, b) => a - b);
    return { days, strikes, vols: strikes.map((strike) => byStrike.get(strike)!) };
  });
  return rows.sort((a, b) => a.days - b.days);
}

/**
 * Starting from the first value, or 0 without any, keeps Infinity out of the domain when there are
 * no charts.
 */
const smallest = (values: readonly number[]) =>
  values.reduce((least, value) => Math.min(least, value), values[0] ?? 0);
const largest = (values: readonly number[]) =>
  values.reduce((most, value) => Math.max(most, value), values[0] ?? 0);

export function buildSurfaceDataset(charts: readonly NormalizedSurfaceChart[]): SurfaceDataset {
  const surfacePoints = charts.flatMap(({ daysToExpiry, volPoints }) =>
    volPoints.map(({ strike, value }) => ({ strike, daysToExpiry, vol: value })),
  );
  const oiPoints = charts.flatMap(oiPointsOf);
  const rows = toRows(surfacePoints);
  const strikes = [...new Set(surfacePoints.map(({ strike }) => strike))].sort((a, b) => a - b);
  // Only days with a volatility count. A chart with open interest alone adds no day and no strike,
  // yet its points still enter `oiPoints` and `maxOi`.
  const days = rows.map((row) => row.days);
  const vols = surfacePoints.map(({ vol }) => vol);
  const domain: SurfaceDomain = {
    minStrike: strikes[0] ?? 0,
    maxStrike: strikes.at(-1) ?? 0,
    minDays: days[0] ?? 0,
    maxDays: days.at(-1) ?? 0,
    minVol: smallest(vols),
    maxVol: largest(vols),
    maxOi: largest(oiPoints.map(({ value }) => value)),
  };
  return {
    surfacePoints,
    oiPoints,
    rows,
    strikes,
    days,
    domain,
    colorDomain: getColorVolDomain(vols, domain.minVol, domain.maxVol),
    mappings: createSurfaceMappings(domain),
    oiLookup: sumUp(oiPoints),
  };
}
