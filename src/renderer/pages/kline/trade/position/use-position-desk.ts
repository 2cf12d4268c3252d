import { useMemo } from 'react';
import type { Position } from '@/ctp-trading/records/position';
import { useLatest } from '@/ui/use-latest';
import { showOrderNotice } from '../../../../shared/order-tickets/sending/order-notice';
import { passTradingGate } from '../../../../shared/order-tickets/sending/trading-gate';
import { openStopOrder } from '../../../../shared/order-tickets/stop-orders/open-stop-orders';
import { useOpenOrderTicket } from '../../../../shared/order-tickets/ticket/workspace-order-ticket';
import {
  useCtpAccountName,
  useCtpMarketDataBus,
  useCtpSession,
} from '../../../../shared/trading/provider/hooks';
import type { TradeDesk } from '../use-trade-desk';
import type { PositionDesk } from './LivePositionOverlay';
import { createCloseTicket, createStopLoss, createTakeProfitTicket } from './position-orders';
import { resolveChartPositionCloseAction } from './position-summary';
import { useProtectionHold } from './use-protection-hold';

/** Opens what closes or protects the position of a chart. */
export function usePositionDesk(positions: readonly Position[], desk: TradeDesk): PositionDesk {
  const { productClass, priceStep } = desk;
  const bus = useCtpMarketDataBus();
  const openTicket = useOpenOrderTicket();
  const latest = useLatest({ ...desk, session: useCtpSession(), accountName: useCtpAccountName() });
  const { isOpen, setHold } = useProtectionHold();

  return useMemo(() => {
    const { candidate, reason } = resolveChartPositionCloseAction(positions) ?? {};
    const refusal = candidate
      ? priceStep > 0
        ? undefined
        : '合约的最小变动价位未知'
      : (reason ?? '当前持仓不可平');

    const held = candidate && { candidate, productClass, priceStep };

    return {
      refusal,
      isProtectOpen: isOpen,
      onClose() {
        const { session, accountName, readLastPrice } = latest.current;
        if (!held || !passTradingGate(session)) return;
        const market = bus.getLatest(held.candidate.position.instrumentId);
        const ticket = createCloseTicket(held, accountName, market, readLastPrice());
        if (ticket) openTicket(ticket);
        else showOrderNotice({ tone: 'error', title: '无法交易', description: '无法获取默认委托价格' });
      },
      onProtect(kind, price) {
        const { session, accountName } = latest.current;
        if (!held) return false;
        if (kind === 'take-profit') {
          if (!passTradingGate(session)) return false;
          const ticket = createTakeProfitTicket(held, accountName, price);
          openTicket(ticket);
          setHold({ source: 'ticket', ticketId: ticket.id });
          return true;
        }
        if (session.status !== 'ready') {
          showOrderNotice({ tone: 'error', title: '交易未就绪', description: '条件止损需要交易账户就绪' });
          return false;
        }
        const stopOrder = createStopLoss(held, price);
        openStopOrder(stopOrder);
        setHold({ source: 'conditional', requestId: stopOrder.id });
        return true;
      },
    };
  }, [productClass, positions, priceStep, isOpen, setHold, bus, openTicket, latest]);
}
