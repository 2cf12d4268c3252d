import {
  arePositionsKnown,
  countClosable,
  countHeldByOrders,
  findClosableLots,
} from '@/ctp-trading/orders/closable-lots';
import { stopSideOf } from '@/ctp-trading/records/conditional-order';
import type { ExecOrder } from '@/ctp-trading/records/exec-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { oppositeDirection } from '@/ctp-trading/vocabulary/directions';
import {
  describeBatchStops,
  describeLockUndoing,
  describeOpeningOrders,
} from '../../../../shared/order-tickets/ticket/contended-lots';
import { countDeclaredLots } from '../../exercise/exercise-form';
import type { BatchDraft, BatchRow } from './batch-draft';
import { getPositionRowId, type PositionRow } from './position-row';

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

const positionOf = ({ instrumentId, direction, hedgeFlag }: BatchRow) =>
  [instrumentId, direction, hedgeFlag].join('|');

/** What a batch closes, with one row for all orders of a kind: large ones go out in parts. */
function sumClosing(rows: readonly BatchRow[], kindOf: (row: BatchRow) => string): readonly BatchRow[] {
  const sums = new Map<string, BatchRow>();
  for (const row of rows.filter(({ offset }) => offset !== 'OPEN')) {
    const kind = kindOf(row);
    sums.set(kind, { ...row, volume: row.volume + (sums.get(kind)?.volume ?? 0) });
  }
  return [...sums.values()];
}

/** How many of the lots that a batch closes have been declared to be exercised or abandoned. */
export const countClosedDeclarations = (
  rows: readonly BatchRow[],
  execOrders: readonly ExecOrder[],
): number =>
  sumClosing(rows, positionOf).reduce((sum, row) => {
    const held = { ...row, posDirection: oppositeDirection(row.direction) };
    return sum + Math.min(row.volume, countDeclaredLots(held, execOrders));
  }, 0);

/**
 * What is held of the contracts that a batch closes in full, on both sides. Whoever closes a part of a position leaves
 * lots on purpose.
 */
export function findContractsClosed(
  rows: readonly BatchRow[],
  asked: readonly PositionRow[],
  held: readonly PositionRow[],
): readonly PositionRow[] {
  const lots = new Map(asked.map((row) => [getPositionRowId(row), row.position]));
  const closed = sumClosing(rows, positionOf).filter((row) => {
    const posDirection = oppositeDirection(row.direction);
    return row.volume >= (lots.get(getPositionRowId({ ...row, posDirection })) ?? 0);
  });
  return held.filter(({ instrumentId, hedgeFlag }) =>
    closed.some((row) => row.instrumentId === instrumentId && row.hedgeFlag === hedgeFlag),
  );
}

// What a sale closes, a stop to sell would close, too.
const sideOf = ({ direction }: BatchRow) => stopSideOf(direction);

/** The exchange refuses an order for lots that another one holds, and all of its lots with them. */
export function describeLotsInOrders(
  { action, rows }: Pick<BatchDraft, 'action' | 'rows'>,
  state: TradingState,
): string | undefined {
  if (action !== 'close' || !arePositionsKnown(state)) return undefined;
  const held = new Map<string, number>();
  for (const row of sumClosing(rows, (row) => `${positionOf(row)}|${row.offset}`)) {
    const terms = { ...row, side: sideOf(row) } as const;
    const inOrders = countHeldByOrders(state.orders, terms);
    const lots = findClosableLots(state, row.instrumentId, terms.side, row.hedgeFlag);
    if (inOrders === 0 || (countClosable(terms, lots) ?? 0) - inOrders >= row.volume) continue;
    held.set(row.instrumentId, (held.get(row.instrumentId) ?? 0) + inOrders);
  }
  if (held.size === 0) return undefined;
  const contracts = [...held].map(([id, volume]) => `${id} ${volume} 手`).join('、');
  return `未成交的平仓委托占用 ${contracts}，请先撤单，否则这些合约的平仓会被拒绝`;
}

/** What would open again what a batch closes. A lock has it in its own note. */
export const describeNewPositions = (
  { action, rows }: Pick<BatchDraft, 'action' | 'rows'>,
  state: TradingState,
): string | undefined => (action === 'lock' ? undefined : describeOpeningOrders(rows, state));

/** What waits on the contracts of a batch, and goes on after it. */
export function describeWaitingStops(
  { action, rows }: Pick<BatchDraft, 'action' | 'rows'>,
  state: TradingState,
): string | undefined {
  if (action === 'lock') return describeLockUndoing(rows, state);
  const closed = rows
    .filter(({ offset }) => offset !== 'OPEN')
    .map((row) => ({ ...row, side: sideOf(row) }) as const);
  return describeBatchStops(closed, state);
}
