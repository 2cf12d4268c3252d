import type { Outright } from '../contracts/contract';
import type { Holding } from '../exchange/holdings';
import type { DayEnd } from './day-end';
import { deliverFutures } from './deliver-futures';
import { type Exercise, findExercise } from './exercise';

export interface SettledDay {
  /** None of them is of today any more. */
  readonly holdings: readonly Holding[];
  readonly exercises: readonly Exercise[];
  /** Money that the positions have made since the last settlement, exercises included. */
  readonly profit: number;
}

/** Marks futures to their settlement price, exercises options and lets go of what has ended. */
export function settleDay(holdings: readonly Holding[], end: DayEnd): SettledDay {
  const exercises = holdings.flatMap((holding) => findExercise(holding, end) ?? []);
  let profit = exercises.reduce((sum, exercise) => sum + exercise.profit, 0);
  const settled = holdings.map((holding): Holding => {
    const contract = end.contractOf(holding.contractId);
    if (contract.kind === 'option') {
      return { ...holding, lots: holding.lots.map((lot) => ({ ...lot, isToday: false })) };
    }
    const price = end.settlementOf(contract);
    profit += profitAt(holding, contract, price);
    return { ...holding, lots: holding.lots.map((lot) => ({ ...lot, basis: price, isToday: false })) };
  });
  const left = deliverFutures(settled, exercises, end);
  return {
    holdings: left.filter(({ contractId }) => end.contractOf(contractId).lastDay > end.day),
    exercises,
    profit,
  };
}

/** Profit since the last settlement, at a price. */
export function profitAt({ side, lots }: Holding, { multiplier }: Outright, price: number): number {
  const sign = side === 'LONG' ? multiplier : -multiplier;
  return lots.reduce((sum, lot) => sum + (price - lot.basis) * lot.volume * sign, 0);
}
