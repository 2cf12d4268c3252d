import { formatNumber, isFiniteNumber, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { isValidCtpOpenInterest, isValidCtpPreOpenInterest } from '@/shared-core/quotes/quote-data';

/** The day's change (oid) and the open interest before it (poi) of puts and calls, in the order of drawing. */
export const STRIKE_OPEN_INTEREST_SERIES_NAMES = [
  'strike_oid_p',
  'strike_oid_c',
  'strike_poi_p',
  'strike_poi_c',
] as const;

export type StrikeOpenInterestName = (typeof STRIKE_OPEN_INTEREST_SERIES_NAMES)[number];

/** By strike, as the service writes it. */
export type StrikeRecord = Readonly<Record<string, unknown>>;
export type StrikeRecords = Readonly<Partial<Record<StrikeOpenInterestName, StrikeRecord | null>>>;
export type StrikePoint = [strike: number, value: number];
export type StrikeOpenInterestBars = Record<StrikeOpenInterestName, StrikePoint[]>;

export interface NormalizedOpenInterest {
  readonly bars: StrikeOpenInterestBars;
  readonly records: Record<StrikeOpenInterestName, Record<string, number>>;
}

interface OpenInterestQuote {
  readonly oi?: unknown;
  readonly oiBeforeCtp?: unknown;
  readonly ctpOpenInterest?: unknown;
  readonly ctpPreOpenInterest?: unknown;
}

interface OpenInterestRow {
  readonly strike: number;
  readonly call?: OpenInterestQuote | null;
  readonly put?: OpenInterestQuote | null;
}

/** Points of a drawn chart are pairs, or records that hold one. Null for what is neither. */
export function readStrikePoint(point: unknown): StrikePoint | null {
  const pair: unknown = Array.isArray(point) ? point : (point as { value?: unknown } | null)?.value;
  if (!Array.isArray(pair)) return null;
  const [strike, value] = [toFiniteNumberOrNull(pair[0]), toFiniteNumberOrNull(pair[1])];
  return strike === null || value === null ? null : [strike, value];
}

const forEachName = <Value>(read: (name: StrikeOpenInterestName) => Value) =>
  Object.fromEntries(STRIKE_OPEN_INTEREST_SERIES_NAMES.map((name) => [name, read(name)])) as Record<
    StrikeOpenInterestName,
    Value
  >;

export function readStrikeOpenInterestValue(
  record: StrikeRecord | null | undefined,
  strike: number,
): number | null {
  if (!record) return null;
  return toFiniteNumberOrNull(record[strike]) ?? toFiniteNumberOrNull(record[formatNumber(strike, 4)]);
}

export function buildStrikeOpenInterestBars(records: StrikeRecords): StrikeOpenInterestBars {
  return forEachName((name) =>
    Object.keys(records[name] ?? {})
      .map(Number)
      .filter(isFiniteNumber)
      .sort((a, b) => a - b)
      .map((strike) => [strike, readStrikeOpenInterestValue(records[name], strike) ?? 0]),
  );
}

/** Both figures come from the exchange, or both from the service: their counts differ. */
function selectStrikeOpenInterest(quote: OpenInterestQuote | null | undefined, yesterday: number | null) {
  if (!quote) return { current: null, previous: yesterday };
  const { ctpOpenInterest, ctpPreOpenInterest } = quote;
  if (isValidCtpOpenInterest(ctpOpenInterest) && isValidCtpPreOpenInterest(ctpPreOpenInterest)) {
    return { current: ctpOpenInterest, previous: ctpPreOpenInterest };
  }
  const own = quote.oiBeforeCtp === undefined ? quote.oi : quote.oiBeforeCtp;
  return { current: toFiniteNumberOrNull(own), previous: yesterday };
}

const finiteEntries = (record: StrikeRecord | null | undefined) =>
  Object.fromEntries(
    Object.entries(record ?? {}).flatMap(([strike, value]) => {
      const number = toFiniteNumberOrNull(value);
      return number === null ? [] : [[strike, number]];
    }),
  );

/** The open interest of a live chain against the day before. */
export function normalizeStrikeOpenInterestData(
  rows: readonly OpenInterestRow[],
  previousOpenInterest: Pick<StrikeRecords, 'strike_poi_c' | 'strike_poi_p'>,
): NormalizedOpenInterest {
  const bars = forEachName((): StrikePoint[] => []);
  const records: NormalizedOpenInterest['records'] = {
    strike_oid_p: {},
    strike_oid_c: {},
    strike_poi_p: finiteEntries(previousOpenInterest.strike_poi_p),
    strike_poi_c: finiteEntries(previousOpenInterest.strike_poi_c),
  };
  for (const { strike, call, put } of rows) {
    for (const [side, quote] of [['c', call] as const, ['p', put] as const]) {
      const before = records[`strike_poi_${side}`];
      const { current, previous } = selectStrikeOpenInterest(
        quote,
        readStrikeOpenInterestValue(before, strike),
      );
      const change = current === null || previous === null ? null : current - previous;
      bars[`strike_oid_${side}`].push([strike, change ?? 0]);
      records[`strike_oid_${side}`][strike] = change ?? 0;
      if (previous === null) continue;
      before[strike] = previous;
      if (change !== null) bars[`strike_poi_${side}`].push([strike, previous]);
    }
  }
  return { bars, records };
}

/** Series of several months in one chart carry their month behind an "@". */
export const seriesBaseName = (seriesName: string | null | undefined): string =>
  (seriesName ?? '').split('@', 1)[0] as string;

export function getStrikeOpenInterestSeriesBaseName(
  seriesName: string | null | undefined,
): StrikeOpenInterestName | null {
  const baseName = seriesBaseName(seriesName);
  return STRIKE_OPEN_INTEREST_SERIES_NAMES.find((name) => name === baseName) ?? null;
}

export const isStrikeOpenInterestSeriesName = (seriesName: string | null | undefined): boolean =>
  getStrikeOpenInterestSeriesBaseName(seriesName) !== null;
