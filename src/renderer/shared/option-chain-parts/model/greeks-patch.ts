import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import type { OptionGreeksMessage } from '@/shared-core/quotes/live-merges';
import { isRecord } from '@/shared-core/records';
import { makeStrikeSideKey, type OptionChainModel, type OptionChainQuote, withQuotes } from './chain-model';

type Entry = Readonly<Record<string, unknown>>;

const GREEKS = {
  iv: 'iv',
  iv_bid: 'iv_bid',
  iv_ask: 'iv_ask',
  fwd: 'fwd',
  delta: 'delta',
  gamma: 'gamma',
  theta: 'theta',
  vega: 'vega',
} as const;

/** What the exchange knows better, as long as it sends its quotes. */
const PRICES = {
  ask: 'mask',
  bid: 'mbid',
  last: 'last',
  ctn: 'ctn',
  oi: 'openInterest',
  volume: 'volume',
} as const;

/** Takes a message's greeks over; a field that it leaves out keeps its value. */
export function patchOptionChainModelWithGreeks({
  greeks,
  model,
}: {
  greeks: OptionGreeksMessage;
  model: OptionChainModel;
}): OptionChainModel {
  if (!isRecord(greeks.optiongreeks)) return model;
  const replaced = new Map<string, OptionChainQuote>();
  for (const [key, entry] of Object.entries(greeks.optiongreeks)) {
    const [optionType, strikeKey] = key.split(':');
    if ((optionType !== 'C' && optionType !== 'P') || !strikeKey || !isRecord(entry)) continue;
    const named = codeOf(entry);
    const code = model.quotesByCode.has(named)
      ? named
      : model.codeByStrikeSide.get(makeStrikeSideKey(optionType, strikeKey));
    const quote = code === undefined ? undefined : model.quotesByCode.get(code);
    if (code === undefined || !quote) continue;
    const patched = patchOptionChainQuoteWithGreeks(quote, entry);
    if (patched !== quote) replaced.set(code, patched);
  }
  return withQuotes(model, replaced);
}

const codeOf = ({ contract_code }: Entry) => (typeof contract_code === 'string' ? contract_code.trim() : '');

function patchOptionChainQuoteWithGreeks(quote: OptionChainQuote, entry: Entry): OptionChainQuote {
  const taken: Partial<Record<keyof OptionChainQuote, number | string>> = {};
  const take = (fields: Readonly<Partial<Record<keyof OptionChainQuote, string>>>) => {
    for (const [field, source] of Object.entries(fields)) {
      const value = toFiniteNumberOrNull(entry[source]);
      const name = field as keyof OptionChainQuote;
      if (value !== null && value !== quote[name]) taken[name] = value;
    }
  };
  take(GREEKS);
  if (!quote.isFromExchange) take(PRICES);
  const code = codeOf(entry);
  if (code && code !== quote.contract_code) taken.contract_code = code;
  return Object.keys(taken).length > 0 ? ({ ...quote, ...taken } as OptionChainQuote) : quote;
}
