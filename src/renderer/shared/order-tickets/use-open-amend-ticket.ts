import { useCallback } from 'react';
import type { Order } from '@/ctp-trading/records/order';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { useCtpAccountName, useCtpSession, useCtpTradingSnapshot } from '../trading/provider/hooks';
import { cancelInputOf } from './cancel-order';
import { resolveInstrumentPriceTick } from './instrument-price-tick';
import { showOrderNotice } from './order-notice';
import { findAmendRefusal, orderRemainingVolume } from './replaced-order';
import { createAmendOrderTicketDraft } from './single-ticket';
import { passTradingGate } from './trading-gate';
import { useOpenOrderTicket } from './workspace-order-ticket';

/** Opens the ticket that replaces a working order; the user is told when there is nothing left to replace. */
export function useOpenAmendTicket(): (order: Order) => void {
  const session = useCtpSession();
  const accountName = useCtpAccountName();
  const readState = useCtpTradingSnapshot();
  const openTicket = useOpenOrderTicket();

  return useCallback(
    (order) => {
      if (!passTradingGate(session)) return;
      const remainingVolume = orderRemainingVolume(order);
      const refusal = remainingVolume === 0 ? '原委托已无剩余数量' : findAmendRefusal(order);
      if (refusal) return showOrderNotice({ tone: 'error', title: '无法改单', description: refusal });

      const { instrumentId, direction, offset, hedgeFlag, price } = order;
      const { instruments, products } = readState();
      const instrument = indexInstruments(instruments).get(instrumentId);
      const exchangeId = order.exchangeId || (instrument?.exchangeId ?? '');
      openTicket(
        createAmendOrderTicketDraft({
          accountName,
          remainingVolume,
          tradedVolume: order.volumeTraded,
          instrumentName: instrument?.instrumentName ?? '',
          productClass: instrument?.productClass,
          priceStep: resolveInstrumentPriceTick(instrumentId, instruments, products),
          replaceCancelInput: cancelInputOf(order, exchangeId),
          input: { instrumentId, exchangeId, direction, offset, hedgeFlag, price, volume: remainingVolume },
        }),
      );
    },
    [session, accountName, readState, openTicket],
  );
}
