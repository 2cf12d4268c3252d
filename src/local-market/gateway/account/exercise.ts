import type { Option } from '../contracts/contract';
import { exerciseValue } from '../exchange/exec-order';
import { type Holding, volumeOf } from '../exchange/holdings';
import type { DayEnd, Declaration } from './day-end';

/** Options of one position that are exercised, by their holder or against the one who has sold them. */
export interface Exercise {
  readonly holding: Holding;
  readonly option: Option;
  readonly volume: number;
  /** How many of the futures that come of it are to close opposite ones. */
  readonly closing: number;
  /** What it brings the position, by the settlement price. */
  readonly profit: number;
}

export function findExercise(holding: Holding, end: DayEnd): Exercise | undefined {
  const option = end.contractOf(holding.contractId);
  if (option.kind !== 'option') return undefined;
  const value = exerciseValue(option, end.settlementOf(end.futureOf(option)));
  const volume = exercisedVolume(holding, option, value, end);
  if (volume === 0) return undefined;
  const closing = declaredVolume(
    holding,
    end,
    ({ action, closeFlag }) => action === 'EXEC' && closeFlag === 'AUTO_CLOSE',
  );
  return {
    holding,
    option,
    volume,
    closing: holding.side === 'LONG' ? Math.min(volume, closing) : 0,
    profit: value * option.multiplier * volume * (holding.side === 'LONG' ? 1 : -1),
  };
}

/**
 * Holders get what they have declared. On the last day options in the money are exercised by themselves, unless they
 * were given up; index options that are worth nothing never are.
 */
function exercisedVolume(holding: Holding, option: Option, value: number, end: DayEnd): number {
  const held = volumeOf(holding);
  const isLastDay = option.lastDay <= end.day;
  const declared = (wanted: Declaration['action']) =>
    declaredVolume(holding, end, ({ action }) => action === wanted);
  if (holding.side === 'SHORT') return isLastDay && value > 0 ? held : 0;
  if (isLastDay && value > 0) return Math.max(0, held - declared('ABANDON'));
  return option.exchange === 'CFFEX' ? 0 : Math.min(held, declared('EXEC'));
}

function declaredVolume(
  { contractId, hedgeFlag }: Holding,
  { declarations }: DayEnd,
  isMeant: (order: Declaration) => boolean,
): number {
  return declarations
    .filter((order) => order.contractId === contractId && order.hedgeFlag === hedgeFlag && isMeant(order))
    .reduce((sum, order) => sum + order.volume, 0);
}
