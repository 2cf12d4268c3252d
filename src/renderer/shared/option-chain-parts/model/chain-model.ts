import type { OptionQuoteData } from '@/shared-core/quotes/quote-data';

/**
 * The quotes of one product and month. A model is never changed: every patch makes a new one, or gives the old one
 * back when nothing is different, so that whoever draws it can compare by identity.
 */
export interface OptionChainModel {
  /** By contract code, or by `makeQuoteLookupKey` for an option that came without one. */
  readonly quotesByCode: ReadonlyMap<string, OptionChainQuote>;
  /** By `makeStrikeSideKey`. */
  readonly codeByStrikeSide: ReadonlyMap<string, string>;
  /** By ascending strike. */
  readonly staticRows: readonly OptionChainStaticRow[];
  /** The real contract codes of all quotes. */
  readonly optionContractCodes: readonly string[];
  readonly maxOi: number;
  readonly underlyingQuote?: OptionChainUnderlyingQuote;
  /** The future's code at the trading front; empty when none is known. */
  readonly underlyingContractCode: string;
}

/** `ctn` is a fraction, volatilities are percent; a bid or ask of 0 means that nobody buys or sells. */
export interface OptionChainQuote extends Readonly<OptionQuoteData> {
  readonly preClose?: number;
  /** The open interest before the first live one. */
  readonly oiBeforeCtp?: number;
  readonly ctpOpenInterest?: number;
  readonly ctpPreOpenInterest?: number;
  readonly isFromExchange?: boolean;
}

export interface OptionChainUnderlyingQuote {
  readonly ask: number;
  readonly bid: number;
  /** The last price. */
  readonly value: number;
  readonly contract_code: string;
  readonly preClose?: number;
  readonly isFromExchange?: boolean;
}

/** A strike; a side without an option has an empty code. */
export interface OptionChainStaticRow {
  readonly strike: number;
  readonly callCode: string;
  readonly putCode: string;
}

/** Where the live model of a chain is read; listeners are called after each change. */
export interface OptionChainModelSource {
  readonly getSnapshot: () => OptionChainModel | null;
  readonly subscribe: (listener: () => void) => () => void;
}

export type OptionType = 'C' | 'P';

/** The strike as the service writes it. */
export const makeStrikeSideKey = (optionType: OptionType, strikeKey: string) => `${optionType}:${strikeKey}`;
export const makeQuoteLookupKey = (optionType: OptionType, strikeKey: string) =>
  `row:${makeStrikeSideKey(optionType, strikeKey)}`;

export const largestOpenInterest = (quotes: Iterable<OptionChainQuote>): number => {
  let largest = 0;
  for (const { oi } of quotes) if (Number.isFinite(oi) && oi > largest) largest = oi;
  return largest;
};

/** The model with some quotes in place of those under the same codes. */
export function withQuotes(
  model: OptionChainModel,
  replaced: ReadonlyMap<string, OptionChainQuote>,
): OptionChainModel {
  if (replaced.size === 0) return model;
  const quotesByCode = new Map(model.quotesByCode);
  let { maxOi } = model;
  let hasLargestFallen = false;
  for (const [code, quote] of replaced) {
    const before = quotesByCode.get(code)?.oi ?? 0;
    quotesByCode.set(code, quote);
    if (Number.isFinite(quote.oi) && quote.oi > maxOi) maxOi = quote.oi;
    else if (before === model.maxOi && quote.oi < before) hasLargestFallen = true;
  }
  if (hasLargestFallen) maxOi = largestOpenInterest(quotesByCode.values());
  return { ...model, quotesByCode, maxOi };
}
