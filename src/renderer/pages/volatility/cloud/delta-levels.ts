import type { SortDirection } from './settings';

/** By the delta of the put: from its low strikes to the high strikes of the calls. */
export const DELTA_VALUES = [0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8] as const;

const LEVELS = DELTA_VALUES.map((_, index) => index);
const LEVELS_DOWN = LEVELS.toReversed();

/** The places in the lists of seven levels, from the top row of a heat map to the last. */
export const levelsInOrder = (direction: SortDirection) => (direction === 'asc' ? LEVELS : LEVELS_DOWN);

/** The delta of the option that is out of the money. */
const outOfTheMoney = (delta: number) => Math.min(delta, 1 - delta);

const sideOf = <Text>(delta: number, put: Text, atTheMoney: Text, call: Text) =>
  delta === 0.5 ? atTheMoney : delta < 0.5 ? put : call;

export const formatDeltaLabel = (delta: number): string =>
  `${Math.round(100 * outOfTheMoney(delta))}${sideOf(delta, 'P', '', 'C')}`;

export const getDeltaRowTooltipText = (delta: number): string =>
  `对应Delta=${outOfTheMoney(delta).toFixed(1)}的${sideOf(delta, 'PUT', '平值', 'CALL')}档位`;

export const SKEW_ROW_HINT = '展示不同月份各自对应的隐波偏度，用于观察波动率曲线的偏斜方向。';
