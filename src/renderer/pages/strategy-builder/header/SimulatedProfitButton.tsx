import { HistoryIcon } from 'lucide-react';
import { lazy, Suspense, useState } from 'react';
import { toast } from '@/components/toast/toast';
import { convertOrderItemsToInstruments } from '@/shared-core/instruments/instruments';
import type { SaveTradeSpec } from '@/strategy-core/records/order-items';
import { Button } from '@/ui/Button';

const SimulatedProfitDialog = lazy(() => import('../backtest/SimulatedProfitDialog'));

interface Props {
  disabled: boolean;
  /** The strategy as it is now. */
  getDialogData: () => SaveTradeSpec | undefined;
}

/** Tells what the strategy would have made over the last days. */
export function SimulatedProfitButton({ disabled, getDialogData }: Props) {
  const [simulated, setSimulated] = useState<SaveTradeSpec>();
  const open = () => {
    const strategyData = getDialogData();
    if (!strategyData) return;
    if (convertOrderItemsToInstruments(strategyData.strategy.items).length === 0) {
      toast.info('请先添加合约');
      return;
    }
    setSimulated(strategyData);
  };
  return (
    <>
      <Button variant="outline" size="xs" disabled={disabled} onClick={open}>
        <HistoryIcon />
        回测模拟
      </Button>
      {simulated && (
        <Suspense>
          <SimulatedProfitDialog strategyData={simulated} onClose={() => setSimulated(undefined)} />
        </Suspense>
      )}
    </>
  );
}
