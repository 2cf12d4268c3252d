import { arePositionsKnown } from '@/ctp-trading/orders/closable-lots';
import type { ExecOrder } from '@/ctp-trading/records/exec-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { oppositeDirection } from '@/ctp-trading/vocabulary/directions';
import {
  describeBatchStops,
  describeLockUndoing,
} from '../../../../shared/order-tickets/ticket/contended-lots';
import { countDeclaredLots } from '../../exercise/exercise-form';
import type { BatchDraft, BatchRow } from './batch-draft';

/** A stop or another window may close what a batch is about while the user is still asked. */
export function describeClosedPositions(rows: readonly BatchRow[], state: TradingState): string | undefined {
  if (!arePositionsKnown(state)) return undefined;
  const positions = Object.values(state.positions);
  const lacksLots = (row: BatchRow): boolean => {
    const isOfSame = (other: Pick<BatchRow, 'instrumentId' | 'hedgeFlag'>) =>
      other.instrumentId === row.instrumentId && other.hedgeFlag === row.hedgeFlag;
    const asked = rows
      .filter((other) => isOfSame(other) && other.offset !== 'OPEN' && other.direction === row.direction)
      .reduce((sum, { volume }) => sum + volume, 0);
    const held = positions.find(
      (position) => isOfSame(position) && position.posDirection === oppositeDirection(row.direction),
    );
    return (held?.position ?? 0) < asked;
  };
  const gone = rows
    .filter((row) => row.offset !== 'OPEN' && lacksLots(row))
    .map(({ instrumentId }) => instrumentId);
  return gone.length > 0 ? `持仓已减少，请重新操作：${[...new Set(gone)].join('、')}` : undefined;
}

/** How many of the lots that a batch closes have been declared to be exercised or abandoned. */
export function countClosedDeclarations(rows: readonly BatchRow[], execOrders: readonly ExecOrder[]): number {
  const closing = new Map<string, { readonly row: BatchRow; readonly volume: number }>();
  for (const row of rows.filter(({ offset }) => offset !== 'OPEN')) {
    const key = [row.instrumentId, row.direction, row.hedgeFlag].join('|');
    closing.set(key, { row, volume: row.volume + (closing.get(key)?.volume ?? 0) });
  }
  return [...closing.values()].reduce((sum, { row, volume }) => {
    const held = { ...row, posDirection: oppositeDirection(row.direction) };
    return sum + Math.min(volume, countDeclaredLots(held, execOrders));
  }, 0);
}

/** What waits on the contracts of a batch, and goes on after it. */
export function describeWaitingStops(
  { action, rows }: Pick<BatchDraft, 'action' | 'rows'>,
  state: TradingState,
): string | undefined {
  if (action === 'lock') return describeLockUndoing(rows, state);
  // What a sale closes, a stop to sell would close, too.
  const closed = rows
    .filter(({ offset }) => offset !== 'OPEN')
    .map((row) => ({
      ...row,
      side: row.direction === 'SHORT' ? ('SELL_STP' as const) : ('BUY_STP' as const),
    }));
  return describeBatchStops(closed, state);
}
