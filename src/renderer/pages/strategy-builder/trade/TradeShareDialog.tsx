import { useEffect, useEffectEvent } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { QueryStateBoundary } from '@/components/query-state/QueryStateBoundary';
import { toast } from '@/components/toast/toast';
import type { TradeRecord } from '@/http/trades/trades-contract';
import { parseInstrument } from '@/shared-core/instruments/instruments';
import { getTradeItems } from '@/strategy-core/trades/trade-types';
import { ShareCardFit } from '../../../shared/market-parts/share/ShareCardFit';
import { ShareDialog } from '../../../shared/market-parts/share/ShareDialog';
import { ShareUrlBar } from '../../../shared/market-parts/share/ShareUrlBar';
import {
  type ShareOutcome,
  trackShareLinkCopied,
  trackSharePanelOpened,
} from '../../../shared/market-parts/share/track-share';
import { useContentShareUrl } from '../../../shared/market-parts/share/use-content-share-url';
import type { usePortfolioProfitSections } from '../profit/use-portfolio-profit-sections';
import { TradeShareCard } from './TradeShareCard';

interface Props {
  trade: TradeRecord;
  sections: ReturnType<typeof usePortfolioProfitSections>;
  description?: string;
  onClose: () => void;
}

/** Previews a saved trade as it is shared, with its public link. */
export function TradeShareDialog({
  trade,
  sections,
  description = '预览交易分享图并复制链接',
  onClose,
}: Props) {
  const { url, ready } = useContentShareUrl(`/trade?tradeId=${encodeURIComponent(trade.code)}`);
  const items = getTradeItems(trade);
  const facts = {
    share_kind: 'trade',
    source: 'trade_share_preview',
    path: '/trade',
    leg_count: items.length,
    product_und: items[0] && parseInstrument(items[0])?.productUnd,
    has_share_invite: url.includes('shareInvite='),
  } as const;
  const noteOpening = useEffectEvent(() => trackSharePanelOpened(facts));
  useEffect(() => noteOpening(), []);

  const tellCopied = ({ outcome }: { outcome: ShareOutcome }) => {
    if (outcome === 'success') toast('链接已复制');
    else toast.error('复制失败');
    trackShareLinkCopied({ ...facts, outcome });
  };
  return (
    <ShareDialog
      open
      onOpenChange={(isOpen) => !isOpen && onClose()}
      title="分享交易"
      description={description}
    >
      <ShareCardFit>
        <div className="light rounded-md bg-card text-foreground">
          <QueryStateBoundary
            query={sections}
            isEmpty={({ positionRows }) => positionRows.every(({ profit }) => profit === null)}
            emptyFallback={<EmptyDataState variant="compact" title="暂无可分享的交易数据" />}
            className="min-h-40"
          >
            {(data) => <TradeShareCard trade={trade} data={data} shareUrl={url} />}
          </QueryStateBoundary>
        </div>
      </ShareCardFit>
      <ShareUrlBar url={url} disabled={!ready} onCopied={tellCopied} />
    </ShareDialog>
  );
}
