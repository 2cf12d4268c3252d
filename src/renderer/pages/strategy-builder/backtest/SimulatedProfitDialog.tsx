import { useMemo } from 'react';
import type { SaveTradeSpec } from '@/strategy-core/records/order-items';
import { createSimulatedTrade } from '@/strategy-core/trades/saved-trades';
import { DialogTitle } from '@/ui/Dialog';
import { ProfitDialog } from '../profit/ProfitDialog';
import { usePortfolioProfitSections } from '../profit/use-portfolio-profit-sections';
import { SimulatedProfitControls } from './SimulatedProfitControls';
import { useSimulatedRange } from './use-simulated-range';

interface Props {
  strategyData: SaveTradeSpec;
  onClose: () => void;
}

/** What the strategy would have made, had it been opened some days ago. */
export default function SimulatedProfitDialog({ strategyData, onClose }: Props) {
  const { window, chartTimeRange, controls } = useSimulatedRange();
  const trades = useMemo(
    () => [createSimulatedTrade(strategyData, window.startTime)],
    [strategyData, window],
  );
  const sections = usePortfolioProfitSections({ trades, sessionRange: window });
  return (
    <ProfitDialog
      sections={sections}
      selectedTimeRange={chartTimeRange}
      syncId="simulated-profit"
      onClose={onClose}
      header={
        <>
          <DialogTitle>回测模拟</DialogTitle>
          <SimulatedProfitControls {...controls} />
        </>
      }
    />
  );
}
