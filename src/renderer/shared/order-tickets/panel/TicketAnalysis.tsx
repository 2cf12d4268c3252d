import { useMemo } from 'react';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { OptionStrategyAnalysisView } from '../../payoff/analysis/OptionStrategyAnalysisView';
import { useOrderTicketStrategySession } from '../../payoff/sessions/use-order-ticket-strategy-session';
import { useLiveMarketData } from '../../products/live-market/use-live-market-data';
import {
  buildAnalysisLegsFromOrderTicket,
  findPricedMonth,
  type TicketAnalysisContext,
} from '../figures/analysis-legs';
import type { OrderTicketDraft } from '../ticket/ticket-draft';

type TicketAnalysisProps = { ticket: OrderTicketDraft; context: TicketAnalysisContext };

/** What the strategy would be worth that this ticket sends now. The market is followed as long as it is shown. */
export default function TicketAnalysis({ ticket, context }: TicketAnalysisProps) {
  const { activeProfile, activeExpiration } = context;
  const legs = useMemo(() => buildAnalysisLegsFromOrderTicket({ ...context, ticket }), [ticket, context]);
  const months = [...legs.optionLegs, ...legs.underlyingLegs].flatMap(({ expiration }) => expiration || []);
  const market = useLiveMarketData({
    ownerId: `ticket-analysis:${ticket.id}`,
    profile: activeProfile,
    activeExpiration: findPricedMonth(legs) ?? activeExpiration,
    expirations: [activeExpiration, ...months],
  });
  const session = useOrderTicketStrategySession({
    scope: 'local',
    includeFullSeries: false,
    ...legs,
    activeProfile,
    activeExpiration,
    marketDataDto: market.dto,
    marketDataEpoch: market.epoch,
    spotDto: market.spotDto,
    spotEpoch: market.spotEpoch,
  });
  if (market.isError) return <LoadFailed title="期权链数据加载失败" onRetry={market.retry} />;
  if (!market.dto) return <Loading text="正在加载期权链数据..." />;
  return (
    <OptionStrategyAnalysisView
      activeExpiration={activeExpiration}
      activeProfile={activeProfile}
      marketDataDto={market.dto}
      session={session}
      domainUnderlyingPrice={market.domainPrice}
      overlayUnderlyingPrice={market.spotPrice}
    />
  );
}
