/*
 * Offers three things for the held position: a refusal text, a way to close it and a way to
 * protect it. Closing and taking profit both build a close ticket through `open`, while a stop
 * loss becomes a request that the owner of the desk keeps. After a protection has been opened,
 * `setHold` records which ticket or request it was, and `isProtectOpen` comes from the same hook.
 * The handlers read session, account and last price when they are called.
 */
import { useMemo } from 'react';
import type { Position } from '@/ctp-trading/records/position';
import { showOrderNotice } from '../../order-tickets/order-notice';
import { resolveSingleOrderPrice } from '../../order-tickets/single-order-price';
import { passTradingGate } from '../../order-tickets/trading-gate';
import { useOpenOrderTicket } from '../../order-tickets/workspace-order-ticket';
import { useCtpAccountName, useCtpMarketDataBus, useCtpSession } from '../../trading/provider/hooks';
import { useWorkspaceStore } from '../../workspace/tabs/workspace-store';
import { createPositionCloseTicket, readLadderHedgeFlag } from './close-ticket';
import type { PositionDesk } from './LivePositionOverlay';
import { resolveChartPositionCloseAction } from './position-summary';
import { getChartPositionProtectTitle } from './protection';
import { useLatest } from './use-latest';
import { useProtectionHold } from './use-protection-hold';
import type { TradeDesk } from './use-trade-desk';

/** Opens what closes or protects the position of a chart. */
export function usePositionDesk(held: readonly Position[], desk: TradeDesk): PositionDesk {
  const { productClass, priceStep, stopOrder } = desk;
  const bus = useCtpMarketDataBus();
  const openTicket = useOpenOrderTicket();
  // What changes often is read through this ref, so the memo below need not list it and the
  // handlers still see current values.
  const latest = useLatest({ ...desk, session: useCtpSession(), accountName: useCtpAccountName() });
  const { isOpen, setHold } = useProtectionHold(stopOrder);

  return useMemo(() => {
    // Without any result both names are undefined, and the refusal falls back to its general text.
    const { candidate, reason } = resolveChartPositionCloseAction(held) ?? {};
    // Undefined means that closing is possible. A candidate with a price step of 0 is refused
    // because the step is unknown; without a candidate the reason is shown.
    const refusal = candidate
      ? priceStep > 0
        ? undefined
        : '合约的最小变动价位未知'
      : (reason ?? '当前持仓不可平');

    // Yields the id of the ticket, or undefined when there is nothing to close or no active tab to
    // open it in. Callers supply the price and the wording; account, candidate and step are filled
    // in here.
    const open = (
      terms: Omit<Parameters<typeof createPositionCloseTicket>[0], 'accountName' | 'candidate' | 'priceStep'>,
    ) => {
      if (!candidate || !useWorkspaceStore.getState().activeTabId) return undefined;
      const { accountName } = latest.current;
      const ticket = createPositionCloseTicket({ accountName, candidate, priceStep, ...terms });
      openTicket(ticket);
      return ticket.id;
    };

    return {
      refusal,
      isProtectOpen: isOpen,
      // The gate comes before the price is worked out, so a blocked session opens no ticket.
      onClose() {
        const { session, readLastPrice } = latest.current;
        if (!candidate || !passTradingGate(session)) return;
        const { instrumentId } = candidate.position;
        // The candidate's direction is that of the closing order: LONG buys back a short position.
        // The opponent's price is the default, and the chart's last price, or 0, is the fallback.
        const order = resolveSingleOrderPrice({
          ...{ side: candidate.direction === 'LONG' ? 'buy' : 'sell', tick: priceStep },
          ...{ market: bus.getLatest(instrumentId), productClass },
          ...{ defaultPriceMode: 'opponent', requestedPrice: undefined, fallbackPrice: readLastPrice() ?? 0 },
        });
        if (order) open(order);
        else showOrderNotice({ tone: 'error', title: '无法交易', description: '无法获取默认委托价格' });
      },
      onProtect(kind, price) {
        const { session, openStopOrder } = latest.current;
        if (!candidate) return false;
        // A closing order that sells belongs to a long position, hence the comparison with SHORT.
        const isLong = candidate.direction === 'SHORT';
        const title = getChartPositionProtectTitle(kind, isLong);
        if (kind === 'take-profit') {
          const ticketId = passTradingGate(session) ? open({ price, title, preset: kind }) : undefined;
          // Set only once a ticket exists, as the hold is tied to its id.
          if (ticketId !== undefined) setHold({ source: 'ticket', ticketId });
          return ticketId !== undefined;
        }
        // A stop loss skips `passTradingGate` and checks the status itself, with a notice that
        // speaks of stops.
        if (session.status !== 'ready') {
          showOrderNotice({ tone: 'error', title: '交易未就绪', description: '条件止损需要交易账户就绪' });
          return false;
        }
        const { instrumentId, exchangeId, hedgeFlag } = candidate.position;
        // The request and the hold share this id, which ties the protection to its own request and
        // not to another stop order of the chart.
        const id = crypto.randomUUID();
        // A long position is protected by a SELL_STP, a short one by a BUY_STP, for the
        // candidate's whole volume. The close-only flag goes with the offset, as this order is
        // meant to end a position.
        openStopOrder({
          ...{ id, title, instrumentId, exchangeId, triggerPrice: price, volume: candidate.volume },
          ...{ productClass, tick: priceStep, side: isLong ? 'SELL_STP' : 'BUY_STP' },
          ...{
            offset: 'AUTO_TODAY_FIRST',
            closeOnlyOffsets: true,
            lockTimeInForce: true,
            timeInForce: 'GFD',
          },
          hedgeFlag: readLadderHedgeFlag(hedgeFlag),
        });
        setHold({ source: 'conditional', requestId: id });
        // Says that the request was handed over, not that an order has been sent.
        return true;
      },
    };
  }, [productClass, held, priceStep, isOpen, setHold, bus, openTicket, latest]);
}
