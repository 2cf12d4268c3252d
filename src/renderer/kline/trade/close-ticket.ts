import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import { createSingleOrderTicketDraft } from '../../order-tickets/single-ticket';
import type { OrderTicketDraft } from '../../order-tickets/ticket-draft';
import type { CloseCandidate } from './position-summary';

interface CloseTicketRequest {
  readonly accountName: string;
  readonly candidate: CloseCandidate;
  readonly priceStep: number;
  readonly price: number;
  /** The way in which the market gives the price. */
  readonly priceMode?: PriceMode;
  readonly title?: string;
  readonly preset?: 'take-profit';
}

/** A ticket that closes a position and never opens one. */
export function createPositionCloseTicket(request: CloseTicketRequest): OrderTicketDraft {
  const { accountName, candidate, priceStep, price, priceMode, title, preset } = request;
  const { position, direction, volume } = candidate;
  const { instrumentId, exchangeId, hedgeFlag } = position;
  const openCloseMode = preset ? 'AUTO_TODAY_FIRST' : candidate.openCloseMode;
  const draft = createSingleOrderTicketDraft({
    ...{ accountName, analyticsSource: 'kline', instrumentName: instrumentId, priceStep, priceMode, title },
    input: {
      ...{ instrumentId, exchangeId, direction, hedgeFlag, price, volume },
      ...(openCloseMode ? { offset: 'OPEN', openCloseMode } : { offset: candidate.offset }),
      ...{ priceType: 'LIMIT', timeInForce: 'GFD' },
    },
  });
  const closing = { ...draft, closeOnlyOffsets: true };
  if (!preset) return closing;
  const capabilities = { ...draft.capabilities, editTimeInForce: false };
  return { ...closing, capabilities, showPriceModes: false };
}

/** The flags that a stop order can carry; a broker's own ones count as the usual one. */
export const readLadderHedgeFlag = (value: string): string =>
  value === 'HEDGE' || value === 'ARBITRAGE' ? value : 'SPECULATION';
