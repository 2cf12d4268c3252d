import type { Equity } from '../instruments/equity';
import type { OptionSeries } from '../instruments/option-series';
import type { StrategyContext } from '../instruments/strategy-context';
import type { OptionType } from '../pricing/option-types';
import { EquityItem } from './equity-item';
import { OptionItem } from './option-item';
import type { Strategy } from './strategy';
import { PricingMode, type StrategyItem } from './strategy-item';

// Changes of a strategy leg by leg. A leg that moves to another option takes that option's price to open.

export interface ExpirationUpdate {
  /** The new leg; none when the move did not come about. */
  item?: OptionItem;
  /** Whether the old leg had to be put back. */
  rolledBack: boolean;
}

/** Moves the leg to exactly that strike of its series, if it is listed. */
export function updateOptionStrike(strategy: Strategy, item: OptionItem, desiredStrike: number): void {
  if (item.strike === desiredStrike) return;
  const option = item.instrument.series.strikes.get(desiredStrike)?.get(item.type);
  if (!option) return;
  strategy.batch(() => {
    item.desiredStrike = desiredStrike;
    item.instrument = option;
    item.resetBasis(PricingMode.Expensive, true);
  });
}

/** Moves each leg to the strike that it aims at; legs whose strike is not listed stay. */
export function updateOptionStrikeBatch(strategy: Strategy, items: readonly OptionItem[]): void {
  strategy.batch(() => {
    for (const item of items) {
      const option = item.instrument.series.strikes.get(item.desiredStrike)?.get(item.type);
      if (!option) continue;
      item.instrument = option;
      item.resetBasis(PricingMode.Expensive, true);
    }
  });
}

/** Replaces the leg by one of another expiration, at the strike nearest to the one it aims at. */
export function updateOptionExpiration(
  strategy: Strategy,
  context: StrategyContext,
  item: OptionItem,
  expiration: string,
): ExpirationUpdate {
  try {
    const moved = createMovedItem(context, item, expiration);
    return typeof moved === 'string' ? refuse(moved) : replaceItem(strategy, item, moved);
  } catch (error) {
    return refuse('Failed to update option expiration:', error);
  }
}

/** The leg's counterpart in the other series, or why there is none. */
function createMovedItem(
  context: StrategyContext,
  item: OptionItem,
  expiration: string,
): OptionItem | string {
  const { desiredStrike, type, quantity } = item;
  const chains = context.instruments.getChains();
  if (chains.size === 0) return 'Market context does not contain chains data';
  const series = findSeries(chains.values(), expiration);
  if (!series) return `Target expiration series not found: ${expiration}`;
  const pair = series.getNearestPair(desiredStrike);
  if (!pair) return `Strike ${desiredStrike} not found in target series`;
  const moved = new OptionItem(pair.get(type), quantity);
  moved.desiredStrike = desiredStrike;
  moved.resetBasis(PricingMode.Expensive);
  return moved;
}

function findSeries(
  chains: Iterable<{ series: Iterable<OptionSeries> }>,
  expiration: string,
): OptionSeries | undefined {
  for (const chain of chains) {
    for (const series of chain.series) if (series.expiration.string === expiration) return series;
  }
  return undefined;
}

function replaceItem(strategy: Strategy, old: OptionItem, moved: OptionItem): ExpirationUpdate {
  return strategy.batch(() => {
    try {
      strategy.remove(old);
      strategy.add(moved);
      return { item: moved, rolledBack: false };
    } catch (error) {
      refuse('Failed to update option expiration during mutation:', error);
      if (old.parent) return { rolledBack: false };
      try {
        strategy.add(old);
      } catch (failure) {
        refuse('Failed to rollback option expiration update:', failure);
      }
      return { rolledBack: true };
    }
  });
}

function refuse(reason: string, ...details: unknown[]): ExpirationUpdate {
  console.error(reason, ...details);
  return { rolledBack: false };
}

/** Adds an option at the strike nearest to the one given, or to the price. */
export function addOption(
  strategy: Strategy,
  strike: number | null | undefined,
  type: OptionType,
  quantity: number,
): void {
  const { newLegSeries: series, underlying, home } = strategy;
  if (!underlying) return;
  if (!series) throw new Error('Strategy has no option series');
  // A month whose future has not traded yet is taken by the price of the strategy's own.
  const price = series.chain?.underlying?.quote.last || (home ?? underlying).quote.last;
  const target = strike ?? series.getNearestStrike(price);
  const option = series.getNearestPair(target)?.get(type);
  if (!option) return;
  const item = new OptionItem(option, quantity);
  item.desiredStrike = target;
  addAtMarket(strategy, item);
}

/** Adds a leg on the strategy's home contract, or on another, at the price given or at the market's. */
export function addEquity(
  strategy: Strategy,
  quantity: number,
  basis?: number | null,
  underlying: Equity | undefined = strategy.home,
): void {
  if (!underlying) return;
  const item = new EquityItem(underlying, quantity);
  if (basis !== undefined && basis !== null) {
    if (!Number.isFinite(basis)) throw new Error('标的腿建仓价必须是有限数值');
    item.basis = basis;
  }
  addAtMarket(strategy, item);
}

function addAtMarket(strategy: Strategy, item: StrategyItem): void {
  item.resetBasis(PricingMode.Expensive);
  strategy.add(item);
}

export function updateOptionBasis(item: StrategyItem, basis: number): void {
  item.basis = basis;
}

/** Who buys pays another price than who sells: one that nobody typed is taken from the market again. */
function updateQuantity(item: StrategyItem, quantity: number): void {
  item.quantity = quantity;
  if (quantity !== 0) item.resetBasis(PricingMode.Expensive);
}

export const updateOptionQuantity = (item: OptionItem, quantity: number): void =>
  updateQuantity(item, quantity);
export const updateEquityQuantity = (item: EquityItem, quantity: number): void =>
  updateQuantity(item, quantity);

/** Turns a call into the put of its strike and back. */
export function switchOptionType(item: OptionItem): void {
  const opposite = item.instrument.getOppositeType();
  if (!opposite) return;
  item.instrument = opposite;
  item.resetBasis(PricingMode.Expensive, true);
}
