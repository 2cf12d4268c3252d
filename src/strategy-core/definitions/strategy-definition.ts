import type { StrategyView } from '../strategy/strategy-view';
import { type DefinitionKey, recognize } from './recognize';
import { STRATEGY_LABEL_ZH } from './strategy-labels';

const NAMES: Record<DefinitionKey, string> = {
  ...STRATEGY_LABEL_ZH,
  empty: '空策略',
  custom: '自定义策略',
  longEquity: '买入标的',
  shortEquity: '卖出标的',
  cashSecuredPut: '现金担保看跌期权',
  doubleCalendar: '双日历价差',
  doubleDiagonal: '双对角价差',
};

/** A named kind of strategy. There is one object for each, compared by identity. */
export class StrategyDefinition {
  static readonly definitions: StrategyDefinition[] = [];
  static readonly map = new Map<number, StrategyDefinition>();

  // Ids are stored in saved trades and shared links: they never change.
  static readonly custom = new StrategyDefinition(1, 'custom');
  static readonly longCall = new StrategyDefinition(2, 'longCall');
  static readonly longPut = new StrategyDefinition(3, 'longPut');
  static readonly shortCall = new StrategyDefinition(4, 'shortCall');
  static readonly shortPut = new StrategyDefinition(5, 'shortPut');
  static readonly cashSecuredPut = new StrategyDefinition(6, 'cashSecuredPut');
  static readonly longEquity = new StrategyDefinition(7, 'longEquity');
  static readonly shortEquity = new StrategyDefinition(8, 'shortEquity');
  static readonly coveredCall = new StrategyDefinition(9, 'coveredCall');
  static readonly protectivePut = new StrategyDefinition(10, 'protectivePut');
  static readonly syntheticPut = new StrategyDefinition(11, 'syntheticPut');
  static readonly collar = new StrategyDefinition(12, 'collar');
  static readonly coveredShortStrangle = new StrategyDefinition(13, 'coveredShortStrangle');
  static readonly coveredShortStraddle = new StrategyDefinition(14, 'coveredShortStraddle');
  static readonly bullCallSpread = new StrategyDefinition(15, 'bullCallSpread');
  static readonly bullPutSpread = new StrategyDefinition(16, 'bullPutSpread');
  static readonly bearCallSpread = new StrategyDefinition(17, 'bearCallSpread');
  static readonly bearPutSpread = new StrategyDefinition(18, 'bearPutSpread');
  static readonly longCombo = new StrategyDefinition(19, 'longCombo');
  static readonly shortCombo = new StrategyDefinition(20, 'shortCombo');
  static readonly longSyntheticFuture = new StrategyDefinition(21, 'longSyntheticFuture');
  static readonly shortSyntheticFuture = new StrategyDefinition(22, 'shortSyntheticFuture');
  static readonly straddle = new StrategyDefinition(23, 'straddle');
  static readonly strangle = new StrategyDefinition(24, 'strangle');
  static readonly strap = new StrategyDefinition(25, 'strap');
  static readonly strip = new StrategyDefinition(26, 'strip');
  static readonly guts = new StrategyDefinition(27, 'guts');
  static readonly shortStraddle = new StrategyDefinition(28, 'shortStraddle');
  static readonly shortStrangle = new StrategyDefinition(29, 'shortStrangle');
  static readonly shortGuts = new StrategyDefinition(30, 'shortGuts');
  static readonly ratioCallSpread = new StrategyDefinition(31, 'ratioCallSpread');
  static readonly ratioPutSpread = new StrategyDefinition(32, 'ratioPutSpread');
  static readonly callRatioBackspread = new StrategyDefinition(33, 'callRatioBackspread');
  static readonly putRatioBackspread = new StrategyDefinition(34, 'putRatioBackspread');
  static readonly longCallButterfly = new StrategyDefinition(35, 'longCallButterfly');
  static readonly longPutButterfly = new StrategyDefinition(36, 'longPutButterfly');
  static readonly shortCallButterfly = new StrategyDefinition(37, 'shortCallButterfly');
  static readonly shortPutButterfly = new StrategyDefinition(38, 'shortPutButterfly');
  static readonly brokenWingCalls = new StrategyDefinition(39, 'brokenWingCalls');
  static readonly brokenWingPuts = new StrategyDefinition(40, 'brokenWingPuts');
  static readonly inverseBrokenWingCalls = new StrategyDefinition(41, 'inverseBrokenWingCalls');
  static readonly inverseBrokenWingPuts = new StrategyDefinition(42, 'inverseBrokenWingPuts');
  static readonly ironButterfly = new StrategyDefinition(43, 'ironButterfly');
  static readonly inverseIronButterfly = new StrategyDefinition(44, 'inverseIronButterfly');
  static readonly ironCondor = new StrategyDefinition(45, 'ironCondor');
  static readonly inverseIronCondor = new StrategyDefinition(46, 'inverseIronCondor');
  static readonly longCallCondor = new StrategyDefinition(47, 'longCallCondor');
  static readonly longPutCondor = new StrategyDefinition(48, 'longPutCondor');
  static readonly shortCallCondor = new StrategyDefinition(49, 'shortCallCondor');
  static readonly shortPutCondor = new StrategyDefinition(50, 'shortPutCondor');
  static readonly bullCallLadder = new StrategyDefinition(51, 'bullCallLadder');
  static readonly bullPutLadder = new StrategyDefinition(52, 'bullPutLadder');
  static readonly bearCallLadder = new StrategyDefinition(53, 'bearCallLadder');
  static readonly bearPutLadder = new StrategyDefinition(54, 'bearPutLadder');
  static readonly jadeLizard = new StrategyDefinition(55, 'jadeLizard');
  static readonly reverseJadeLizard = new StrategyDefinition(56, 'reverseJadeLizard');
  static readonly calendarCallSpread = new StrategyDefinition(57, 'calendarCallSpread');
  static readonly calendarPutSpread = new StrategyDefinition(58, 'calendarPutSpread');
  static readonly reverseCalendarCallSpread = new StrategyDefinition(59, 'reverseCalendarCallSpread');
  static readonly reverseCalendarPutSpread = new StrategyDefinition(60, 'reverseCalendarPutSpread');
  static readonly diagonalCallSpread = new StrategyDefinition(61, 'diagonalCallSpread');
  static readonly diagonalPutSpread = new StrategyDefinition(62, 'diagonalPutSpread');
  static readonly reverseDiagonalCallSpread = new StrategyDefinition(63, 'reverseDiagonalCallSpread');
  static readonly reverseDiagonalPutSpread = new StrategyDefinition(64, 'reverseDiagonalPutSpread');
  static readonly doubleCalendar = new StrategyDefinition(65, 'doubleCalendar');
  static readonly doubleDiagonal = new StrategyDefinition(66, 'doubleDiagonal');
  static readonly longCalls = new StrategyDefinition(67, 'longCalls');
  static readonly longPuts = new StrategyDefinition(68, 'longPuts');
  static readonly shortCalls = new StrategyDefinition(69, 'shortCalls');
  static readonly shortPuts = new StrategyDefinition(70, 'shortPuts');
  static readonly empty = new StrategyDefinition(71, 'empty');

  readonly id: number;
  readonly name: string;
  /** The name in addresses and file names. */
  readonly slug: string;
  /** Given by the catalogue, whose definitions know what it is. */
  template?: unknown;

  constructor(id: number, key: DefinitionKey) {
    this.id = id;
    this.name = NAMES[key];
    this.slug = key.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);
    StrategyDefinition.definitions.push(this);
    StrategyDefinition.map.set(id, this);
  }

  static fromId(id: number): StrategyDefinition {
    const definition = StrategyDefinition.map.get(id);
    if (!definition) throw new Error(`Definition not found from ID ${id}`);
    return definition;
  }

  static detectType(strategy: StrategyView): StrategyDefinition {
    return StrategyDefinition[recognize(strategy)];
  }
}
