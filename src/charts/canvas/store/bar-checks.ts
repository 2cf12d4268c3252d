import { assertUnixTimestampMs } from '../checks';
import type { Bar } from '../contract';
import { hasPrices } from './bars';

const failOrder = () => {
  throw new RangeError('Candlestick data must be ordered by strictly increasing time');
};

/** `previous` is the time before it, which the bar itself may have when it replaces one. */
export function checkBar(bar: Bar, previous: number, mayEqual = false): void {
  assertUnixTimestampMs(bar.time, 'Candlestick time');
  if (mayEqual ? bar.time < previous : bar.time <= previous) failOrder();
  if (!hasPrices(bar)) return;
  const { open, high, low, close, volume } = bar;
  if (!(Number.isFinite(open) && Number.isFinite(high) && Number.isFinite(low) && Number.isFinite(close)))
    throw new TypeError('Candlestick values must be finite numbers');
  if (volume !== undefined && !(Number.isFinite(volume) && volume >= 0))
    throw new RangeError('Candlestick volume must be a finite non-negative number');
  if (high < open || high < close || high < low)
    throw new RangeError('Candlestick high must be greater than or equal to open, close and low');
  if (low > open || low > close)
    throw new RangeError('Candlestick low must be less than or equal to open, close and high');
}

type Place = {
  /** The times of the neighbours, where there are any. */
  after?: number | undefined;
  before?: number | undefined;
  /** Else only the place of the whole list counts. */
  isStrict: boolean;
};

export function checkSequence(bars: readonly Bar[], { after, before, isStrict }: Place): void {
  let last = after ?? Number.NEGATIVE_INFINITY;
  for (let index = 0; index < bars.length; index++) {
    const bar = bars[index];
    if (!bar) throw new TypeError(`Candlestick data is missing at index ${index}`);
    if (isStrict) checkBar(bar, last);
    last = bar.time;
  }
  if (bars.length > 0 && before !== undefined && last >= before) failOrder();
}
