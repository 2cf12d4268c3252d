import { useCallback } from 'react';
import type { Instrument } from '@/ctp-trading/records/catalog';
import { useLatest } from '@/ui/use-latest';
import {
  useCtpAccountName,
  useCtpMarketDataBus,
  useCtpSession,
  useCtpTradingSnapshot,
} from '../../trading/provider/hooks';
import { showOrderNotice } from '../sending/order-notice';
import { passTradingGate } from '../sending/trading-gate';
import { createRequestedTicket, type SingleOrderRequest } from '../ticket/requested-ticket';
import { useOpenOrderTicket } from '../ticket/workspace-order-ticket';

/**
 * Opens a ticket for one lot on the active tab, at the market's price. Yields whether it was handed over; when it
 * was not, the user knows why.
 */
export function useOpenSingleOrderTicket(
  instruments: readonly Instrument[],
): (request: SingleOrderRequest) => boolean {
  const quotes = useCtpMarketDataBus();
  const openTicket = useOpenOrderTicket();
  const readState = useCtpTradingSnapshot();
  // A key handler may hold on to the opener of an earlier drawing.
  const latest = useLatest({ session: useCtpSession(), accountName: useCtpAccountName(), instruments });

  return useCallback(
    (request) => {
      const { session, ...sources } = latest.current;
      if (!passTradingGate(session)) return false;
      if (!request.instrumentId || !request.exchangeId) return false;
      const ticket = createRequestedTicket(request, { ...sources, products: readState().products, quotes });
      if (ticket) openTicket(ticket);
      else showOrderNotice({ tone: 'error', title: '无法交易', description: '无法获取默认委托价格' });
      return ticket !== undefined;
    },
    [quotes, openTicket, readState, latest],
  );
}
