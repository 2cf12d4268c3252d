/** The service writes some figures as texts. */
type Figure = number | string | null;

/** One option's quote and greeks in the market data object. Volatilities are in percent points. */
export interface OptionQuoteDto {
  /** ask */
  a?: Figure;
  /** bid */
  b?: Figure;
  /** last price */
  l?: Figure;
  /** change against the previous close, as a fraction */
  c?: Figure;
  /** theoretical price */
  t?: Figure;
  iv?: Figure;
  iv_bid?: Figure;
  iv_ask?: Figure;
  /** open interest */
  o?: Figure;
  /** previous close */
  p?: Figure;
  /** forward price of the underlying */
  f?: Figure;
  /** volume */
  v?: Figure;
  de?: Figure;
  ga?: Figure;
  th?: Figure;
  ve?: Figure;
  /** the exchange's contract code */
  cc?: string | null;
}

export interface StrikeDto {
  c?: OptionQuoteDto | null;
  p?: OptionQuoteDto | null;
}

export interface OptionSeriesDto {
  /** YYMMDD or YYYYMMDD */
  exp: string | number;
  /** by strike text */
  s: Readonly<Record<string, StrikeDto>>;
  /** time of the last update, ISO 8601 */
  ua?: string;
}

export interface UnderlyingDto {
  /** symbol */
  s?: string;
  /** last price */
  l?: Figure;
  /** the exchange's contract code */
  cc?: string | null;
  /** Ask and bid come only with live prices. */
  a?: Figure;
  b?: Figure;
}

/** The parts of the market data object that live values change. */
export interface LiveMarketDto {
  context: {
    i: {
      i: readonly UnderlyingDto[];
      c?: Readonly<Record<string, OptionSeriesDto | readonly OptionSeriesDto[]>>;
    };
  };
}

export function normalizeOptionChainContracts<T extends OptionSeriesDto>(
  contracts: T | readonly T[] | null | undefined,
): T[] {
  if (!contracts) return [];
  return Array.isArray(contracts) ? [...contracts] : [contracts as T];
}
