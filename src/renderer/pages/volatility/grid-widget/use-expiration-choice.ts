import { toast } from '@/components/toast/toast';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useWaitingLegs } from '../../../shared/order-tickets/chain-order/chain-orders';
import type { VolatilityShellContext } from '../widget/VolatilityShell';

type Chosen = Pick<VolatilityShellContext, 'activeProfile' | 'activeExpiration' | 'setProductSelection'>;

/** Turns the widget, and those linked to it, to another month of its product. */
export function useExpirationChoice(
  { activeProfile: profile, activeExpiration, setProductSelection }: Chosen,
  {
    config,
    onConfigChange,
    instrumentLink,
  }: Pick<WidgetBodyProps, 'config' | 'onConfigChange' | 'instrumentLink'>,
): (expiration: string) => void {
  const waiting = useWaitingLegs();
  return (expiration) => {
    if (!profile || expiration === activeExpiration) return;
    const { productUnd } = profile;
    const isOfWaiting = waiting.some((leg) => leg.productUnd === productUnd && leg.expiration === expiration);
    if (instrumentLink.enabled && waiting.length > 0 && !isOfWaiting) {
      toast.warning('请先完成或取消当前委托', { description: '存在待确认合约时不能切换到其他到期月' });
      return;
    }
    setProductSelection(profile, expiration);
    onConfigChange({ ...config, productUnd, expiration });
  };
}
