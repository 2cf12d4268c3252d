/*
 * Turns a click on the ladder into an order. Each one passes the trading gate, the check for an
 * ended contract and the volume limits, and then either opens the ticket or goes straight out
 * through placeDirect. Direct orders with an automatic offset carry an id from CloseIntents, which
 * is settled only once the outcome is known, so that a repeat after an unclear answer goes out
 * under the same name.
 */
import { useMemo, useState } from 'react';
import { hasContractEnded, UNLISTED_CONTRACT } from '@/ctp-trading/orders/unlisted-contract';
import { hasLiveQuotes } from '@/ctp-trading/records/session-health';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { showOrderNotice } from '../../shared/order-tickets/sending/order-notice';
import { passTradingGate } from '../../shared/order-tickets/sending/trading-gate';
import { isAutoOffset } from '../../shared/order-tickets/ticket/order-options';
import { findAutoRefusal } from '../../shared/order-tickets/ticket/ticket-checks';
import { buildPlaceOrderInputsFromOrderTicket } from '../../shared/order-tickets/ticket/ticket-orders';
import { normalizeOrderTicketVolumeLimits } from '../../shared/order-tickets/ticket/ticket-volume-limits';
import { useOpenOrderTicket } from '../../shared/order-tickets/ticket/workspace-order-ticket';
import {
  useCtpOrderRuntime,
  useCtpSession,
  useCtpTradingActions,
  useCtpTradingSnapshot,
  useCtpTradingState,
} from '../../shared/trading/provider/hooks';
import { CloseIntents } from './close-intents';
import type { LadderChoices } from './ladder-config';
import { createLadderTicket, type LadderOrder } from './ladder-ticket';
import { placeDirect } from './place-direct';
import type { LadderContract } from './use-ladder-contract';

/** Investor and account; a bare dash stands for a missing name. */
const selectAccountName = ({ account: { investorName, accountId } }: TradingState) =>
  [investorName, accountId].filter((name) => name && name !== '-').join('-') || '--';

const refuse = (description: string) => showOrderNotice({ tone: 'error', title: '下单失败', description });

/** Sends the ladder's orders: through the ticket, or at once where the widget is set to skip it. */
export function useOrderEntry(contract: LadderContract, config: LadderChoices) {
  const session = useCtpSession();
  const accountName = useCtpTradingState(selectAccountName);
  // A reader, not a value: submit fetches the state at the click instead of relying on that of the
  // last render.
  const readState = useCtpTradingSnapshot();
  const openTicket = useOpenOrderTicket();
  const runtime = useCtpOrderRuntime();
  const { checkOrderAhead } = useCtpTradingActions();
  const [placing, setPlacing] = useState(false);
  const { instrumentId, exchangeId } = contract;
  const { offset, volume, hedgeFlag, timeInForce, skipOrderConfirm } = config;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another order is another intent
  const intents = useMemo(
    () => new CloseIntents(),
    [accountName, exchangeId, hedgeFlag, instrumentId, offset, timeInForce, volume],
  );

  /** An order that must be confirmed opens the ticket whatever the widget is set to. */
  function submit(order: LadderOrder & { readonly mustConfirm?: boolean }) {
    // Without an offset nothing is sent and nothing told here.
    if (offset === undefined || !passTradingGate(session)) return;
    const state = readState();
    // Stands before the choice of the way, so it holds for the ticket as well.
    if (hasContractEnded(instrumentId, state)) return refuse(UNLISTED_CONTRACT);
    // Nor does anything go out unseen at a price from quotes that have stopped.
    const isDirect = skipOrderConfirm && !order.mustConfirm && hasLiveQuotes(state);
    const isAuto = isAutoOffset(offset);
    // Other orders get no id here: those for the ticket, and those whose offset is fixed.
    const id =
      isDirect && isAuto
        ? intents.idFor(order.side, order.price, (name) => name in state.autoParents)
        : undefined;
    const draft = createLadderTicket(order, contract, { ...config, offset }, { id, accountName });
    const autoRefusal = findAutoRefusal(draft);
    if (autoRefusal) return refuse(autoRefusal);

    const { ticket, warnings, errors } = normalizeOrderTicketVolumeLimits(draft, state);
    if (errors[0]) return refuse(errors[0]);
    // A warning does not stop the order, which goes on with the adjusted ticket. The text is part
    // of the notice's id, so different warnings have different ids.
    for (const description of warnings) {
      const noticeId = `order-volume-warning:${description}`;
      showOrderNotice({ tone: 'normal', title: '委托数量已调整', description }, noticeId);
    }
    if (!isDirect) return openTicket(ticket);

    // Exactly one order may leave without a ticket. A ticket that cannot be built yields an empty
    // list, and one that would split into several is refused whole, before any part is sent.
    const built = buildPlaceOrderInputsFromOrderTicket(ticket);
    const [single, ...others] = built.ok ? built.orders : [];
    if (!single || others.length > 0) return refuse('订单参数不合法');
    // Called before the state is set, so the order is already under way when React renders again.
    const placed = placeDirect(single.input, runtime.submit);
    setPlacing(true);
    void placed.then((isSettled) => {
      setPlacing(false);
      // An unknown fate leaves the intent open, and the next like order can reuse its id. Settling
      // it here regardless would let a repeated close count as a new one.
      if (isSettled) intents.settle(ticket.id);
    });
  }
  /** The user has begun a click that may send an order. */
  const prepare = () => {
    // Only where a click may send directly is there anything to check ahead; with the ticket, the
    // user still has to confirm.
    if (skipOrderConfirm && instrumentId) checkOrderAhead(instrumentId);
  };
  return { prepare, submit, placing };
}
