/*
 * Puts together the ticket draft for an order from the ladder: side and price come from the order,
 * the identifiers and tick from the contract, the lots and choices from the config. It is a limit
 * order at the given price, even where a price mode goes along.
 */
import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { isAutoOffset } from '../../shared/order-tickets/ticket/order-options';
import { createSingleOrderTicketDraft } from '../../shared/order-tickets/ticket/single-ticket';
import type { OrderTicketDraft } from '../../shared/order-tickets/ticket/ticket-draft';
import type { LadderConfig } from './ladder-config';
import type { LadderContract } from './use-ladder-contract';

export interface LadderOrder {
  readonly side: OrderSide;
  readonly price: number;
  /** How the price follows the market; none for one that the user has pointed at. */
  readonly priceMode?: PriceMode | undefined;
}

/** The ticket of an order as the ladder stands. */
export function createLadderTicket(
  { side, price, priceMode }: LadderOrder,
  { instrumentId, exchangeId, productClass, tick }: LadderContract,
  { offset, volume, hedgeFlag, timeInForce }: LadderConfig,
  { id, accountName }: { id?: string | undefined; accountName: string },
): OrderTicketDraft {
  // An automatic choice is no offset in itself: where `isAutoOffset` accepts it, it travels as
  // `openCloseMode` beside the offset 'OPEN'. Other choices are the offset themselves. An absent
  // id or price mode is left out altogether.
  return createSingleOrderTicketDraft({
    accountName,
    analyticsSource: 'ladder',
    instrumentName: instrumentId,
    productClass,
    side,
    priceStep: tick,
    ...(id && { id }),
    ...(priceMode && { priceMode }),
    input: {
      instrumentId,
      exchangeId,
      direction: side === 'buy' ? 'LONG' : 'SHORT',
      ...(isAutoOffset(offset) ? { offset: 'OPEN', openCloseMode: offset } : { offset }),
      priceType: 'LIMIT',
      price,
      volume,
      hedgeFlag,
      timeInForce,
    },
  });
}
