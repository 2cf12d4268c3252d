import type { ComponentProps } from 'react';
import { useChainOrder } from '../../order-tickets/chain-order/chain-orders';
import { OptionStrategyOrderTicket } from '../../order-tickets/chain-order/OptionStrategyOrderTicket';
import type { OptionChainModelSource } from '../model/chain-model';
import { useLiveGreeks } from './use-live-greeks';

interface Props extends Omit<ComponentProps<typeof OptionStrategyOrderTicket>, 'greeksSnapshot'> {
  source: OptionChainModelSource;
}

/** The ticket of the picked legs, with the greeks that the chain shows. */
export function LiveOptionStrategyOrderTicket({ source, ...props }: Props) {
  const { optionLegs } = useChainOrder(props.widgetId, props.profile.productUnd).order;
  const greeksSnapshot = useLiveGreeks(source, optionLegs);
  return <OptionStrategyOrderTicket {...props} {...(greeksSnapshot && { greeksSnapshot })} />;
}
