import { hasLiveQuotes } from '@/ctp-trading/records/session-health';
import { cn } from '@/ui/cn';
import { useCtpTradingState } from '../../trading/provider/hooks';
import { useCtpMarketDataBatchValue } from '../../trading/quotes/quote-hooks';
import type { OrderTicketDraft } from '../ticket/ticket-draft';
import { describeUnmetLegs } from '../ticket/unmet-legs';

interface Props {
  ticket: OrderTicketDraft;
  refusal?: string | undefined;
}

/**
 * Why a ticket of several contracts can't be sent, or which of them would not trade now. Its room is always kept, so
 * that no button moves when prices do.
 */
export function StrategyWarning({ ticket: { legs }, refusal }: Props) {
  const isLive = useCtpTradingState(hasLiveQuotes);
  const unmet = useCtpMarketDataBatchValue(
    legs.map(({ instrumentId }) => instrumentId),
    (quotes) => describeUnmetLegs(legs, quotes),
  );
  return (
    <p
      role="status"
      className={cn('w-0 min-w-full text-2xs text-warning', legs.length > 2 ? 'min-h-8' : 'min-h-4')}
    >
      {refusal ?? (isLive ? unmet : undefined)}
    </p>
  );
}
