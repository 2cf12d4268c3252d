import { useSyncExternalStore } from 'react';
import type { OptionChainModel, OptionChainModelSource } from './chain-model';

/** For the small element that shows the value: it renders when the value is another one, not with every tick. */
export function useChainValue<Value extends string | number | boolean | null | undefined>(
  source: OptionChainModelSource,
  select: (model: OptionChainModel | null) => Value,
): Value {
  return useSyncExternalStore(source.subscribe, () => select(source.getSnapshot()));
}
