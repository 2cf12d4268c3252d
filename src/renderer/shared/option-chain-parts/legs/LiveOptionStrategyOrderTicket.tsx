import { type ComponentProps, useMemo } from 'react';
import { resolveLegInstrumentId } from '@/strategy-core/legs/leg-selection';
import { useChainOrder } from '../../order-tickets/chain-order/chain-orders';
import { OptionStrategyOrderTicket } from '../../order-tickets/chain-order/OptionStrategyOrderTicket';
import type { OptionChainModelSource } from '../model/chain-model';
import { useChainValue } from '../model/use-chain-value';
import { greeksKey, readGreeksSnapshot } from './greeks-snapshot';

interface Props extends Omit<ComponentProps<typeof OptionStrategyOrderTicket>, 'greeksSnapshot'> {
  source: OptionChainModelSource;
}

/** The ticket of the picked legs, with the greeks that the chain shows. */
export function LiveOptionStrategyOrderTicket({ source, ...props }: Props) {
  const { optionLegs } = useChainOrder(props.widgetId, props.profile.productUnd).order;
  const codes = useMemo(() => optionLegs.map(resolveLegInstrumentId), [optionLegs]);
  const key = useChainValue(source, (chain) => (chain ? greeksKey(chain, codes) : ''));
  // biome-ignore lint/correctness/useExhaustiveDependencies: `key` tells that the greeks read here have changed
  const greeksSnapshot = useMemo(() => {
    const chain = source.getSnapshot();
    return chain ? readGreeksSnapshot(chain, codes) : undefined;
  }, [source, codes, key]);
  return <OptionStrategyOrderTicket {...props} {...(greeksSnapshot && { greeksSnapshot })} />;
}
