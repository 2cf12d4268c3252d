import { isFiniteNumber } from '@/shared-core/format/numbers';
import { generateOptionSymbol } from '@/shared-core/instruments/composite-code';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { OptionLeg, UnderlyingLeg } from '@/strategy-core/legs/leg-types';
import type { EquityItem } from '@/strategy-core/strategy/equity-item';
import type { OptionItem } from '@/strategy-core/strategy/option-item';
import type { Strategy } from '@/strategy-core/strategy/strategy';
import type { StrategyItem } from '@/strategy-core/strategy/strategy-item';

export interface OrderLegs {
  optionLegs: OptionLeg[];
  underlyingLegs: UnderlyingLeg[];
}

type Place = {
  activeProfile: Pick<ProductProfile, 'productUnd' | 'productAlias' | 'isETF'>;
  /** YYYYMM */
  activeExpiration: string;
};

/** The contracts of a strategy as an order takes them; undefined when there are none. */
export function buildOrderLegsFromStrategyResult(strategy: Strategy, place: Place): OrderLegs | undefined {
  const isOrdered = ({ enabled, quantity }: StrategyItem) => enabled && quantity !== 0;
  const optionLegs = strategy.options.filter(isOrdered).map((item) => createOptionLeg(item, place));
  const underlyingLegs = strategy.equities.filter(isOrdered).map((item) => createUnderlyingLeg(item, place));
  return optionLegs.length + underlyingLegs.length > 0 ? { optionLegs, underlyingLegs } : undefined;
}

function createOptionLeg(item: OptionItem, place: Place): OptionLeg {
  const { strike, isCall, quote, instrument } = item;
  const { greeks } = instrument;
  const optionType = isCall ? 'C' : 'P';
  return {
    ...createLeg(item, place),
    symbol: generateOptionSymbol(place.activeProfile.productUnd, place.activeExpiration, optionType, strike),
    strike,
    optionType,
    expiration: place.activeExpiration,
    price: firstPrice(item.basis, quote.mark),
    bid: priceOrZero(quote.bid),
    ask: priceOrZero(quote.ask),
    iv: priceOrZero(item.iv),
    delta: finite(greeks.delta),
    gamma: finite(greeks.gamma),
    vega: finite(greeks.vega),
    theta: finite(greeks.theta),
    forward: finite(quote.fwd),
    contract_code: quote.contract_code,
  };
}

function createUnderlyingLeg(item: EquityItem, place: Place): UnderlyingLeg {
  const { productUnd, isETF } = place.activeProfile;
  const { last, bid, ask, contract_code } = item.instrument.quote;
  return {
    ...createLeg(item, place),
    symbol: productUnd,
    expiration: isETF ? null : place.activeExpiration,
    price: firstPrice(item.basis, last),
    bid: priceOrZero(bid),
    ask: priceOrZero(ask),
    contract_code: contract_code || productUnd,
  };
}

const createLeg = ({ quantity }: StrategyItem, { activeProfile }: Place) =>
  ({
    id: crypto.randomUUID(),
    orderSide: quantity > 0 ? 'buy' : 'sell',
    quantity: Math.abs(quantity),
    productAlias: activeProfile.productAlias,
    productUnd: activeProfile.productUnd,
  }) as const;

const finite = (value: number) => (isFiniteNumber(value) ? value : undefined);
const priceOrZero = (value: number) => finite(value) ?? 0;
const firstPrice = (...prices: number[]) => prices.find((price) => isFiniteNumber(price) && price !== 0) ?? 0;
