import type { Instrument, Product } from '@/ctp-trading/records/catalog';
import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { listedCombinationLegs } from '../../trading/instruments/combination-legs';
import { readCombinationDisplayQuote } from '../../trading/instruments/combination-quote';
import { resolveInstrumentPriceTick } from '../prices/instrument-price-tick';
import { isCombination } from '../prices/quoted-price';
import { resolveSingleOrderPrice } from '../prices/single-order-price';
import { createSingleOrderTicketDraft } from './single-ticket';
import type { OrderTicketDraft, TicketSource } from './ticket-draft';

export interface SingleOrderRequest {
  readonly side: OrderSide;
  readonly instrumentId: string;
  readonly exchangeId: string;
  /** For when neither the wanted price nor the market's is one; 0 for none. */
  readonly fallbackPrice: number;
  /** "mid" when absent */
  readonly defaultPriceMode?: PriceMode;
  /** A price that the user has pointed at. */
  readonly requestedPrice?: number;
  readonly openCloseMode?: PlaceOrderInput['openCloseMode'];
  readonly analyticsSource?: TicketSource;
  /** Whether the ticket offers to take its price from the market; true when absent. */
  readonly showPriceModes?: boolean;
}

interface TicketSources {
  readonly accountName: string;
  readonly instruments: readonly Instrument[];
  readonly products: readonly Product[];
  readonly quotes: Parameters<typeof readCombinationDisplayQuote>[0];
}

/** A ticket for one lot, at the wanted price or the market's; undefined where there is neither. */
export function createRequestedTicket(
  request: SingleOrderRequest,
  { accountName, instruments, products, quotes }: TicketSources,
): OrderTicketDraft | undefined {
  const { side, instrumentId, exchangeId, defaultPriceMode = 'mid', showPriceModes = true } = request;
  const instrumentsById = indexInstruments(instruments);
  const productClass = instrumentsById.get(instrumentId)?.productClass ?? '';
  const tick = resolveInstrumentPriceTick(instrumentId, instruments, products);
  const legs = listedCombinationLegs(instrumentId, instrumentsById);
  const order = resolveSingleOrderPrice({
    side,
    tick,
    productClass,
    defaultPriceMode,
    market: readCombinationDisplayQuote(quotes, instrumentId, legs, productClass),
    requestedPrice: request.requestedPrice,
    fallbackPrice: request.fallbackPrice,
  });
  if (!order) return undefined;

  // The gateway cannot choose between opening and closing a combination.
  const openCloseMode = isCombination(productClass) ? undefined : request.openCloseMode;
  const draft = createSingleOrderTicketDraft({
    accountName,
    analyticsSource: request.analyticsSource,
    input: {
      instrumentId,
      exchangeId,
      direction: side === 'buy' ? 'LONG' : 'SHORT',
      offset: 'OPEN',
      ...(openCloseMode && { openCloseMode }),
      priceType: 'LIMIT',
      price: order.price,
      volume: 1,
      hedgeFlag: 'SPECULATION',
      timeInForce: 'GFD',
    },
    instrumentName: instrumentId,
    productClass,
    priceStep: tick,
    side,
    ...(showPriceModes && { priceMode: order.priceMode }),
  });
  return showPriceModes ? draft : { ...draft, showPriceModes };
}
