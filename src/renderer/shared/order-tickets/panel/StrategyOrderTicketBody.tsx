import { lazy, Suspense } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { ToggleGroup, ToggleGroupItem } from '@/ui/ToggleGroup';
import type { TicketTab } from '../ticket/ticket-draft';
import { OrderTicketContent } from './OrderTicketContent';
import type { OrderTicketBodyProps } from './ticket-body-props';

const TicketAnalysis = lazy(() => import('./TicketAnalysis'));

const TABS = [
  ['order', '策略下单'],
  ['analysis', '盈亏分析'],
] as const;

/** The body of a strategy's ticket: its order, and what it stands to gain or lose. */
export function StrategyOrderTicketBody(props: OrderTicketBodyProps) {
  const { ticket, analysisContext } = props;
  const tab = (analysisContext && ticket.tab) ?? 'order';
  return (
    <OrderTicketContent
      {...props}
      contentMode={tab}
      headerTrailing={
        <ToggleGroup
          type="single"
          aria-label="策略委托"
          value={tab}
          onValueChange={(next) => next && props.onTicketChange({ ...ticket, tab: next as TicketTab })}
          // The header is the handle by which the panel is dragged.
          onPointerDown={(event) => event.stopPropagation()}
        >
          {TABS.map(([value, label]) => (
            <ToggleGroupItem key={value} value={value} disabled={value === 'analysis' && !analysisContext}>
              {label}
            </ToggleGroupItem>
          ))}
        </ToggleGroup>
      }
      analysisContent={
        analysisContext && (
          <div className="h-104 p-3">
            <Suspense fallback={<Loading />}>
              <TicketAnalysis ticket={ticket} context={analysisContext} />
            </Suspense>
          </div>
        )
      }
    />
  );
}
