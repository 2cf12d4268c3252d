import type { RawExpiryRecord } from '@/http/volatility/volatility-contract';
import { formatNumber, isFiniteNumber, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { isRecord } from '@/shared-core/records';
import { readStrikePoint, type StrikeRecord } from './strike-open-interest';

/** A strike with its volatility, in percent, or its delta. */
export type SmilePoint = readonly [strike: number, value: number];

/** A month's options as the volatility views read them: lists and records decoded, figures as their shortest text. */
export interface VolatilityExpiryData {
  /** The strikes worth showing, from the lowest to the highest. */
  readonly display_strike?: readonly number[];
  readonly theovol_tday?: readonly SmilePoint[];
  readonly theovol_yday?: readonly SmilePoint[];
  readonly mktvol_tday_call_bid?: readonly SmilePoint[];
  readonly mktvol_tday_call_ask?: readonly SmilePoint[];
  readonly mktvol_tday_put_bid?: readonly SmilePoint[];
  readonly mktvol_tday_put_ask?: readonly SmilePoint[];
  readonly delta_tday_call?: readonly SmilePoint[];
  readonly delta_tday_put?: readonly SmilePoint[];
  readonly theo_vol?: readonly SmilePoint[];
  readonly strike_poi_c?: StrikeRecord;
  readonly strike_poi_p?: StrikeRecord;
  readonly strike_oid_c?: StrikeRecord;
  readonly strike_oid_p?: StrikeRecord;
  readonly forward_td?: string;
  readonly forward_yd?: string;
  readonly atmvol_tday?: string;
  readonly atmvol_yday?: string;
  readonly rho_tday?: string;
  readonly rho_yday?: string;
  readonly sum_oi_call?: string;
  readonly sum_oi_put?: string;
  readonly sum_poi_call?: string;
  readonly sum_poi_put?: string;
  readonly is_ready_fit?: string;
  readonly days_to_expiry?: string;
  readonly expiry?: string;
  readonly last_time?: string;
  readonly prior_date?: string;
}

/** By month, YYYYMM. */
export type VolatilityData = Readonly<Record<string, VolatilityExpiryData>>;

const JSON_ENCODED_FIELDS: ReadonlySet<string> = new Set([
  'display_strike',
  'delta_tday_call',
  'delta_tday_put',
  'mktvol_tday_call_bid',
  'mktvol_tday_call_ask',
  'mktvol_tday_put_bid',
  'mktvol_tday_put_ask',
  'theo_vol',
  'theovol_tday',
  'theovol_yday',
]);
const STRIKE_PREFIX = 'strike_';
const DECIMAL = /^\s*([+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?)?\s*$/i;

function parseJsonEncodedField(name: string, value: unknown): unknown {
  try {
    return JSON.parse(String(value));
  } catch {
    throw new Error(`Invalid volatility JSON field "${name}"`);
  }
}

/** They are rounded once, where they are shown: 12.61496 rounded twice would read 12.62 on some screens. */
const VOLATILITY_FIGURE = /^(atmvol|rho)_/;
const MOST_DECIMALS = 10;

/** Times and dates stay as they are. */
const parseScalarField = (name: string, value: unknown): unknown =>
  DECIMAL.test(String(value ?? ''))
    ? formatNumber(value, VOLATILITY_FIGURE.test(name) ? MOST_DECIMALS : undefined)
    : value;

/** 2500.0 and 2500 are one strike. */
const formatStrikePositionKeys = (record: object) =>
  Object.fromEntries(
    Object.entries(record)
      .filter(([strike]) => isFiniteNumber(Number(strike)) && strike.trim() !== '')
      .map(([strike, value]) => [formatNumber(strike), value]),
  );

/** Strikes, or figures by strike: one that is no number leaves the others. */
function readList(name: string, decoded: unknown): readonly (number | SmilePoint)[] {
  const entries = Array.isArray(decoded) ? decoded : [];
  const read: (entry: unknown) => number | SmilePoint | null =
    name === 'display_strike' ? toFiniteNumberOrNull : readStrikePoint;
  return entries.map(read).filter((entry) => entry !== null);
}

/** Throws on a field that is no JSON text where one is due. */
export function parseVolatilityExpiryData(expData: RawExpiryRecord): VolatilityExpiryData {
  const fields = Object.entries(expData)
    // What is not known is no 0: a month without its days has not expired.
    .filter(([, value]) => value !== null)
    .map(([name, value]) => {
      const isPerStrike = name.startsWith(STRIKE_PREFIX);
      if (!isPerStrike && !JSON_ENCODED_FIELDS.has(name)) return [name, parseScalarField(name, value)];
      const decoded = parseJsonEncodedField(name, value);
      if (!isPerStrike) return [name, readList(name, decoded)];
      return [name, isRecord(decoded) ? formatStrikePositionKeys(decoded) : {}];
    });
  return Object.fromEntries(fields);
}

export function parseVolatilityData(rawData: Readonly<Record<string, RawExpiryRecord>>): VolatilityData {
  return Object.fromEntries(
    Object.entries(rawData).map(([expiry, record]) => [expiry, parseVolatilityExpiryData(record)]),
  );
}

/** The months of a reply that can be read: one malformed field must not hide the others. */
export function readVolatilityData(
  rawData: Readonly<Record<string, RawExpiryRecord | null>> | null | undefined,
): VolatilityData {
  return Object.fromEntries(
    Object.entries(rawData ?? {}).flatMap(([expiry, record]) => {
      const parsed = record && readVolatilityExpiryData(record, expiry);
      return parsed ? [[expiry, parsed]] : [];
    }),
  );
}

export function readVolatilityExpiryData(
  record: RawExpiryRecord,
  expiry: string,
): VolatilityExpiryData | null {
  try {
    return parseVolatilityExpiryData(record);
  } catch (error) {
    console.warn(`Volatilities of ${expiry} left out:`, error);
    return null;
  }
}

/** In the order of the months. */
export const expiriesOf = <Data>(byExpiry: Readonly<Record<string, Data>>): [string, Data][] =>
  Object.entries(byExpiry).sort(([a], [b]) => (a < b ? -1 : Number(a > b)));

/** A forward or a volatility; the service leaves out what it does not know, which reads as 0. */
export const knownFigure = (value: unknown): number | null => toFiniteNumberOrNull(value) || null;
