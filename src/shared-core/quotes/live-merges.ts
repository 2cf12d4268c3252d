import { isRecord, toFigureOrNull } from '@/shared-core/records';
import { parseDateTime } from '../clock';
import { isDisplayablePrice } from '../format/prices';
import { parseExpiryToYyMm } from '../series/series-symbol';
import {
  type LiveMarketDto,
  normalizeOptionChainContracts,
  type OptionQuoteDto,
  type OptionSeriesDto,
  type StrikeDto,
  type UnderlyingDto,
} from './market-dto';

/**
 * Each merge returns a new object that shares every unchanged part with the old one, or the old object itself
 * when nothing changed: views compare by identity.
 */

type UnknownRecord = Readonly<Record<string, unknown>>;

const GREEKS_FIELDS = {
  a: 'mask',
  b: 'mbid',
  l: 'last',
  c: 'ctn',
  t: 'theo',
  iv: 'iv',
  iv_bid: 'iv_bid',
  iv_ask: 'iv_ask',
  o: 'openInterest',
  p: 'prev',
  f: 'fwd',
  v: 'volume',
  de: 'delta',
  ga: 'gamma',
  th: 'theta',
  ve: 'vega',
} as const satisfies Partial<Record<keyof OptionQuoteDto, string>>;

/** Only the fields that the entry really has, so that a merge never erases a known value. */
export function mapOptionGreeksMessageToQuoteDto(entry: UnknownRecord): OptionQuoteDto {
  const quote: OptionQuoteDto = {};
  for (const [field, source] of Object.entries(GREEKS_FIELDS)) {
    const value = toFigureOrNull(entry[source]);
    if (value !== null) quote[field as keyof typeof GREEKS_FIELDS] = value;
  }
  const code = entry.contract_code;
  return typeof code === 'string' && code !== '' ? { ...quote, cc: code } : quote;
}

export interface OptionGreeksMessage {
  /** "C:3000" → greeks */
  optiongreeks?: unknown;
  expiry_month?: unknown;
  /** YYYY-MM-DD HH:mm:ss, Shanghai time */
  last_update?: unknown;
}

const isKnown = ([, value]: [string, unknown]) => value !== null && !Number.isNaN(value);

/** A message may name only the options and figures that have changed: the rest stays as those before it said. */
export function addGreeks(
  before: OptionGreeksMessage | undefined,
  message: OptionGreeksMessage,
): OptionGreeksMessage {
  if (!isRecord(before?.optiongreeks) || !isRecord(message.optiongreeks)) return message;
  const options: Record<string, unknown> = { ...before.optiongreeks };
  for (const [key, entry] of Object.entries(message.optiongreeks)) {
    const known = options[key];
    if (isRecord(entry)) {
      options[key] = {
        ...(isRecord(known) && known),
        ...Object.fromEntries(Object.entries(entry).filter(isKnown)),
      };
    }
  }
  return { ...message, optiongreeks: options };
}

/** A future's chain is named by its month (M2609), in which its options need not end: many do in the one before. */
const monthOf = (key: string, { exp }: OptionSeriesDto, { length }: readonly OptionSeriesDto[]) =>
  (length === 1 && /[A-Z](\d{4})$/i.exec(key)?.[1]) || parseExpiryToYyMm(exp);

export function mergeOptionGreeksIntoMarketDto<T extends LiveMarketDto>(
  dto: T,
  message: OptionGreeksMessage,
  expiryMonth?: string,
): T {
  const { optiongreeks, expiry_month, last_update } = message;
  const chains = dto.context.i.c;
  if (!isRecord(optiongreeks) || Object.keys(optiongreeks).length === 0 || !chains) return dto;
  const month = parseExpiryToYyMm(expiry_month ? String(expiry_month) : expiryMonth);
  // Volatilities are worked out with the time that was left when these prices were made.
  const moment = parseDateTime(String(last_update));
  const time = Number.isFinite(moment) && { ua: new Date(moment).toISOString() };
  const merged = Object.entries(chains).map(([key, chain]) => [
    key,
    normalizeOptionChainContracts(chain as OptionSeriesDto | OptionSeriesDto[]).map((series, _, all) =>
      month && monthOf(key, series, all) !== month
        ? series
        : { ...series, ...time, s: mergeStrikes(series.s, optiongreeks) },
    ),
  ]);
  return withInstruments(dto, { c: Object.fromEntries(merged) });
}

function mergeStrikes(strikes: OptionSeriesDto['s'], greeks: UnknownRecord): OptionSeriesDto['s'] {
  const merged: Record<string, StrikeDto> = { ...strikes };
  for (const [key, entry] of Object.entries(greeks)) {
    const [right, strike] = key.split(':');
    if ((right !== 'C' && right !== 'P') || !strike || !isRecord(entry)) continue;
    const side = right === 'C' ? 'c' : 'p';
    const known = merged[strike] ?? { c: null, p: null };
    merged[strike] = { ...known, [side]: { ...known[side], ...mapOptionGreeksMessageToQuoteDto(entry) } };
  }
  return merged;
}

function withInstruments<T extends LiveMarketDto>(dto: T, change: Partial<LiveMarketDto['context']['i']>): T {
  return { ...dto, context: { ...dto.context, i: { ...dto.context.i, ...change } } };
}

/** `prices` by instrument id, in any case of letters. */
export function mergeLastPricesIntoMarketDto<T extends LiveMarketDto>(
  dto: T,
  prices: ReadonlyMap<string, number>,
): T {
  const underlyings = dto.context.i.i;
  if (prices.size === 0 || !Array.isArray(underlyings)) return dto;
  const byId = new Map(
    [...prices]
      .filter(([, price]) => isDisplayablePrice(price))
      .map(([id, price]) => [id.toUpperCase(), price]),
  );
  let hasChanged = false;
  const next = underlyings.map((underlying: UnderlyingDto) => {
    const price = byId.get(underlying.s?.toUpperCase() ?? '');
    if (price === undefined || price === underlying.l) return underlying;
    hasChanged = true;
    return { ...underlying, l: price };
  });
  return hasChanged ? withInstruments(dto, { i: next }) : dto;
}

export interface DataviewMessage {
  value?: unknown;
  ask?: unknown;
  bid?: unknown;
}

/** Live values of the first underlying. A price of 0 means that there is none yet. */
export function mergeDataviewIntoMarketDto<T extends LiveMarketDto>(
  dto: T,
  message: DataviewMessage | null | undefined,
): T {
  const underlyings = dto.context.i.i;
  const first = Array.isArray(underlyings) ? (underlyings[0] as unknown) : undefined;
  if (!message || !isRecord(first)) return dto;
  const { ask, bid, value } = message;
  const next: UnderlyingDto = {
    ...first,
    ...(typeof ask === 'number' && { a: ask }),
    ...(typeof bid === 'number' && { b: bid }),
    ...(isDisplayablePrice(value) && { l: value }),
  };
  return withInstruments(dto, { i: [next, ...underlyings.slice(1)] });
}
