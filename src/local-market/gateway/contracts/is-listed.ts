import type { SimulatedMarket } from '../../market/simulated-market';
import type { Contract } from './contract';

/** Whether it belongs to the trading day in which its exchange stands at a moment. */
export function isListedAtExchange(market: SimulatedMarket, contract: Contract, at: number): boolean {
  if (contract.kind === 'spread') {
    return isListedAtExchange(market, contract.near, at) && isListedAtExchange(market, contract.far, at);
  }
  const { day } = market.momentAt(at, contract.product);
  const { firstDay, lastDay } = contract.kind === 'option' ? contract.series : contract.underlying;
  if (day < firstDay || day > lastDay) return false;
  return contract.kind === 'future' || market.strikes(contract.series, at).includes(contract.strike);
}
