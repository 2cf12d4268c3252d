import { STEPS_PER_MINUTE } from '../calendar/sessions';
import { uniformAt } from '../random-stream';
import { type ContractDay, lotsOfMinute } from './contract-day';

/** What has happened within a minute up to one of its steps. Prices are whole ticks. */
export interface MinuteProgress {
  open: number;
  high: number;
  low: number;
  /** The last price. */
  close: number;
  /** Lots since the minute began. */
  lots: number;
}

/** Even in the busiest market some steps pass without a trade. */
const MOST_TRADES = 100;

const tradeCount = (lots: number) => Math.min(lots, MOST_TRADES);

/** How many trades have been made by the end of a step: they are spread over the minute, each at a random moment. */
function tradesUpTo(hash: number, step: number, count: number): number {
  const position = ((step + 1) * count) / STEPS_PER_MINUTE;
  const begun = Math.floor(position);
  return uniformAt(hash, 1000 + begun) < position - begun ? begun + 1 : begun;
}

/** Lots of the first trades of a minute: most are small, a few make up the bulk. */
function lotsOfTrades(hash: number, lots: number, count: number, done: number): number {
  let [part, all] = [0, 0];
  for (let trade = 0; trade < count; trade++) {
    all += 0.02 + uniformAt(hash, 2000 + trade) ** 6;
    if (trade === done - 1) part = all;
  }
  return done + Math.floor(((lots - count) * part) / all);
}

/**
 * The price of the n-th trade: from the open over both extremes to the close, so that a minute watched live ends
 * as the very bar that history shows.
 */
function priceOfTrade(day: ContractDay, minute: number, hash: number, trade: number, count: number): number {
  const [open, high, low, close] = [
    day.open[minute]!,
    day.high[minute]!,
    day.low[minute]!,
    day.close[minute]!,
  ];
  if (trade === 0) return open;
  if (trade === count - 1) return close;
  const isLowFirst = close >= open === uniformAt(hash, 0) < 0.75;
  const middle = count - 2;
  const first = 1 + Math.floor(uniformAt(hash, 1) * 0.6 * (middle - 1));
  const second = first + 1 + Math.floor(uniformAt(hash, 2) * (middle - first - 0.001));
  const [one, two] = isLowFirst ? [low, high] : [high, low];
  if (trade === first) return one;
  if (trade === second) return two;
  const [from, to, start, end] =
    trade < first
      ? [0, first, open, one]
      : trade < second
        ? [first, second, one, two]
        : [second, count - 1, two, close];
  const straight = start + ((end - start) * (trade - from)) / (to - from);
  const wobble = (uniformAt(hash, 10 + trade) - 0.5) * Math.min(3, 1 + (high - low) / 3);
  return Math.min(high, Math.max(low, Math.round(straight + wobble)));
}

export function progressOfMinute(
  day: ContractDay,
  minute: number,
  hash: number,
  step: number,
): MinuteProgress {
  const lots = lotsOfMinute(day, minute);
  const count = tradeCount(lots);
  const done = tradesUpTo(hash, step, count);
  const before = minute === 0 ? day.total.previousClose : day.close[minute - 1]!;
  if (done === 0) return { open: before, high: before, low: before, close: before, lots: 0 };
  if (done === count) {
    return {
      open: day.open[minute]!,
      high: day.high[minute]!,
      low: day.low[minute]!,
      close: day.close[minute]!,
      lots,
    };
  }
  const open = priceOfTrade(day, minute, hash, 0, count);
  const progress = { open, high: open, low: open, close: open, lots: lotsOfTrades(hash, lots, count, done) };
  for (let trade = 1; trade < done; trade++) {
    const price = priceOfTrade(day, minute, hash, trade, count);
    progress.high = Math.max(progress.high, price);
    progress.low = Math.min(progress.low, price);
    progress.close = price;
  }
  return progress;
}

/** The best bid after a step, with the ask that far above it: both stay until a trade is made beyond them. */
export function bestBid(
  day: ContractDay,
  minute: number,
  hash: number,
  step: number,
  spread: number,
): number {
  const count = tradeCount(lotsOfMinute(day, minute));
  const done = tradesUpTo(hash, step, count);
  const before = minute === 0 ? day.total.previousClose : day.close[minute - 1]!;
  let bid = uniformAt(hash, 3) < 0.5 ? before : before - spread;
  for (let trade = 0; trade < done; trade++) {
    const price = priceOfTrade(day, minute, hash, trade, count);
    if (price < bid) bid = price;
    else if (price > bid + spread) bid = price - spread;
  }
  return bid;
}
