import { generateOptionSymbol } from '@/shared-core/instruments/composite-code';
import { isTradableOptionQuotePrice } from '@/shared-core/quotes/quote-data';
import {
  getOrderSideAndPrice,
  replaceOptionLegStrike,
  type ToggleResult,
} from '@/strategy-core/legs/leg-selection';
import type { OptionLeg } from '@/strategy-core/legs/leg-types';
import type { ChainOfLegs, OptionLegClick } from '../../../shared/option-chain-parts/legs/picked-legs';
import { useTradedLegs } from '../page-contract';

/** As the open ticket has them; they may have been typed there. */
const withTicketLots = (leg: OptionLeg): OptionLeg => {
  const { optionLegs, strategyLots } = useTradedLegs.getState();
  const traded = optionLegs.find(({ id }) => id === leg.id);
  return traded ? { ...leg, quantity: traded.quantity / strategyLots } : leg;
};

/** The legs with one of them at the strike of the target; undefined where nobody trades, or a leg stands already. */
export function moveOptionLeg(
  legs: readonly OptionLeg[],
  fromStrike: number,
  { columnKey, optionType, strike: toStrike, quote }: OptionLegClick,
  { profile: { productUnd }, expiration }: ChainOfLegs,
): ToggleResult<OptionLeg> | undefined {
  const pressed = getOrderSideAndPrice(columnKey, quote);
  const isTaken = legs.some(
    (leg) => leg.strike === toStrike && leg.optionType === optionType && leg.expiration === expiration,
  );
  if (!pressed || isTaken || !isTradableOptionQuotePrice(pressed.price)) return undefined;
  const { bid, ask, iv, delta, gamma, vega, theta, fwd, contract_code } = quote;
  return replaceOptionLegStrike({
    legs: legs.map(withTicketLots),
    fromStrike,
    toStrike,
    optionType,
    ...pressed,
    bid,
    ask,
    iv,
    delta,
    gamma,
    vega,
    theta,
    fwd,
    contract_code,
    symbol: generateOptionSymbol(productUnd, expiration, optionType, toStrike),
    expiration,
    productUnd,
    generateId: () => crypto.randomUUID(),
  });
}
