import { isValidVol } from '@/shared-core/quotes/volatility';
import type { OptionChainModel, OptionChainQuote, OptionType } from '../model/chain-model';

export type PriceType = 'bid' | 'ask';

export interface SmileRow {
  readonly strike: number;
  readonly call: OptionChainQuote | null;
  readonly put: OptionChainQuote | null;
}

/** A triangle of the smile: what a click on it trades. */
export interface IvPoint {
  /** Beside its strike and its volatility, so that the four of one strike can be told apart. */
  readonly value: readonly [x: number, y: number];
  readonly strike: number;
  readonly optionType: OptionType;
  readonly priceType: PriceType;
  /** The contract's code; by it a triangle stays the same while others come and go. */
  readonly id: string;
}

export const IV_SERIES = [
  { name: 'Call IV Bid', optionType: 'C', priceType: 'bid' },
  { name: 'Call IV Ask', optionType: 'C', priceType: 'ask' },
  { name: 'Put IV Bid', optionType: 'P', priceType: 'bid' },
  { name: 'Put IV Ask', optionType: 'P', priceType: 'ask' },
] as const;

export const quoteOf = (row: SmileRow, optionType: OptionType) => (optionType === 'C' ? row.call : row.put);

export const volatilityAt = (quote: OptionChainQuote | null, priceType: PriceType) =>
  priceType === 'bid' ? quote?.iv_bid : quote?.iv_ask;

/** The rows of a chain with their present quotes, by ascending strike. */
export const smileRowsOf = ({ staticRows, quotesByCode }: OptionChainModel): SmileRow[] =>
  staticRows.map(({ strike, callCode, putCode }) => ({
    strike,
    call: quotesByCode.get(callCode) ?? null,
    put: quotesByCode.get(putCode) ?? null,
  }));

/** How far the triangles stand apart, in strikes and in volatility. */
function calculateIvPointOffsets(strikeRange: number, volatilityRange: number) {
  const sideways = strikeRange * 0.005;
  const upwards = volatilityRange * 0.02;
  return { C: sideways, P: -sideways, bid: -upwards, ask: upwards };
}

/** For a strike that stands alone; a fund's at 5.5 must not seem to be one at 5. */
const rangeOfOne = (strike: number) => Math.min(100, strike * 0.04);

/** The triangles of the four series, in the order of `IV_SERIES`. */
export function buildIvPoints(rows: readonly SmileRow[], strikeRange: number): IvPoint[][] {
  const volatilities = rows.flatMap((row) =>
    IV_SERIES.map(({ optionType, priceType }) => volatilityAt(quoteOf(row, optionType), priceType)),
  );
  const valid = volatilities.filter(isValidVol);
  const range = valid.length > 0 ? Math.max(...valid) - Math.min(...valid) : 10;
  const offsets = calculateIvPointOffsets(strikeRange || rangeOfOne(rows[0]?.strike ?? 0), range);
  return IV_SERIES.map(({ optionType, priceType }) =>
    rows.flatMap((row): IvPoint[] => {
      const quote = quoteOf(row, optionType);
      const volatility = volatilityAt(quote, priceType);
      if (!quote || !isValidVol(volatility)) return [];
      const { strike } = row;
      return [
        {
          value: [strike + offsets[optionType], volatility + offsets[priceType]],
          strike,
          optionType,
          priceType,
          id: quote.contract_code,
        },
      ];
    }),
  );
}
