import { isFiniteNumber, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { isTradableOptionQuotePrice } from '@/shared-core/quotes/quote-data';
import { isRecord } from '@/shared-core/records';
import type { OptionChainUnderlyingQuote } from './chain-model';

type Fields = Readonly<Record<string, unknown>>;

const fieldOf = (value: unknown, name: string) => (isRecord(value) ? value[name] : undefined);

/** The first instrument of a market data object is the month's underlying. */
function firstInstrument(dto: unknown): Fields | undefined {
  const instruments = fieldOf(fieldOf(fieldOf(dto, 'context'), 'i'), 'i');
  const first: unknown = Array.isArray(instruments) ? instruments[0] : undefined;
  return isRecord(first) ? first : undefined;
}

const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '');

export function readUnderlyingQuote(dto: unknown): OptionChainUnderlyingQuote | null {
  const first = firstInstrument(dto);
  if (!first || !isFiniteNumber(first.l)) return null;
  return {
    ask: isFiniteNumber(first.a) ? first.a : 0,
    bid: isFiniteNumber(first.b) ? first.b : 0,
    value: first.l,
    contract_code: textOf(first.s) || textOf(first.cc),
  };
}

/** A previous close above 0. */
export function toPreClose(value: unknown): number | undefined {
  const close = toFiniteNumberOrNull(value);
  return close !== null && close > 0 ? close : undefined;
}

export const readUnderlyingPreClose = (dto: unknown): number | undefined =>
  toPreClose(firstInstrument(dto)?.p);

/** The future's contract code as the service knows it. */
export const readUnderlyingContractCodeFromSnapshot = (dto: unknown): string =>
  textOf(firstInstrument(dto)?.cc);

/** The underlying as a model keeps it: under the code at which it trades, and none without a price. */
export function buildUnderlying(
  dto: unknown,
  ctpContractCode: string,
): { underlyingContractCode: string; underlyingQuote?: OptionChainUnderlyingQuote } {
  const known = ctpContractCode.trim() || readUnderlyingContractCodeFromSnapshot(dto);
  const quote = readUnderlyingQuote(dto);
  if (!quote || !isTradableOptionQuotePrice(quote.value)) return { underlyingContractCode: known };
  const contract_code = known || quote.contract_code;
  const preClose = readUnderlyingPreClose(dto);
  return {
    underlyingContractCode: contract_code,
    underlyingQuote: { ...quote, contract_code, ...(preClose !== undefined && { preClose }) },
  };
}
