import { useEffect, useLayoutEffect, useMemo, useReducer, useRef } from 'react';
import { findReplacementLimit } from '@/ctp-trading/orders/closable-lots';
import { hasLiveQuotes } from '@/ctp-trading/records/session-health';
import { getExchangeFromInstrument } from '@/ctp-trading/state/instrument-lookups';
import { useCtpTradingSessionView, useCtpTradingState } from '../../trading/provider/hooks';
import { useCtpMarketDataDemand } from '../../trading/quotes/quote-hooks';
import { useMarginPreview } from '../figures/use-margin-preview';
import { useTicketUnderlyings } from '../figures/use-ticket-underlyings';
import { showOrderNotice } from '../sending/order-notice';
import { findClosedPosition } from '../ticket/close-only';
import { countOpenedLots } from '../ticket/contended-ticket';
import { checkTicket } from '../ticket/ticket-checks';
import type { OrderTicketDraft } from '../ticket/ticket-draft';
import type { LegOrder } from '../ticket/ticket-orders';
import { createTicketReducer, openTicketState, type TicketState } from '../ticket/ticket-state';
import { opensPosition } from '../ticket/ticket-summary';
import type { TicketVolumeRules } from '../ticket/ticket-volume-limits';
import { usePriceSeeding } from './use-price-seeding';
import { useResolvePriceModePrice } from './use-ticket-market';
import { useTicketOriginal } from './use-ticket-original';

interface OrderConfirmDraftRequest {
  ownerId: string;
  ticket: OrderTicketDraft;
  isAmending: boolean;
  onDismiss: () => void;
  /** How long the margin waits for further changes; the usual time when absent. */
  marginQuietMs?: number;
}

const NO_ORDERS = [] as const;

/** The ticket as the user is editing it, with all that its panel shows. */
export function useOrderConfirmDraft(request: OrderConfirmDraftRequest) {
  const { ownerId, ticket, isAmending, onDismiss, marginQuietMs } = request;
  const instruments = useCtpTradingState((state) => state.instruments);
  const quotesAreLive = useCtpTradingState(hasLiveQuotes);
  const rules = useMemo<TicketVolumeRules>(
    () => ({ instruments, resolveExchangeId: (id) => getExchangeFromInstrument(id, instruments) }),
    [instruments],
  );
  const reducer = useMemo(() => createTicketReducer(rules), [rules]);
  const [state, dispatch] = useReducer(reducer, ticket, (given) => openTicketState(given, rules));
  const { draft, pricedLegIds, hasSeenOriginal } = state;
  useEffect(() => dispatch({ type: 'given', ticket }), [ticket]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: other limits may ask for another quantity
  useEffect(() => dispatch({ type: 'checked' }), [rules]);
  useTicketFeedback(state.feedback);

  const original = useTicketOriginal({ ticket: draft, hasSeenOriginal, dispatch, isAmending, onDismiss });
  const resolvePriceModePrice = useResolvePriceModePrice();
  usePriceSeeding(state, resolvePriceModePrice, dispatch, quotesAreLive);

  const initialPrice = original?.price ?? ticket.legs[0]?.price ?? 0;
  const held = useCtpTradingState(({ positions }) => findClosedPosition(draft, positions));
  const mostLots = useCtpTradingState((trading) => original && findReplacementLimit(original, trading));
  const { orders, ...check } = useMemo(
    () =>
      checkTicket(draft, {
        rules,
        hasLiveQuotes: quotesAreLive,
        pricedLegIds,
        initialPrice,
        original,
        mostLots,
        held,
      }),
    [draft, rules, quotesAreLive, pricedLegIds, initialPrice, original, mostLots, held],
  );
  // A ticket outlives an interruption: it waits for the session instead of being refused and gone.
  const refusal = useCtpTradingSessionView().gateTitle || check.refusal;
  const underlyings = useTicketUnderlyings(draft, instruments);
  const watched = [...draft.legs.map(({ instrumentId }) => instrumentId.trim()), ...underlyings.values()];
  useCtpMarketDataDemand(ownerId, watched.filter(Boolean), true);
  const opened = useCtpTradingState((trading) => countOpenedLots(draft, trading));
  const openings = useMemo(() => limitVolume(orders, opened), [orders, opened]);
  const takesMargin = opensPosition(draft, openings);
  const needsMargin = refusal === undefined && takesMargin;
  const margin = useMarginPreview(needsMargin ? openings : NO_ORDERS, underlyings, marginQuietMs);

  // What a key press or a click sends is what stands on the screen, not what an earlier drawing knew.
  const latest = useRef({ draft, orders, refusal });
  useLayoutEffect(() => {
    latest.current = { draft, orders, refusal };
  });
  return {
    draft,
    refusal,
    resolvePriceModePrice,
    latest,
    original,
    pricedLegIds,
    canSubmit: refusal === undefined && orders.length > 0,
    margin: takesMargin ? margin : undefined,
    onTicketChange: (next: OrderTicketDraft) => dispatch({ type: 'edited', draft: next }),
  };
}

/** What closes a position takes no margin. */
function limitVolume(orders: readonly LegOrder[], volume: number | undefined): readonly LegOrder[] {
  if (volume === undefined) return orders;
  if (volume === 0) return NO_ORDERS;
  return orders.map((order) => ({ ...order, input: { ...order.input, volume } }));
}

/** Equal texts share a notice, so that one which comes up again does not pile up. */
function useTicketFeedback(feedback: TicketState['feedback']): void {
  useEffect(() => {
    for (const description of feedback.warnings) {
      const id = `order-volume-warning:${description}`;
      showOrderNotice({ tone: 'normal', title: '委托数量已调整', description }, id);
    }
    for (const description of feedback.errors) {
      showOrderNotice({ tone: 'error', title: '下单失败', description }, `order-volume-error:${description}`);
    }
  }, [feedback]);
}
