import { Share2Icon } from 'lucide-react';
import { useState } from 'react';
import { Badge } from '@/components/Badge';
import { QueryStateBoundary } from '@/components/query-state/QueryStateBoundary';
import type { TradeRecord } from '@/http/trades/trades-contract';
import { formatTime, instantOf } from '@/shared-core/clock';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogTitle } from '@/ui/Dialog';
import { PortfolioProfitSections } from '../profit/PortfolioProfitSections';
import { TradeShareDialog } from './TradeShareDialog';
import { useTradeProfitSections } from './use-trade-profit-sections';

interface Props {
  trade: TradeRecord;
  onClose: () => void;
}

const longTime = (time: string) => formatTime(instantOf(time), 'YYYY-MM-DD HH:mm:ss');

/** What a saved trade has made since it was opened. */
export default function TradeProfitDialog({ trade, onClose }: Props) {
  const { sections, displayTimeRange } = useTradeProfitSections(trade);
  const [isSharing, setIsSharing] = useState(false);
  return (
    <Dialog open onOpenChange={(isOpen) => !isOpen && onClose()}>
      <DialogContent
        aria-describedby={undefined}
        className="flex h-[min(calc(var(--window-height)*0.88),840px)] max-w-[92%] flex-col gap-3"
      >
        <div className="flex flex-wrap items-center gap-x-4 gap-y-2 pr-8">
          <DialogTitle>{trade.name}</DialogTitle>
          <Button variant="outline" size="xs" disabled={!sections.data} onClick={() => setIsSharing(true)}>
            <Share2Icon />
            分享交易
          </Button>
          <section
            aria-label="时间信息"
            className="flex flex-wrap items-center gap-x-4 text-xs text-muted-foreground tabular-nums"
          >
            {trade.created && <span>创建时间：{longTime(trade.created)}</span>}
            {sections.data && <span>当前时间：{longTime(sections.data.effectiveSessionRange.endTime)}</span>}
            {trade.closedAt && <Badge>已平仓</Badge>}
          </section>
        </div>
        <div className="min-h-0 flex-1 overflow-y-auto">
          <QueryStateBoundary query={sections} failedTitle="加载分时数据失败，请稍后重试">
            {(data) => (
              <PortfolioProfitSections
                data={data}
                selectedTimeRange={displayTimeRange}
                syncId="trade-profit"
                showSummaryCards
              />
            )}
          </QueryStateBoundary>
        </div>
        {isSharing && (
          <TradeShareDialog trade={trade} sections={sections} onClose={() => setIsSharing(false)} />
        )}
      </DialogContent>
    </Dialog>
  );
}
