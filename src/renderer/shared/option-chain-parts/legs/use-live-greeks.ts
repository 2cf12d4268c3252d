import { useMemo } from 'react';
import { resolveLegInstrumentId } from '@/strategy-core/legs/leg-selection';
import type { OptionLeg } from '@/strategy-core/legs/leg-types';
import type { GreeksSnapshot } from '../../order-tickets/figures/cash-greeks';
import type { OptionChainModelSource } from '../model/chain-model';
import { useChainValue } from '../model/use-chain-value';
import { greeksKey, readGreeksSnapshot } from './greeks-snapshot';

/** What the chain shows of the picked options; another object only when their greeks have changed. */
export function useLiveGreeks(
  source: OptionChainModelSource,
  optionLegs: readonly OptionLeg[],
): GreeksSnapshot | undefined {
  const codes = useMemo(() => optionLegs.map(resolveLegInstrumentId), [optionLegs]);
  const key = useChainValue(source, (chain) => (chain ? greeksKey(chain, codes) : ''));
  // biome-ignore lint/correctness/useExhaustiveDependencies: `key` tells that the greeks read here have changed
  return useMemo(() => {
    const chain = source.getSnapshot();
    return chain ? readGreeksSnapshot(chain, codes) : undefined;
  }, [source, codes, key]);
}
