import { HistoryIcon } from 'lucide-react';
import { toast } from '@/components/toast/toast';
import { convertOrderItemsToInstruments } from '@/shared-core/instruments/instruments';
import type { SaveTradeSpec } from '@/strategy-core/records/order-items';
import { Button } from '@/ui/Button';

interface Props {
  /** The strategy as it is now; fails while there is none. */
  getDialogData: () => SaveTradeSpec;
}

/** Tells what the strategy would have made over the last days. */
export function SimulatedProfitButton({ getDialogData }: Props) {
  const open = () => {
    const strategyData = readStrategy(getDialogData);
    if (!strategyData) return;
    if (convertOrderItemsToInstruments(strategyData.strategy.items).length === 0) {
      toast.info('请先添加合约');
      return;
    }
    // The dialog opens here, with `strategyData`, until it is closed.
    toast.info('回测模拟还在开发中');
  };
  return (
    <Button variant="outline" size="xs" onClick={open}>
      <HistoryIcon />
      回测模拟
    </Button>
  );
}

function readStrategy(getDialogData: Props['getDialogData']): SaveTradeSpec | undefined {
  try {
    return getDialogData();
  } catch {
    return undefined;
  }
}
