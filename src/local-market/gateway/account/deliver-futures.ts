import { type Direction, oppositeDirection } from '@/ctp-trading/vocabulary/directions';
import { addLot, findHolding, type Holding, type HoldingKey, takeLots, volumeOf } from '../exchange/holdings';
import type { DayEnd } from './day-end';
import type { Exercise } from './exercise';

/** Index options are settled in money; all others turn into the future, opened at the strike. */
export function deliverFutures(
  holdings: readonly Holding[],
  exercises: readonly Exercise[],
  end: DayEnd,
): readonly Holding[] {
  let left = holdings;
  const take = (key: HoldingKey, volume: number, revision: number) => {
    left = takeLots(left, key, volume, 'all', revision).holdings;
  };
  for (const { holding, volume } of exercises) take(holding, volume, holding.revision + 1);

  const deliveries = exercises
    .filter(({ option }) => option.exchange !== 'CFFEX')
    .map(({ holding, option, volume, closing }) => {
      const side: Direction = (option.right === 'C') === (holding.side === 'LONG') ? 'LONG' : 'SHORT';
      const future = end.futureOf(option);
      const key = { contractId: future.id, side, hedgeFlag: holding.hedgeFlag };
      const revision = holding.revision + 1;
      const add = (lots: number) => {
        const lot = { openPrice: option.strike, basis: end.settlementOf(future), isToday: false };
        if (lots > 0) left = addLot(left, key, { ...lot, volume: lots }, revision);
      };
      return { key, revision, add, volume, closing };
    });
  for (const { add, volume, closing } of deliveries) add(volume - closing);
  // What is to close opposite lots comes last: it also meets those that other options have just turned into.
  for (const { key, revision, add, closing } of deliveries) {
    const opposite = { ...key, side: oppositeDirection(key.side) };
    const closed = Math.min(closing, volumeOf(findHolding(left, opposite)));
    take(opposite, closed, revision);
    add(closing - closed);
  }
  return left;
}
