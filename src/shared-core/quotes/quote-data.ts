import { formatNumber, isFiniteNumber, toFiniteNumber } from '../format/numbers';
import { getTickPrecision, isDisplayablePrice } from '../format/prices';
import { toTextOrNull } from '../records';
import type { OptionQuoteDto } from './market-dto';

/** An option's quote as the chain draws it; what is missing is 0. */
export interface OptionQuoteData {
  ask: number;
  bid: number;
  last: number;
  ctn: number;
  theo: number;
  iv: number;
  iv_bid: number;
  iv_ask: number;
  oi: number;
  volume: number;
  delta: number;
  gamma: number;
  theta: number;
  vega: number;
  fwd: number;
  contract_code: string;
}

export function mapOptionQuoteDtoToQuoteData(
  quote: OptionQuoteDto | null | undefined,
): OptionQuoteData | null {
  if (!quote) return null;
  return {
    ask: toFiniteNumber(quote.a),
    bid: toFiniteNumber(quote.b),
    last: toFiniteNumber(quote.l),
    ctn: toFiniteNumber(quote.c),
    theo: toFiniteNumber(quote.t),
    iv: toFiniteNumber(quote.iv),
    iv_bid: toFiniteNumber(quote.iv_bid),
    iv_ask: toFiniteNumber(quote.iv_ask),
    oi: toFiniteNumber(quote.o),
    volume: toFiniteNumber(quote.v),
    delta: toFiniteNumber(quote.de),
    gamma: toFiniteNumber(quote.ga),
    theta: toFiniteNumber(quote.th),
    vega: toFiniteNumber(quote.ve),
    fwd: toFiniteNumber(quote.f),
    contract_code: toTextOrNull(quote.cc) ?? '',
  };
}

export const isTradableOptionQuotePrice = isDisplayablePrice;

/** Whether the trading front's figure is a count; its "no value" mark is the largest double. */
export function isValidCtpOpenInterest(value: unknown): value is number {
  return isFiniteNumber(value) && value >= 0 && value < Number.MAX_VALUE;
}

export const isValidCtpPreOpenInterest = isValidCtpOpenInterest;

export const OPTION_QUOTE_PRICE_KEYS: ReadonlySet<string> = new Set(['ask', 'bid', 'last', 'theo', 'fwd']);

interface ColumnFormat {
  precision: number;
  fixedDecimals?: number;
}

const WHOLE: ColumnFormat = { precision: 0 };
const TWO: ColumnFormat = { precision: 2, fixedDecimals: 2 };

export const OPTION_QUOTE_COLUMN_FORMATTER: Readonly<Record<string, ColumnFormat>> = {
  volume: WHOLE,
  oi: WHOLE,
  iv: TWO,
  iv_bid: TWO,
  iv_ask: TWO,
  delta: TWO,
  theta: TWO,
  vega: TWO,
  gamma: { precision: 4, fixedDecimals: 4 },
};

const OTHER_COLUMN: ColumnFormat = { precision: 4 };

export function formatOptionQuoteColumn(
  value: number,
  column: { key: string },
  pricePrecision?: number,
  minimumMove?: number,
): string {
  const { key } = column;
  if (Number.isNaN(value)) return '--';
  if (OPTION_QUOTE_PRICE_KEYS.has(key) && !isTradableOptionQuotePrice(value)) return '-';
  if (value === 0) return key === 'oi' ? '0' : '-';
  const hasPriceStep = pricePrecision !== undefined || minimumMove !== undefined;
  if ((key === 'bid' || key === 'ask') && hasPriceStep)
    return formatOnGrid(value, pricePrecision, minimumMove);
  const { precision, fixedDecimals } = OPTION_QUOTE_COLUMN_FORMATTER[key] ?? OTHER_COLUMN;
  return formatNumber(value, precision, fixedDecimals);
}

function formatOnGrid(price: number, precision = 0, minimumMove?: number): string {
  const decimals = Math.max(precision, getTickPrecision(minimumMove) ?? 0);
  return formatNumber(price, decimals, decimals);
}

export function formatUnderlyingQuotePrice(price: number, precision?: number, minimumMove?: number): string {
  return isDisplayablePrice(price) ? formatOnGrid(price, precision, minimumMove) : '-';
}
