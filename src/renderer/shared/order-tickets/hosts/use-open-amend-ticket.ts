import { useCallback } from 'react';
import type { Order } from '@/ctp-trading/records/order';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { useCtpAccountName, useCtpSession, useCtpTradingSnapshot } from '../../trading/provider/hooks';
import { resolveInstrumentPriceTick } from '../prices/instrument-price-tick';
import { toCancelOrderInput } from '../sending/cancel-order';
import { showOrderNotice } from '../sending/order-notice';
import { passTradingGate } from '../sending/trading-gate';
import { findAmendRefusal, orderRemainingVolume } from '../ticket/replaced-order';
import { createAmendOrderTicketDraft } from '../ticket/single-ticket';
import { useOpenOrderTicket } from '../ticket/workspace-order-ticket';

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
          replaceCancelInput: toCancelOrderInput(order, exchangeId),
          input: { instrumentId, exchangeId, direction, offset, hedgeFlag, price, volume: remainingVolume },
        }),
      );
    },
    [session, accountName, readState, openTicket],
  );
}
