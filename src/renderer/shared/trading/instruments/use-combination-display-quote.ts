import { useCallback, useMemo, useSyncExternalStore } from 'react';
import { useCtpMarketDataBus } from '../provider/hooks';
import type { CombinationLegs } from './combination-legs';
import { readCombinationDisplayQuote } from './combination-quote';
import type { CombinationQuote } from './synthetic-quote';

const NOTHING = () => {};

/** The live quote of an instrument or combination: the same record until a tick changes it. */
export function useCombinationDisplayQuote(
  comboId: string,
  legs: CombinationLegs | undefined,
  productClass: string,
  enabled: boolean,
): CombinationQuote | undefined {
  const bus = useCtpMarketDataBus();
  // Legs are often read anew by each drawing; only their names matter.
  const legsKey = legs ? [legs.leg1InstrumentId, legs.leg2InstrumentId].join('&') : '';
  // biome-ignore lint/correctness/useExhaustiveDependencies: legsKey stands for the legs
  const knownLegs = useMemo(() => legs, [legsKey]);
  const watched = useMemo(() => {
    if (!enabled || comboId === '') return [];
    return knownLegs ? [comboId, knownLegs.leg1InstrumentId, knownLegs.leg2InstrumentId] : [comboId];
  }, [enabled, comboId, knownLegs]);

  const subscribe = useCallback(
    (listener: () => void) => (watched.length > 0 ? bus.subscribeUiBatch(watched, listener) : NOTHING),
    [bus, watched],
  );
  const read = useMemo(() => {
    let last: { readonly ticks: readonly unknown[]; readonly quote?: CombinationQuote } | undefined;
    return () => {
      const ticks = watched.map((id) => bus.getLatest(id));
      if (!last || ticks.some((tick, index) => tick !== last?.ticks[index])) {
        const quote =
          watched.length > 0 ? readCombinationDisplayQuote(bus, comboId, knownLegs, productClass) : undefined;
        last = { ticks, quote };
      }
      return last.quote;
    };
  }, [bus, watched, comboId, knownLegs, productClass]);
  return useSyncExternalStore(subscribe, read);
}
