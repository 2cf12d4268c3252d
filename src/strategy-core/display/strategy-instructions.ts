/*
 * Writes the steps for putting a strategy on as Chinese text lines. Legs on the underlying come
 * first, then the options by rising strike, then any extra line that belongs to the definition.
 * The options choose between full and short wording, and between real strikes and letters.
 */
import { StrategyDefinition } from '../definitions/strategy-definition';
import { isEquityItem } from '../strategy/item-kinds';
import type { OptionItem } from '../strategy/option-item';
import type { Strategy } from '../strategy/strategy';

interface InstructionOptions {
  length: 'verbose' | 'short';
  /** The strikes themselves, or letters in their place. */
  strikes: 'real' | 'example';
}

/** How to put a strategy on, one line for each leg. */
function getInstructions(strategy: Strategy, options: InstructionOptions): string[] {
  const underlying = strategy.items
    .filter(isEquityItem)
    .map((item) => (item.isLong ? '持有标的' : '做空标的'));
  // toSorted returns a new array, so the strategy's own order stays as it is; legs with equal
  // strikes keep their order.
  const legs = strategy.options
    .toSorted((a, b) => a.strike - b.strike)
    .map((item) =>
      options.length === 'short' ? describeShort(item, options) : describe(strategy, item, options),
    );
  return [...underlying, ...legs, ...customInstructions(strategy.definition)];
}

/** 买入1手看涨期权 行权价4000 */
function describe(strategy: Strategy, item: OptionItem, { strikes }: InstructionOptions): string {
  // The letter follows the strike's place in strategy.strikes: index 0 gives A, index 1 gives B.
  // Legs with the same strike share a letter, and a strike not found leaves the place blank.
  const letter = strategy.strikes.indexOf(item.strike);
  const strike = strikes === 'real' ? item.strike : letter < 0 ? '' : String.fromCharCode(65 + letter);
  // Without an earliest series the comparison is with infinity, so no leg is marked as far.
  const isFar = item.dte > (strategy.earliestSeries?.dte ?? Number.POSITIVE_INFINITY);
  const type = item.isCall ? '看涨期权' : '看跌期权';
  const side = item.isLong ? '买入' : '卖出';
  return `${side}${numberToChinese(item.size)}手${type} 行权价${strike}${isFar ? '（远月到期）' : ''}`;
}

/** 买入1手 4000C */
function describeShort(item: OptionItem, { strikes }: InstructionOptions): string {
  if (strikes !== 'real') throw new Error('创建简短描述时必须使用真实行权价');
  const size = Math.max(item.size, 1);
  return `${item.isLong ? '买入' : '卖出'}${size}手 ${item.strike}${item.isCall ? 'C' : 'P'}`;
}

function customInstructions(definition: StrategyDefinition): string[] {
  // Compares by identity, so an equal copy of the definition would not get the line.
  return definition === StrategyDefinition.cashSecuredPut ? ['准备现金以备被行权时购买股票'] : [];
}

function numberToChinese(size: number): string {
  return String(size);
}

export const StrategyInstructions = { getInstructions, customInstructions, numberToChinese } as const;
