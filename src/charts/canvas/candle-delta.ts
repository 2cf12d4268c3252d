import type { Bar, PricedBar } from './contract';
import { hasPrices } from './store/bars';

const FIELDS = ['time', 'open', 'high', 'low', 'close', 'volume'] as const;
const isSame = (one: Bar, two: Bar) =>
  one === two || FIELDS.every((name) => (one as PricedBar)[name] === (two as PricedBar)[name]);

type CandleDelta =
  { kind: 'noop' | 'reset' } | { kind: 'patch'; live: Bar | undefined; appended: readonly Bar[] };

/** What a new list of the same bars differs in: nothing, the live bar and later ones, or more. */
export function compareCandles(previous: readonly Bar[], next: readonly Bar[]): CandleDelta {
  if (previous === next) return { kind: 'noop' };
  const liveIndex = previous.findLastIndex(hasPrices);
  const live = next[liveIndex];
  const canPatch =
    liveIndex >= 0 &&
    next.length >= previous.length &&
    live?.time === previous[liveIndex]!.time &&
    previous.every((bar, at) => at === liveIndex || isSame(bar, next[at]!));
  if (!canPatch) return { kind: 'reset' };
  const hasChanged = !isSame(previous[liveIndex]!, live);
  const appended = next.slice(previous.length);
  if (!hasChanged && appended.length === 0) return { kind: 'noop' };
  return { kind: 'patch', live: hasChanged ? live : undefined, appended };
}
