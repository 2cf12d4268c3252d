import { useMemo } from 'react';
import { QueryStateBoundary } from '@/components/query-state/QueryStateBoundary';
import type { SaveTradeSpec } from '@/strategy-core/records/order-items';
import { createSimulatedTrade } from '@/strategy-core/trades/saved-trades';
import { Dialog, DialogContent, DialogTitle } from '@/ui/Dialog';
import { PortfolioProfitSections } from '../profit/PortfolioProfitSections';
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
    <Dialog open onOpenChange={(isOpen) => !isOpen && onClose()}>
      <DialogContent
        aria-describedby={undefined}
        className="flex h-[min(calc(var(--window-height)*0.9),840px)] max-w-[min(94%,1400px)] flex-col gap-3"
      >
        <div className="flex flex-wrap items-center gap-x-6 gap-y-2 pr-8">
          <DialogTitle>回测模拟</DialogTitle>
          <SimulatedProfitControls {...controls} />
        </div>
        <div className="min-h-0 flex-1 overflow-y-auto">
          <QueryStateBoundary query={sections} failedTitle="加载分时数据失败，请稍后重试">
            {(data) => (
              <PortfolioProfitSections
                data={data}
                selectedTimeRange={chartTimeRange}
                syncId="simulated-profit"
                showSummaryCards
              />
            )}
          </QueryStateBoundary>
        </div>
      </DialogContent>
    </Dialog>
  );
}
