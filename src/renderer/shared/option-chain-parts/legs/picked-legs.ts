import { generateOptionSymbol } from '@/shared-core/instruments/composite-code';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { isTradableOptionQuotePrice } from '@/shared-core/quotes/quote-data';
import {
  getOrderSideAndPrice,
  resolveLegInstrumentId,
  type ToggleResult,
  toggleLegSelection,
  toggleUnderlyingLegSelection,
} from '@/strategy-core/legs/leg-selection';
import type { OptionLeg, UnderlyingLeg } from '@/strategy-core/legs/leg-types';
import type { PickedLegs } from '../../order-tickets/chain-order/picked-legs';
import type { OptionChainQuote, OptionChainUnderlyingQuote, OptionType } from '../model/chain-model';

export const MOST_OPTION_LEGS = 4;
export const MOST_UNDERLYING_LEGS = 1;

/** A click on a price: the ask buys there, the bid sells. */
export interface OptionLegClick {
  readonly columnKey: 'bid' | 'ask';
  readonly optionType: OptionType;
  readonly quote: OptionChainQuote;
  readonly strike: number;
}

export interface UnderlyingLegClick {
  readonly columnKey: 'bid' | 'ask';
  readonly quote: OptionChainUnderlyingQuote;
  /** Where the chain's own month is not meant. */
  readonly expiration?: string;
}

export interface ChainOfLegs {
  readonly profile: Pick<ProductProfile, 'productUnd' | 'productAlias'>;
  readonly expiration: string;
  /** How many options an order takes; four when absent. */
  readonly mostOptionLegs?: number;
}

/** The legs after a click on an option's price; undefined for a side without an order. */
export function toggleOptionLegOf(
  { optionLegs }: PickedLegs,
  { columnKey, optionType, quote, strike }: OptionLegClick,
  { profile, expiration, mostOptionLegs = MOST_OPTION_LEGS }: ChainOfLegs,
  underlyingPrice: number | undefined,
): ToggleResult<OptionLeg> | undefined {
  const pressed = getOrderSideAndPrice(columnKey, quote);
  if (!pressed || !isTradableOptionQuotePrice(pressed.price)) return undefined;
  const { productUnd, productAlias } = profile;
  const { bid, ask, iv, delta, gamma, vega, theta } = quote;
  const fwd = [quote.fwd, underlyingPrice].find(isTradableOptionQuotePrice);
  return toggleLegSelection({
    legs: optionLegs,
    limit: mostOptionLegs,
    generateId: () => crypto.randomUUID(),
    ...pressed,
    strike,
    optionType,
    expiration,
    productUnd,
    productAlias,
    bid,
    ask,
    iv,
    delta,
    gamma,
    vega,
    theta,
    fwd,
    symbol: generateOptionSymbol(productUnd, expiration, optionType, strike),
    contract_code: resolveLegInstrumentId(quote),
  });
}

export function toggleUnderlyingLegOf(
  { underlyingLegs }: PickedLegs,
  { columnKey, quote, expiration: ownExpiration }: UnderlyingLegClick,
  { profile, expiration }: ChainOfLegs,
): ToggleResult<UnderlyingLeg> | undefined {
  const pressed = getOrderSideAndPrice(columnKey, quote);
  if (!pressed || !isTradableOptionQuotePrice(pressed.price)) return undefined;
  const contractCode = resolveLegInstrumentId(quote);
  const { productUnd, productAlias } = profile;
  return toggleUnderlyingLegSelection({
    legs: underlyingLegs,
    limit: MOST_UNDERLYING_LEGS,
    generateId: () => crypto.randomUUID(),
    ...pressed,
    productUnd,
    productAlias,
    bid: quote.bid,
    ask: quote.ask,
    symbol: contractCode,
    contract_code: contractCode,
    expiration: ownExpiration || expiration,
  });
}
