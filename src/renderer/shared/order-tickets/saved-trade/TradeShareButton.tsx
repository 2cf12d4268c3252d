import { Share2Icon } from 'lucide-react';
import { isTradeExpired } from '@/strategy-core/trades/saved-trades';
import { Button } from '@/ui/Button';
import type { ShareableTrade } from './shareable-trade';

interface Props {
  trade: ShareableTrade;
  onShareTrade?: ((trade: ShareableTrade) => void) | undefined;
}

/** Offers to share a trade as long as it runs. */
export function TradeShareButton({ trade, onShareTrade }: Props) {
  if (!onShareTrade || isTradeExpired(trade.expiration)) return null;
  return (
    <Button size="sm" onClick={() => onShareTrade(trade)}>
      <Share2Icon />
      分享
    </Button>
  );
}
