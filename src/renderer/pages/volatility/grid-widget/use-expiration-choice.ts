import { toast } from '@/components/toast/toast';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useWorkspaceOptionStrategy } from '../../../shared/order-tickets/chain-order/workspace-option-strategy';
import type { VolatilityShellContext } from '../widget/VolatilityShell';

type Chosen = Pick<VolatilityShellContext, 'activeProfile' | 'activeExpiration' | 'setProductSelection'>;

/** Turns the widget, and those linked to it, to another month of its product. */
export function useExpirationChoice(
  { activeProfile: profile, activeExpiration, setProductSelection }: Chosen,
  { config, onConfigChange }: Pick<WidgetBodyProps, 'config' | 'onConfigChange'>,
): (expiration: string) => void {
  const waiting = useWorkspaceOptionStrategy();
  return (expiration) => {
    if (!profile || expiration === activeExpiration) return;
    const { productUnd } = profile;
    if (waiting && (waiting.productUnd !== productUnd || waiting.expiration !== expiration)) {
      toast.warning('请先完成或取消当前委托', { description: '存在待确认合约时不能切换到其他到期月' });
      return;
    }
    setProductSelection(profile, expiration);
    onConfigChange({ ...config, productUnd, expiration });
  };
}
