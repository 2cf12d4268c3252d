import { toStopHedgeFlag } from '@/ctp-trading/orders/closable-lots';
import { stopSideOf } from '@/ctp-trading/records/conditional-order';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { resolveSingleOrderPrice } from '../../../../shared/order-tickets/prices/single-order-price';
import type { StopOrderRequest } from '../../../../shared/order-tickets/stop-orders/stop-order-request';
import {
  createSingleOrderTicketDraft,
  type SingleTicketRequest,
} from '../../../../shared/order-tickets/ticket/single-ticket';
import type { OrderTicketDraft } from '../../../../shared/order-tickets/ticket/ticket-draft';
import type { CloseCandidate } from './position-summary';
import { getChartPositionProtectTitle } from './protection';

/** What there is to close, and what its orders need to know. */
export interface HeldOnChart {
  readonly candidate: CloseCandidate;
  readonly productClass: string;
  readonly priceStep: number;
}

const isLong = ({ direction }: CloseCandidate) => direction === 'SHORT';

/** Closes the position at the other side's price, or else at the last one; undefined where there is none. */
export function createCloseTicket(
  held: HeldOnChart,
  accountName: string,
  market: MarketTick | undefined,
  lastPrice: number | undefined,
): OrderTicketDraft | undefined {
  const { candidate, productClass, priceStep } = held;
  const order = resolveSingleOrderPrice({
    side: isLong(candidate) ? 'sell' : 'buy',
    tick: priceStep,
    market,
    productClass,
    defaultPriceMode: 'opponent',
    requestedPrice: undefined,
    fallbackPrice: lastPrice ?? 0,
  });
  return order && createTicket(held, { accountName, ...order });
}

export function createTakeProfitTicket(
  held: HeldOnChart,
  accountName: string,
  price: number,
): OrderTicketDraft {
  const title = getChartPositionProtectTitle('take-profit', isLong(held.candidate));
  const ticket = createTicket(held, { accountName, price, title });
  const capabilities = { ...ticket.capabilities, editTimeInForce: false };
  return { ...ticket, capabilities, showPriceModes: false };
}

/** Closes and never opens. */
function createTicket(
  { candidate, productClass, priceStep }: HeldOnChart,
  { price, ...terms }: Pick<SingleTicketRequest, 'accountName' | 'priceMode' | 'title'> & { price: number },
): OrderTicketDraft {
  const { position, direction, volume, offset, openCloseMode } = candidate;
  const { instrumentId, exchangeId, hedgeFlag } = position;
  const draft = createSingleOrderTicketDraft({
    analyticsSource: 'kline',
    instrumentName: instrumentId,
    productClass,
    priceStep,
    ...terms,
    input: {
      instrumentId,
      exchangeId,
      direction,
      hedgeFlag,
      price,
      volume,
      offset,
      openCloseMode,
      priceType: 'LIMIT',
      timeInForce: 'GFD',
    },
  });
  return { ...draft, closeOnlyOffsets: true };
}

export function createStopLoss(
  { candidate, productClass, priceStep }: HeldOnChart,
  triggerPrice: number,
): StopOrderRequest {
  const { position, volume, offset, openCloseMode } = candidate;
  const { instrumentId, exchangeId, hedgeFlag } = position;
  return {
    id: crypto.randomUUID(),
    instrumentId,
    exchangeId,
    productClass,
    tick: priceStep,
    triggerPrice,
    title: getChartPositionProtectTitle('stop-loss', isLong(candidate)),
    side: stopSideOf(candidate.direction),
    volume,
    offset: openCloseMode ?? offset,
    closeOnlyOffsets: true,
    timeInForce: 'GFD',
    lockTimeInForce: true,
    hedgeFlag: toStopHedgeFlag(hedgeFlag),
  };
}
