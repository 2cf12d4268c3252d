import type { TradeRecord } from '@/http/trades/trades-contract';
import { TradeShareDialog } from './TradeShareDialog';
import { useTradeProfitSections } from './use-trade-profit-sections';

/** Shares a trade that has just been saved. */
export default function SavedTradeShare({ trade, onClose }: { trade: TradeRecord; onClose: () => void }) {
  const { sections } = useTradeProfitSections(trade);
  return (
    <TradeShareDialog
      trade={trade}
      sections={sections}
      description="交易已保存，预览并分享给好友"
      onClose={onClose}
    />
  );
}
