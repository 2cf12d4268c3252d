import { XIcon } from 'lucide-react';
import { type ReactNode, useLayoutEffect, useMemo, useRef } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { calculateOrderTicketCashGreeks, resolveLegGreeks } from '../figures/cash-greeks';
import { marginPreviewText } from '../figures/margin-preview';
import { removeOrderTicketLeg, updateOrderTicketLeg } from '../ticket/ticket-changes';
import type { OrderTicketDraft, TicketLeg, TicketTab } from '../ticket/ticket-draft';
import { formatSignedOrderTicketPrice, resolveNetLimitPrice } from '../ticket/ticket-prices';
import { sideLabel } from '../ticket/ticket-summary';
import { CashGreeksFacts } from './CashGreeksFacts';
import { ContendedLotsNotes } from './ContendedLotsNotes';
import { TicketConfirm } from './TicketConfirm';
import { ReadonlyValue, StrategyFact, TicketField } from './TicketField';
import { TicketLegRow } from './TicketLegRow';
import { TicketOptions } from './TicketOptions';
import { TicketPriceModes } from './TicketPriceModes';
import type { OrderTicketBodyProps } from './ticket-body-props';

interface Props extends OrderTicketBodyProps {
  contentMode?: TicketTab;
  analysisContent?: ReactNode;
  /** At the end of the header. */
  headerTrailing?: ReactNode;
}

/** What every ticket shows: its contracts, its terms, what it costs, and the button that names what will be sent. */
export function OrderTicketContent(props: Props) {
  const { ticket, loading, marginPreview, greeksSnapshot, onTicketChange } = props;
  const { contentMode = 'order', analysisContent, headerTrailing, headerProps, onCancel } = props;
  const isStrategy = ticket.mode === 'strategy';
  const changeLeg = useLegChanges(ticket, onTicketChange);
  const [leg] = ticket.legs;
  const canTakePrices = !isStrategy && ticket.capabilities.editLegPrice && ticket.showPriceModes !== false;
  const marginByLeg = new Map(marginPreview?.legs.map((preview) => [preview.legId, preview]));
  const { marginPreviewLoading } = props;
  const takesMargin = marginPreviewLoading !== undefined;
  const marginText = marginPreviewText({ loading: marginPreviewLoading ?? false, preview: marginPreview });
  return (
    <>
      <header
        {...headerProps}
        className={cn(
          'flex h-9 shrink-0 items-center gap-2 border-b border-line bg-muted pr-1.5 pl-3',
          headerProps.className,
        )}
      >
        <h2 className="min-w-0 flex-1 truncate text-sm font-semibold" title={ticket.subtitle}>
          {ticket.title}
        </h2>
        {headerTrailing}
        <Button size="icon-mini" variant="ghost" aria-label="关闭" disabled={loading} onClick={onCancel}>
          <XIcon />
        </Button>
      </header>
      {props.notice && (
        <p role="status" className="shrink-0 bg-warning-soft px-3 py-1.5 text-xs text-warning">
          {props.notice}
        </p>
      )}
      {contentMode === 'analysis' ? (
        <div className="min-h-0 flex-1 overflow-auto">{analysisContent}</div>
      ) : (
        <div className="grid min-h-0 flex-1 gap-3 overflow-y-auto p-3 text-xs">
          {ticket.legs.map((shown) => (
            <TicketLegRow
              key={shown.id}
              leg={shown}
              sideText={sideLabel(shown, ticket)}
              isStrategy={isStrategy}
              capabilities={ticket.capabilities}
              disabled={loading}
              greeks={shown.kind === 'option' ? resolveLegGreeks(shown, greeksSnapshot) : undefined}
              margin={marginByLeg.get(shown.id)}
              onChange={changeLeg.patch}
              onRemove={changeLeg.remove}
            />
          ))}
          {canTakePrices && leg && (
            <TicketPriceModes
              leg={leg}
              picked={ticket.priceMode}
              disabled={loading}
              onPick={(priceMode, price) =>
                onTicketChange({ ...updateOrderTicketLeg(ticket, leg.id, { price }), priceMode })
              }
            />
          )}
          <div className="grid gap-1.5 border-t border-line pt-3">
            <TicketOptions ticket={ticket} disabled={loading} onChange={onTicketChange} />
            {!isStrategy && takesMargin && (
              <TicketField label="预估保证金">
                <ReadonlyValue>{marginText}</ReadonlyValue>
              </TicketField>
            )}
          </div>
          <ContendedLotsNotes ticket={ticket} />
          {isStrategy && (
            <div className="grid grid-cols-3 gap-x-3 gap-y-2 border-t border-line pt-3">
              <CashGreeksFacts greeks={calculateOrderTicketCashGreeks(ticket, greeksSnapshot)} />
              <StrategyFact label="预估保证金">{marginText}</StrategyFact>
              {ticket.capabilities.showNetLimitPrice && (
                <StrategyFact label="净限价">
                  {formatSignedOrderTicketPrice(resolveNetLimitPrice(ticket), leg?.priceStep)}
                </StrategyFact>
              )}
            </div>
          )}
        </div>
      )}
      <TicketConfirm {...props} />
    </>
  );
}

/** The same two functions as long as the ticket is open, so that a row is drawn anew only for its own changes. */
function useLegChanges(ticket: OrderTicketDraft, onTicketChange: Props['onTicketChange']) {
  const latest = useRef({ ticket, onTicketChange });
  useLayoutEffect(() => {
    latest.current = { ticket, onTicketChange };
  });
  return useMemo(
    () => ({
      patch(legId: string, patch: Partial<TicketLeg>) {
        const changed = updateOrderTicketLeg(latest.current.ticket, legId, patch);
        // A typed price is the user's own.
        latest.current.onTicketChange('price' in patch ? { ...changed, priceMode: undefined } : changed);
      },
      remove(legId: string) {
        const rest = removeOrderTicketLeg(latest.current.ticket, legId);
        if (rest) latest.current.onTicketChange(rest);
      },
    }),
    [],
  );
}
