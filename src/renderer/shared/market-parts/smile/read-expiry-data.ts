import { parseJsonWithNaN } from '@/http/client/parse-answer';
import type { RawExpiryRecord } from '@/http/volatility/volatility-contract';
import { formatNumber, isFiniteNumber, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { isRecord } from '@/shared-core/records';
import type { SmilePoint, VolatilityData, VolatilityExpiryData } from './expiry-data';
import { readStrikePoint } from './strike-open-interest';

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
    return parseJsonWithNaN(String(value));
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
