import { Share2Icon } from 'lucide-react';
import { useState } from 'react';
import { Badge } from '@/components/Badge';
import { ShinyButton } from '@/components/decorative/ShinyButton';
import type { TradeRecord } from '@/http/trades/trades-contract';
import { formatTime, instantOf } from '@/shared-core/clock';
import { DialogTitle } from '@/ui/Dialog';
import { ProfitDialog } from '../profit/ProfitDialog';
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
  const header = (
    <>
      <DialogTitle>{trade.name}</DialogTitle>
      <ShinyButton disabled={!sections.data} className="h-7 px-3 text-xs" onClick={() => setIsSharing(true)}>
        <Share2Icon aria-hidden="true" className="size-3.5" />
        分享交易
      </ShinyButton>
      <section
        aria-label="时间信息"
        className="flex flex-wrap items-center gap-x-4 text-xs text-muted-foreground tabular-nums"
      >
        {trade.created && <span>创建时间：{longTime(trade.created)}</span>}
        {sections.data && <span>当前时间：{longTime(sections.data.effectiveSessionRange.endTime)}</span>}
        {trade.closedAt && <Badge>已平仓</Badge>}
      </section>
    </>
  );
  return (
    <ProfitDialog
      sections={sections}
      selectedTimeRange={displayTimeRange}
      syncId="trade-profit"
      header={header}
      onClose={onClose}
    >
      {isSharing && (
        <TradeShareDialog trade={trade} sections={sections} onClose={() => setIsSharing(false)} />
      )}
    </ProfitDialog>
  );
}
