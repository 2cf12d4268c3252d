import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import {
  isTradableOptionQuotePrice,
  isValidCtpOpenInterest,
  isValidCtpPreOpenInterest,
} from '@/shared-core/quotes/quote-data';
import {
  type OptionChainModel,
  type OptionChainQuote,
  type OptionChainUnderlyingQuote,
  withQuotes,
} from './chain-model';
import { toPreClose } from './underlying-quote';

export const isValidCtpPrice = isTradableOptionQuotePrice;
export const isValidCtpQuantity = (value: unknown): value is number => isFiniteNumber(value) && value >= 0;

/** A tick is the whole picture of the book: a side that it leaves empty has no order any more. */
const sideOf = (price: unknown) => (isValidCtpPrice(price) ? price : 0);

/** The change since the previous close, as a fraction. */
export function getOptionChangeRatio(last: unknown, previousClose: unknown): number | undefined {
  const preClose = toPreClose(previousClose);
  return isValidCtpPrice(last) && preClose !== undefined ? (last - preClose) / preClose : undefined;
}

/** Takes the exchange's quotes over, which from then on go before those of the service. */
export function patchOptionChainModelWithCtpMarketData(
  model: OptionChainModel,
  ticks: ReadonlyMap<string, MarketTick>,
): OptionChainModel {
  const replaced = new Map<string, OptionChainQuote>();
  for (const [code, tick] of ticks) {
    const quote = model.quotesByCode.get(code);
    if (!quote) continue;
    const patched = patchOptionQuoteWithCtpMarket(quote, tick);
    if (!isSameRecord(quote, patched)) replaced.set(code, patched);
  }
  const patched = withQuotes(model, replaced);
  const underlyingTick = ticks.get(model.underlyingContractCode);
  return underlyingTick ? withUnderlying(patched, takeUnderlyingTick(underlyingTick)) : patched;
}

function patchOptionQuoteWithCtpMarket(quote: OptionChainQuote, tick: MarketTick): OptionChainQuote {
  const { ctpOpenInterest: _, ...rest } = quote;
  const { lastPrice, volume, openInterest, preOpenInterest } = tick;
  return {
    ...rest,
    ask: sideOf(tick.askPrice1),
    bid: sideOf(tick.bidPrice1),
    ...(isValidCtpPrice(lastPrice) && {
      last: lastPrice,
      ctn: getOptionChangeRatio(lastPrice, quote.preClose) ?? quote.ctn,
    }),
    ...(isValidCtpQuantity(volume) && { volume }),
    ...(isValidCtpOpenInterest(openInterest) && {
      oiBeforeCtp: quote.oiBeforeCtp ?? quote.oi,
      oi: openInterest,
      ctpOpenInterest: openInterest,
    }),
    ...(isValidCtpPreOpenInterest(preOpenInterest) && { ctpPreOpenInterest: preOpenInterest }),
    isFromExchange: true,
  };
}

const takeUnderlyingTick =
  (tick: MarketTick) =>
  (quote: OptionChainUnderlyingQuote): OptionChainUnderlyingQuote => ({
    ...quote,
    ask: sideOf(tick.askPrice1),
    bid: sideOf(tick.bidPrice1),
    value: isValidCtpPrice(tick.lastPrice) ? tick.lastPrice : quote.value,
    contract_code: tick.instrumentId || quote.contract_code,
    isFromExchange: true,
  });

/** The underlying's price from the service, for as long as the exchange sends none. */
export function patchUnderlyingWithDataview(
  model: OptionChainModel,
  { value, bid, ask }: Readonly<Record<string, unknown>>,
): OptionChainModel {
  return withUnderlying(model, (quote) =>
    quote.isFromExchange || !isValidCtpPrice(value)
      ? quote
      : { ...quote, value, bid: sideOf(bid), ask: sideOf(ask) },
  );
}

/** For when the link to the exchange is down: the service's quotes count again. */
export function releaseFromExchange(model: OptionChainModel): OptionChainModel {
  const released = [...model.quotesByCode].filter(([, quote]) => quote.isFromExchange);
  const quotes = released.map(([code, quote]) => [code, { ...quote, isFromExchange: false }] as const);
  return withUnderlying(withQuotes(model, new Map(quotes)), (quote) =>
    quote.isFromExchange ? { ...quote, isFromExchange: false } : quote,
  );
}

function withUnderlying(
  model: OptionChainModel,
  change: (quote: OptionChainUnderlyingQuote) => OptionChainUnderlyingQuote,
): OptionChainModel {
  const { underlyingQuote } = model;
  const changed = underlyingQuote && change(underlyingQuote);
  if (!underlyingQuote || !changed || isSameRecord(underlyingQuote, changed)) return model;
  return { ...model, underlyingQuote: changed };
}

function isSameRecord<T extends object>(one: T, other: T): boolean {
  if (one === other) return true;
  const keys = new Set([...Object.keys(one), ...Object.keys(other)]) as Set<keyof T>;
  for (const key of keys) if (one[key] !== other[key]) return false;
  return true;
}
